/*
 * Draws one button that loads a template when there is none yet, and then flips whether it is
 * active.
 */
#include "tools/checks/hierarchy_gui_test.h"

#include <imgui.h>

#include "engine/scene_file.h"

namespace dance {

void HierarchyGUITest::OnGUI() {
  ImGui::SetNextWindowPos({0, 0});
  ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {0, 0});
  ImGui::Begin("HierarchyGUITest", nullptr,
               ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoBackground | ImGuiWindowFlags_AlwaysAutoResize);
  if (ImGui::Button("test", {100, 50})) {
    // A load that gives nothing leaves the handle empty, so the next press tries again.
    if (!HierarchyGoClone) HierarchyGoClone = loadTemplate("RuntimeInspector/Canvas");
    if (HierarchyGoClone) HierarchyGoClone->SetActive(!HierarchyGoClone->get_activeSelf());
  }
  ImGui::End();
  ImGui::PopStyleVar();
}

MEMBERS(HierarchyGUITest) { return {}; }

}  // namespace dance
