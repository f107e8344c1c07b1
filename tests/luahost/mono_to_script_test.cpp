/*
 * Drives the script-facing components and the MonoToScript singleton against small Lua tables that
 * note what they are called with. The fixture gives a button a MonoToScriptEvent<3>, whose Lua
 * class puts each new instance in the global env, so a test can add functions to an instance that
 * already exists. What the script hears gathers in seen and is taken out between steps. The last
 * test uses the sample's own Lua scripts and a touched screen instead, and looks at the button's
 * scale rather than at calls.
 */
#include "luahost/mono_to_script.h"

#include "engine/scene_file.h"
#include "heard_log.h"
#include "luahost/lua_mgr.h"
#include "packed_game.h"
#include "script.h"
#include "touched_screen.h"

namespace dance {
namespace {

struct DesignedCalls : testing::Test {
  void SetUp() override {
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    // The class table has to be global by the time the component makes its script instance. say
    // walks its arguments with ipairs, so a nil argument and whatever follows it are not noted.
    lua(R"(seen = ''
      function say(...) for _, v in ipairs{...} do seen = seen .. tostring(v) .. ' ' end end
      MonoToScriptParam3Event = setmetatable({}, {__call = function() env = {name = 'three'} return env end}))");
    component = &SceneObject::create("Button").add<MonoToScriptEvent<3>>();
    setGlobal("c", component);
  }
  // The Lua state closes last, because the singleton's table and the component's script instance
  // live in it.
  void TearDown() override {
    MonoToScript::GetInstance()->ClearLuaTalbe();
    Engine::clear();
    vm::close();
  }
  // Reads and empties seen in one chunk, so that each expectation covers only the calls since the
  // one before.
  static std::string take() { return lua("local s = seen seen = '' return s"); }
  MonoToScriptBase* component;
};

TEST_F(DesignedCalls, ReachTheScriptInstance) {
  component->WidgetCallOneParam_2(5);
  EXPECT_EQ(take(), "") << "there is no such function yet";
  // Functions are looked up when the call is made, so adding them to the live instance is enough.
  // Both names share one function.
  lua("function env:WidgetCallOneParam_2(value) say(self.name, value) end env.WidgetCallNoParam = env.WidgetCallOneParam_2");
  component->WidgetCallOneParam_2(5);
  // The same function is reached through a message to the owner. It gets no value, so only "three"
  // is noted.
  component->owner().send("WidgetCallNoParam");
  EXPECT_EQ(take(), "three 5 three ");
  // env still has its functions after this, but the component no longer leads to them.
  component->LuaDispose();
  component->WidgetCallNoParam();
  EXPECT_EQ(take(), "");
}

TEST_F(DesignedCalls, ReadTheirParameters) {
  // The argument of a getter is its fallback. Param1 is unset, so Int(7) gives 7, while Param2
  // holds "High", which is set but no number and gives 0. As an enum "High" gives the fallback 5
  // for LogType and is found in EUpdatePriority.
  const struct {
    const char *code, *want;
  } cases[] = {
      {"c:GetParamCount()", "3"},
      {"c:GetUIParam1Int(7)", "7"},
      {"c:GetUIParam2Int(7)", "0"},
      {"c:GetUIParam2String()", "High"},
      {"c:GetUIParam2Enum(LogType, 5)", "5"},
      {"c:GetUIParam2Enum(EUpdatePriority, 5)", "High"},
      {"c:GetUIParam9Float(7)", "1.5"},
      {"c:GetUIParam8Bool(false)", "true"},
      {"c:GetProgramParam1Int(5)", "5"},  // a script's integer is a long
      {"c:GetProgramParam1Long(5)", "3"},
      {"c:GetProgramParam2Int(5)", "4"},
      {"c:GetProgramParam1String()", ""},
      {"c:GetProgramParam5String()", "text"},
      {"c:GetProgramParam4()", "nil"},
  };
  lua("c.Param2, c.Param9, c.Param8 = 'High', '1.5', 'True' c:SetProgramParam1(3) c:SetProgramParam5('text')");
  // Set from C++ so that the parameter holds an int and its Int getter finds 4. Param1, set by the
  // script, falls back to 5 there.
  component->SetProgramParam2(4);
  for (auto& c : cases) EXPECT_EQ(lua(std::string("return ") + c.code), c.want) << c.code;
}

TEST_F(DesignedCalls, HostCodeCallsByName) {
  auto& calls = *MonoToScript::GetInstance();
  // With no instance to be had, the call named "early" is dropped without an error, and the
  // instance is asked for again on later calls.
  lua("MonoToScript = {GetInstance = function() end}");
  calls.CallFunctionNoParam("early", nullptr);
  lua(R"(local it = {}
    function it:CallFunctionNoParam(name, env) say(self == it, name, env and env.name or 'none') end
    function it:CallFunctionParam1(name, env, value) say(name, env.name, value) end
    MonoToScript = {GetInstance = function() return it end})");
  calls.CallFunctionNoParam("open", nullptr);
  // The component arrives in Lua as its script instance, which is why env.name is "three" and not
  // the button's name.
  calls.CallFunctionParam1("pick", component, 2);
  EXPECT_EQ(take(), "true open none pick three 2 ");
  EXPECT_TRUE(calls.RegisterFunction("f", MonoToScript::MonoCallFunction()));
}

/// The sample's button script, on a button with a scale of 2. P presses it, R releases it, h hides it, s shows it, g lets it
/// grow from nothing in half a second, b lets it pulse, and "." waits for a twentieth of a second.
TEST_F(TouchedScreen, SampleButtonsRestAtTheirOwnScale) {
  vm::close();
  LuaBehaviourMgr::get_Instance()->m_IsInit = true;
  setGlobal("sample", (buildFolder().parent_path() / "sample").string());
  ASSERT_EQ(lua(R"(
    package.path = sample .. '/?.lua'
    local scripts = 'Common.Class Common.Mono Loader.LuaClassMgr Loader.DataLoader Interface.MonoToScript'
    for name in scripts:gmatch '%S+' do require('Lua.' .. name) end)"), "");
  const HeardLog log;
  // Four waits are 0.2 seconds, after which a held button rests at 1.8, nine tenths of its 2. The
  // others end released and must come back to 2, also when presses interrupt each other or the
  // release comes while the button is hidden. In the g case only 0.35 of the 0.5 seconds pass, so
  // it is the release, not the growing, that brings it to 2.
  for (auto [steps, scale] : {std::pair("P....", 1.8f), {"P....R....", 2}, {"P.R.P.R.P....R....", 2}, {"P....hR.s....", 2},
                              {"g..P.R....", 2}, {"b..P.R....", 2}}) {
    ASSERT_TRUE(buildScene("button", R"({"objects": [{"name": "Button", "scale": [2, 2, 1], "components": [
      {"class": "BoxCollider", "size": [20, 20, 0]}, {"class": "MonoToScriptNoParamEvent"},
      {"class": "UIButtonMessage", "functionName": "WidgetCallOneParam_2", "trigger": "OnPress"},
      {"class": "UIButtonMessage", "functionName": "WidgetCallOneParam_2", "trigger": "OnRelease"}]}]})", {}));
    auto& button = *SceneObject::find("/Button");
    setGlobal("button", &button);
    Engine::runFrame(0.05);
    for (const char step : std::string_view(steps)) {
      if (step == 'P') at(&Input::press, 1, 0, 0);
      if (step == 'R') at(&Input::release, 1, 0, 0);
      if (step == 'h' || step == 's') button.SetActive(step == 's');
      if (step == 'g') lua("Host.TweenScale.Begin(button, 0.5, Vector3(0, 0, 1), Vector3(2, 2, 1))");
      if (step == 'b') lua("Host.TweenScale.Begin(button, 0.2, Vector3(2, 2, 1), Vector3(3, 3, 1)).style = 'PingPong'");
      if (step == '.') Engine::runFrame(0.05);
    }
    EXPECT_NEAR(button.get_transform()->get_localScale().x, scale, 1e-3) << steps;
    SceneObject::destroyAtOnce(&button);
    // The first case ends with the pointer still down, and the press must not carry over into the
    // next scene.
    at(&Input::release, 1, 0, 0);
    Engine::runFrame(0.05);
  }
  // One log line from any of the rounds fails the test.
  EXPECT_EQ(log.lines, "");
  vm::close();
}

}  // namespace
}  // namespace dance
