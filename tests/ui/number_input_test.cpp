// How players enter numbers: plus and minus buttons, and keys that press a button.
#include "engine/drawing/input.h"
#include "luahost/lua_mgr.h"
#include "script_side.h"

namespace dance {
namespace {

// Puts back the two globals that these tests change and that outlive the scene, the script
// manager's flag and the input, so that the next test begins with no keys held.
struct NumberInput : ScriptSide {
  void TearDown() override {
    ScriptSide::TearDown();
    LuaBehaviourMgr::get_Instance()->m_IsInit = false;
    input = {};
  }
};

TEST_F(NumberInput, TellsOfEachPlusAndMinus) {
  LuaBehaviourMgr::get_Instance()->m_IsInit = true;
  auto& button = SceneObject::create("Button");
  lua(R"(function InputNumberUpdateEvent() return {OnPress = function(_, press) say(press and 'pressed' or 'released') end} end
    local bus = Host.EventMgr.Instance
    bus:RegisterEvent(Host.EEventType.InputNumberAdd, function() say 'more' end)
    bus:RegisterEvent(Host.EEventType.InputNumberDec, function() say 'less' end))");
  setGlobal("part", button.add(*ClassRegistry::find("InputNumberUpdateEvent")));
  // The script's own handler hears a press before the event goes out. With mIsAdd unset the event
  // is the one for less, and a release sends none.
  for (const bool press : {true, false}) button.send("OnPress", press);
  EXPECT_EQ(take(), "pressed less released");
  lua("part.mIsAdd = true");
  button.send("OnPress", true);
  EXPECT_EQ(take(), "pressed more");
}

TEST_F(NumberInput, HasKeysThatPressAndClickTheirObject) {
  auto& button = SceneObject::create("");
  setGlobal("key", button.add(*ClassRegistry::find("GUIKeyboard")));
  button.add<TestHearer>();
  lua("key.KeyBind = 32");
  wait(1);
  // The rows are consecutive frames of one session, so each starts from what the rows above left
  // behind. `pressed` holds keys that went down in this frame, `down` those still held at its end.
  // A quick tap, {32} and {}, therefore gives press, release and click in a single frame. A
  // KeyBind of 0 reacts to no key.
  const struct {
    const char* before;
    std::vector<int> pressed, down;
    const char* heard;
  } cases[] = {
      {"", {32}, {32}, "OnPress+"},
      {"", {}, {32}, ""},
      {"", {}, {}, "OnPress- OnClick"},
      {"", {32}, {}, "OnPress+ OnPress- OnClick"},
      {"", {65}, {65}, ""},
      {"key.enabled = false", {32}, {32}, ""},
      {"key.enabled = true", {}, {32}, ""},
      {"", {}, {}, "OnPress-"},  // no click, as it did not see the key go down
      {"", {32}, {32}, "OnPress+"},
      {"key.enabled = false", {}, {}, ""},
      {"key.enabled = true", {}, {}, ""},
      {"key.KeyBind = 0", {0}, {0}, ""},
  };
  int step = 0;
  for (auto& each : cases) {
    input.keysPressed = each.pressed, input.keysDown = each.down;
    lua(each.before);
    // Drops whatever `before` has caused by itself, so that only the messages of the one frame are
    // compared.
    take();
    wait(1);
    EXPECT_EQ(take(), each.heard) << "step " << step++;
  }
}

}  // namespace
}  // namespace dance
