/*
 * Binds the script function of each entry by its name, then draws a button per entry that calls
 * it.
 */
#include "tools/checks/lua_gui_test.h"

#include <imgui.h>

#include "engine/drawing/gui.h"

namespace dance {

void LuaGUITest::InitLuaFunc() {
  HOTFIX(InitLuaFunc);
  Super::InitLuaFunc();
  for (auto& test : TestFuncs) bind(test->LuaFunc, test->LuaFuncStr);
}

void LuaGUITest::OnGUI() {
  HOTFIX(OnGUI);
  needGui();
  ImGui::SetNextWindowPos({0, 0});
  // Rows are 100 apart: three entries give a window 320 high, with buttons at 0, 100 and 200.
  ImGui::SetNextWindowSize({120, 100.f * float(TestFuncs.size()) + 20});
  ImGui::Begin("LuaGUITest", nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoBackground);
  for (std::size_t i = 0; i < TestFuncs.size(); ++i) {
    ImGui::SetCursorPos({0, 100.f * float(i)});
    // ImGui tells widgets apart by their labels, so the index keeps entries with equal captions
    // separate.
    ImGui::PushID(int(i));
    const bool pressed = ImGui::Button(TestFuncs[i]->BtnName.c_str(), {100, 50});
    ImGui::PopID();
    if (pressed) ExecuteEvent(TestFuncs[i]->LuaFunc);
  }
  ImGui::End();
}

MEMBERS(LuaGUITest::TestFunc) { return {FIELD(BtnName), FIELD(LuaFuncStr), FIELD(LuaFunc), CONSTRUCTOR()}; }
MEMBERS(LuaGUITest) {
  return {FIELD(TestFuncs), HIDDEN(OnGUI), HIDDEN(GetLuaScript), HIDDEN(InitLuaFunc), BASE_CALL(GetLuaScript),
          BASE_CALL(InitLuaFunc), HOST_CONSTRUCTOR};
}

}  // namespace dance
