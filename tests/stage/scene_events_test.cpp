// Objects of the scene that do something when they are pressed, and what belongs to a scene's state.
#include "engine/animation/flights.h"
#include "luahost/lua_mgr.h"
#include "stage/scene/scene_event_control.h"
#include "stage/scene/scene_state_control.h"
#include "ui/script_side.h"
#include "widgets/sprites/sprite.h"

namespace dance {
namespace {

// Puts a SceneEventControl on a lamp and gives the scripts the objects it can act on. The path
// runs from x = 0 to x = 8, and a and b stand at z = 4 and z = 8, so a place printed by at tells
// which way was taken and how far. The scripts' say and the tests' take show whether a callback
// ran.
struct SceneEvents : ScriptSide {
  SceneObject* lamp = nullptr;
  void SetUp() override {
    ScriptSide::SetUp();
    LuaBehaviourMgr::get_Instance()->m_IsInit = false;
    gameClock = {};
    lamp = &SceneObject::create("Lamp");
    setGlobal("lamp", &lamp->add<SceneEventControl>());
    for (const char* name : {"camera", "crate", "a", "b"}) setGlobal(name, &SceneObject::create(name));
    auto& path = SceneObject::create("Path").add<ScenePath>();
    path.pathName = "Lamp";
    path.points = {{0, 0, 0}, {8, 0, 0}};
    // A replacement gives scripts access to the private members of a class.
    lua("H = Host V = Vector3 T = H.ESceneEventType H.replace(H.SceneEventControl, 'GetLuaScript')"
        " a.transform.position, b.transform.position = V(0, 0, 4), V(0, 0, 8) a.transform.eulerAngles = V(0, 90, 0)"
        " function set(values) for k, v in pairs(values) do lamp[k] = v end end"
        " function at(o) local p = o.transform.position return ('%.3g,%.3g,%.3g'):format(p.x, p.y, p.z) end");
  }
  // Sends both halves of a press, as a finger would that goes down and up on the lamp.
  void press() { lamp->send("OnPress", true), lamp->send("OnPress", false); }
};

// The path is named 'Lamp' but asked for as 'lamp', so case must not matter, and the named path is
// used although PathObjects is set as well. After two ticks the camera is half way, at 4 of 8.
TEST_F(SceneEvents, FlyTheCameraAndTellTheCallback) {
  lua("set{VideoEventType = T.EVENT_TYPE_CAM_PATH, PathName = 'lamp', PathObjects = {a.transform}, PathMoveTime = 0.5}");
  // Must pass without an error and without a flight.
  press();  // there is no camera yet
  lua("lamp.MainCamera = camera lamp:Play(function() say('there') end)");
  wait(2);
  EXPECT_EQ(lua("return at(camera)") + take(), "4,0,0");
  wait(3);
  EXPECT_EQ(take(), "there");
  // The two settings contradict each other on purpose: 8 metres at a speed of 16 take half a
  // second, while the time alone would ask for 100 seconds.
  lua("lamp.PathMoveTime, lamp.PathMoveSpeed = 100, 16");
  press();
  wait(5);
  EXPECT_EQ(take(), "there") << "for later presses, too; and the speed wins";
  // An unknown name leaves the camera where it was put, and PathObjects doesn't step in for it.
  lua("lamp.PathName = 'elsewhere' camera.transform.position = V(1, 1, 1)");
  press();
  wait(1);
  EXPECT_EQ(lua("return at(camera)"), "1,1,1");
}

TEST_F(SceneEvents, MoveAnObjectOnceItHasTurned) {
  lua("set{VideoEventType = T.EVENT_TYPE_MOVE_OBJECT, PathMoveObject = crate, PathMoveTime = 0.5, ManualNodes = {V(1, 0, 0), V(3, 0, 0)}}"
      " lamp:Play(function() say('there') end)");
  wait(2);
  EXPECT_EQ(lua("return at(crate)"), "2,0,0");
  // Two path objects take the place of the manual nodes. The crate first takes the angles of a, 90
  // degrees about y, and still stands at x = 3 after the turn.
  lua("set{PathObjects = {a.transform, b.transform}, RotateToFirstNode = true, RotateFirstNodeTime = 0.25}");
  wait(3);
  press();
  wait(3);
  EXPECT_EQ(lua("return at(crate), math.floor(crate.transform.eulerAngles.y + 0.5), lamp.m_fWaitMovePathTime"), "3,0,0 90 0.25");
  // Starts the waiting flight directly with the object and settings the control has stored. Half
  // way between z = 4 and z = 8 is 6.
  lua("H.Flights.Start(lamp.m_WaitMovePathObj, lamp.m_WaitMovePathHash)");
  wait(2);
  EXPECT_EQ(lua("return at(crate)"), "0,0,6");
  wait(3);
  EXPECT_EQ(take(), "") << "only the camera's flights end with the callback";
}

// Object a is in both lists, which shows the order of the work. The plain kind ends with a
// switched off. The kind for the interface leaves it on, but its sprite starts at alpha 0 and
// keeps its other colours.
TEST_F(SceneEvents, ShowAndHideObjects) {
  const auto states = "return a.activeSelf, b.activeSelf";
  auto& child = SceneObject::create("Child", SceneObject::find("a")).add<Sprite>();
  child.set_color({0.5f, 1, 1, 1});
  lua("set{VideoEventType = T.EVENT_TYPE_VISIBLE, BecomeVisible = {a, nil}, BecomeUnvisible = {b, a}}");
  press();
  EXPECT_EQ(lua(states), "false false") << "first all on, then all off";
  lua("set{VideoEventType = T.EVENT_TYPE_VISIBLE_UI}");
  press();
  EXPECT_EQ(lua(states), "true false");
  EXPECT_EQ(child.get_color(), Color(0.5f, 1, 1, 0));
  EXPECT_EQ(lua("return lamp.m_fCurVisibleTime"), "0.0");
  lua("set{VideoEventType = T.EVENT_TYPE_ANIM}");
  press();
  // With an empty list the index stays at -1; the first animation played gets index 0. Play
  // accepts nil for the callback.
  EXPECT_EQ(lua("local before = lamp.m_iPlayAnimIndex lamp.PlayAnim = {'wave'} lamp:Play(nil) return before, lamp.m_iPlayAnimIndex"), "-1 0");
}

// Two contents share ShowTime, and the switch leaves just the later one, b, on. Switching to the
// state that already holds changes nothing, so a, which was switched on by hand, stays. RestTime
// has no content, and so everything goes off.
TEST_F(SceneEvents, StatesShowWhatBelongsToThem) {
  auto& control = SceneObject::create("States").add<SceneStateControl>();
  setGlobal("states", &control);
  lua("local S = H.ESceneState function content(state, ...) local c = H.SceneStateControl.SceneStateContent()"
      "  c.State, c.StateGameObject = state, {...} return c end"
      " states.StateContents = {content(S.ShowTime, a), content(S.ShowTime, b), content(S.Begin, crate)}"
      " function shown() return (a.activeSelf and 'a' or '') .. (b.activeSelf and 'b' or '') .. (crate.activeSelf and 'crate' or '') end");
  wait(1);
  EXPECT_EQ(lua("return shown()"), "crate") << "the state at the start";
  EXPECT_EQ(lua("states:SwitchState(H.ESceneState.ShowTime) return shown()"), "b") << "only the last of several";
  EXPECT_EQ(lua("a:SetActive(true) states:SwitchState(H.ESceneState.ShowTime) return shown()"), "ab");
  EXPECT_EQ(lua("states:SwitchState(H.ESceneState.RestTime) return shown()"), "");
  EXPECT_EQ(lua("states:SwitchState(H.ESceneState.Begin) states:CloseAllContents() return shown()"), "");
}

}  // namespace
}  // namespace dance
