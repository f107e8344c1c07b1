// The home scene under the player's fingers: walking, looking around and zooming.
#include "engine/drawing/camera.h"
#include "engine/drawing/input.h"
#include "engine/scene_file.h"
#include "engine/system_facts.h"
#include "foundation/state/global_value.h"
#include "luahost/lua_mgr.h"
#include "ui/script_side.h"

namespace dance {
namespace {

// Sends presses, moves and releases into the global `input`, runs frames, and compares what Lua
// handlers say about turning, zooming, the joystick and walking. `Home` defines the script
// classes, builds this scene for a test and keeps the walker and the joystick as Lua globals.
// Points on the screen are world places projected through the main camera by `seen`, or plain
// pixels for the interface. `then` is one input plus one frame, and `drag` strings several of them
// together and ends by stopping the walk. The later tests call the components straight from Lua.
constexpr auto scene = R"({"objects": [
  {"name": "Screen", "position": [0, 0, -100], "layer": 5, "components": [{"class": "EventCamera"},
    {"class": "Camera", "orthographic": true, "orthographicSize": 90, "depth": 1, "layers": 32}]},
  {"name": "PlayerMoveGroup", "position": [-120, -50, 0], "scale": [60, 60, 1], "layer": 5, "components": [
    {"class": "BoxCollider", "size": [1, 1, 0]}, {"class": "Joystick", "knob": "@/Knob:Transform"}]},
  {"name": "Knob"},
  {"name": "Button", "position": [120, 50, 0], "scale": [40, 20, 1], "layer": 5, "components": [
    {"class": "BoxCollider", "size": [1, 1, 0]}]},
  {"name": "Rig", "components": [{"class": "CameraTouchRotation"}, {"class": "CameraTwoFingerScale"}, {"class": "Gestures"}],
   "children": [{"name": "Eye", "position": [0, 6, -10], "rotation": [30, 0, 0], "components": [
     {"class": "Camera", "isMain": true, "layers": 257}, {"class": "EventCamera"}]}]},
  {"name": "Ground", "position": [0, -0.5, 0], "components": [{"class": "BoxCollider", "size": [100, 1, 100]}]},
  {"name": "Friend", "position": [3, 1, 0], "layer": 8, "components": [{"class": "BoxCollider"}, {"class": "DancePlayer"}]},
  {"name": "Flag"},
  {"name": "Me", "layer": 8, "components": [
    {"class": "CharacterController", "center": [0, 1, 0], "radius": 0.3}, {"class": "ControlPlayer"},
    {"class": "PlayerTouchPadEvent"}, {"class": "Gestures"}], "children": [{"name": "Mesh"}]}]})";

struct Home : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    // The Screen camera shows 2 * 90 = 180 units of height on 180 pixels, so one unit is one pixel
    // and the origin is at pixel (160, 90). Another size would move the interface away from the
    // pixels used below: PlayerMoveGroup at (-120, -50) is seen at (40, 40), and Button at (120,
    // 50) at (280, 140).
    systemFacts.screenWidth = 320;
    systemFacts.screenHeight = 180;
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    GlobalValue::set_IsGameRunning(true);
    // The script classes have to exist before `buildScene` makes the components named after them.
    // The replaced swipe handler just says what it is given, so the camera doesn't turn and points
    // from `seen` stay valid. The walker's masks match the scene's layers: 1 covers layer 0, and
    // 256 is bit 8, the layer of Friend and Me. Its `Update` spends at most 0.125 seconds of the
    // remaining walk in a frame and calls `StopMove` when nothing is left.
    lua(R"(
      H = Host
      function class(functions)
        return setmetatable({}, {__call = function() return setmetatable({}, {__index = functions}) end})
      end
      function tenths(x) return math.floor(x * 10 + 0.5) end
      function set(o, values) for k, v in pairs(values) do o[k] = v end end
      DancePlayer, ControlPlayer, CameraTouchRotation, CameraFollow = class{}, class{}, class{}, class{}
      CameraTwoFingerScale = class{
        On_PinchIn = function(self, more) say(('in%.0f%s'):format(H.Gestures.currentGesture.pinch, more)) end,
        On_PinchOut = function(self, more) say(('out%.0f%s'):format(H.Gestures.currentGesture.pinch, more)) end}
      H.replace(H.CameraTouchRotation, 'On_Swipe', function(rig, swipe) say('turn' .. math.floor(swipe.delta.x)) end)
      H.replace(H.PlayerTouchPadEvent, 'On_JoystickMove', function(walker, move)
        say(move.name .. tenths(move.axis.x) .. ',' .. tenths(move.axis.y)) end)

      PlayerTouchPadEvent = class{
        OnInitLuaMono = function(self, walker)
          self.walker = walker
          set(walker, {m_CachedTransform = walker.transform, m_ChildMeshTransform = walker.transform:Find('Mesh'),
                       m_Character = walker.sceneObject:GetComponent(H.CharacterController),
                       m_iWalkLayerMask = 1, m_iPlayerLayerMask = 256})
        end,
        Update = function(self)
          local walker = self.walker
          if not walker:IsMoving() then return end
          local way, time = walker.m_ClickMoveDelta, math.min(0.125, walker.m_fClickMoveTime)
          walker.m_Character:Move(H.Vector3(way.x * time, way.y * time, way.z * time))
          walker.m_fClickMoveTime = walker.m_fClickMoveTime - time
          if walker.m_fClickMoveTime <= 0 then walker:StopMove(true) end
        end})");
    buildScene("home", scene, {});
    setGlobal("walker", SceneObject::find("Me")->component(*ClassRegistry::find("PlayerTouchPadEvent")));
    setGlobal("stick", SceneObject::find("PlayerMoveGroup")->component(*ClassRegistry::find("Joystick")));
    setGlobal("flag", SceneObject::find("Flag"));
    lua("walker.m_PlayerJoystick = stick walker:SetClickGroundEffectPrefab(flag)");
  }
  // The input and both flags are global and outlive a test. A finger left down, as in
  // JoysticksComeToRestWithTheInterface, would otherwise still be down in the next one.
  void TearDown() override {
    ScriptSide::TearDown();
    LuaBehaviourMgr::get_Instance()->m_IsInit = false;
    GlobalValue::set_IsGameRunning(false);
    input = {};
  }

  static Vector2 seen(Vector3 place) {
    const Vector3 point = Camera::get_main()->WorldToScreen(place);
    return {point.x, point.y};
  }
  /// Sends the input, and returns what scripts are told in the next frame.
  static std::string then(void (Input::*what)(std::int64_t, Vector2), std::int64_t finger, Vector2 at) {
    (input.*what)(finger, at);
    // The components answer an input in their frame, so one has to pass before the words are
    // taken.
    wait(1);
    return take();
  }
  // Returns all that was said during the gesture, with " walks" added if the walker is on its way
  // after the release. A zero `by` sends no move, so a tap is a press and a release with nothing
  // between. The final `StopMove` lets the next case begin with a walker that stands.
  static std::string drag(std::int64_t finger, Vector2 from, Vector2 by) {
    const Vector2 to{from.x + by.x, from.y + by.y};
    std::string all = then(&Input::press, finger, from);
    if (by != Vector2{}) all += then(&Input::move, finger, to);
    all += then(&Input::release, finger, to);
    return all + lua("local walks = walker:IsMoving() and ' walks' or '' walker:StopMove(true) return walks");
  }
};

TEST_F(Home, FollowsFingersTheMouseAndScripts) {
  const Vector2 ground = seen({-2, 0, 1}), button{280, 140}, stick{40, 40};
  for (const std::int64_t finger : {7, -1, -2}) {
    // Five pixels still count as a tap although the swipe is reported; six make a drag, which
    // starts no walk. A tap on oneself still walks, while one on Friend, on the same layer,
    // doesn't. What begins on the button stays with the interface, even if it ends over the
    // ground. The joystick is 60 units wide, so 15 pixels from its middle are 15 / 30 = 0.5, said
    // as 5, and a pull of 90 is held at the edge, said as 10.
    const struct {
      const char* what;
      Vector2 from, by;
      const char* follows;
    } cases[] = {
        {"a tap on the ground", ground, {}, " walks"},
        {"it may tremble", ground, {5, 0}, "turn5 walks"},
        {"a drag", ground, {6, 0}, "turn6"},
        {"a drag to the side", ground, {0, -6}, "turn0"},
        {"a tap on somebody else", seen({3, 1, -0.5f}), {}, ""},
        {"a tap on oneself", seen({0, 0.5f, -0.3f}), {}, " walks"},
        {"a tap on a button", button, {}, ""},
        {"a drag from a button to the ground", button, {-100, -60}, ""},
        {"the joystick", stick, {15, 0}, "PlayerMoveGroup0,0PlayerMoveGroup5,0"},
        {"pulled over its edge", stick, {0, 90}, "PlayerMoveGroup0,0PlayerMoveGroup0,10"},
    };
    for (auto& c : cases) EXPECT_EQ(drag(finger, c.from, c.by), c.follows) << c.what << " by " << finger;
  }
}

TEST_F(Home, ZoomsWithTwoFingers) {
  const Vector2 one = seen({0, 0, 4}), other{one.x + 30, one.y};
  EXPECT_EQ(then(&Input::press, 1, {40, 40}), "PlayerMoveGroup0,0") << "who walks may";
  // Silences the joystick, which finger 1 holds to the end, so that its reports can't mix with the
  // words expected below.
  lua("H.replace(H.PlayerTouchPadEvent, 'On_JoystickMove', function() end)");
  then(&Input::press, 2, one);
  EXPECT_EQ(then(&Input::move, 2, {one.x - 2, one.y}), "turn-2");
  then(&Input::press, 3, other);
  // The fingers were 30 + 2 = 32 pixels apart and are now 40, so they went out by 8. The next move
  // leaves 20 between them, in by 20. The "nil" shows that the handlers get no argument and have
  // to read the pinch from `currentGesture`.
  EXPECT_EQ(then(&Input::move, 2, {one.x - 10, one.y}), "out8nil");
  EXPECT_EQ(then(&Input::move, 2, {one.x + 10, one.y}), "in20nil");
  then(&Input::release, 2, {one.x + 10, one.y});
  EXPECT_EQ(then(&Input::release, 3, other), "");
  EXPECT_EQ(lua("return walker:IsMoving()"), "false") << "the finger that lay still has not tapped";
}

TEST_F(Home, JoysticksComeToRestWithTheInterface) {
  then(&Input::press, 0, {40, 40});
  then(&Input::move, 0, {70, 40});
  // The knob goes with the finger: 30 pixels to the right of the joystick's middle at -120 is -90.
  EXPECT_NEAR(SceneObject::find("Knob")->get_transform()->get_position().x, -90, 1e-3);
  // The handler replaced in `SetUp` doesn't touch the walker's state, so the script sets it to
  // JoystickMove by hand.
  EXPECT_EQ(lua("walker.m_MovingState, stick.areaPercent = H.PlayerTouchPadEvent.EMovingState.JoystickMove, 0.5"
                "return stick.finger, stick.speed.x"), "0 1.0");
  // Finger 0 is not lifted in this test. With both cameras off the joystick has to let go by
  // itself: `finger` changes from 0 to -3, the axis returns to zero and the walker stands.
  for (const char* camera : {"Screen", "Eye"}) SceneObject::find(camera)->SetActive(false);
  wait(1);
  EXPECT_EQ(lua("return stick.finger, stick.axis.x, stick.areaState, walker:IsMoving()"), "-3 0.0 2 false");
}

TEST_F(Home, WalksToWhereItIsTapped) {
  const Vector2 place = seen({-2, 0, 1});
  then(&Input::press, 1, place);
  then(&Input::release, 1, place);
  EXPECT_EQ(lua("local p = walker.m_ClickGroundEffectInst.transform.position return ('%.2f %.2f %.2f'):format(p.x, p.y, p.z)"),
            "-2.00 0.00 1.00");
  // The way is sqrt(4 + 1), about 2.24 units, and takes about 1.12 seconds at a speed of 2. In
  // steps of 0.125 seconds that is nine steps, so ten frames are enough. On arrival the effect
  // that marked the place has to be gone.
  wait(10);
  EXPECT_EQ(lua("local p = walker.transform.position return walker:IsMoving(), walker.m_ClickGroundEffectInst,"
                "('%.2f %.2f'):format(p.x, p.z)"), "false nil -2.00 1.00");
  lua("walker:ClearTouchEventHandle()");
  EXPECT_EQ(drag(1, seen({0, 0, 0}), {}), "");
}

TEST_F(Home, KnowsTheWay) {
  // From the origin at a speed of 2, four units take 2 seconds. Height is left out, so (3, 5, 0)
  // takes 1.5 seconds and (0, 1, 0) leads nowhere. With true as the second argument the walk ends
  // half a unit short: (3 - 0.5) / 2 = 1.25, and 0.4 is near enough already. Apart from full
  // turns, the yaw is the walking direction's plus 180: with +z as 0 and +x as 90, they give 540
  // and 270.
  const struct {
    const char *to, *way;  // `way`: the model's yaw, the seconds, and the speed along x and z
  } cases[] = {
      {"0, 0, 4), false", "540 2.00 0.00 2.00"},
      {"3, 5, 0), false", "270 1.50 2.00 0.00"},
      {"-3, 0, 0), false", "450 1.50 -2.00 0.00"},
      {"0, 0, -1), false", "360 0.50 0.00 -2.00"},
      {"3, 0, 0), true", "270 1.25 2.00 0.00"},
      {"0.4, 0, 0), true", "7 0.00 0.00 0.00"},
      {"0, 1, 0), false", "7 0.00 0.00 0.00"},
  };
  // Yaw, time and speed are reset before each call, so a yaw of 7 in the result means that
  // `ClickMoveTo` left them alone.
  for (auto& c : cases)
    EXPECT_EQ(lua("walker.m_Rotation, walker.m_fClickMoveTime, walker.m_ClickMoveDelta = H.Vector3(0, 7, 0), 0, H.Vector3()"
                  "walker:ClickMoveTo(H.Vector3(" + std::string(c.to) + ", true) local v = walker.m_ClickMoveDelta "
                  "return ('%.0f %.2f %.2f %.2f'):format(walker.m_Rotation.y, walker.m_fClickMoveTime, v.x, v.z)"),
              c.way) << c.to;
  // Distance divided by a speed of zero gives no usable time, so no walk may begin.
  EXPECT_EQ(lua("walker:StopMove(false) walker.ClickMoveSpeed = 0 walker:ClickMoveTo(H.Vector3(1, 0, 0), false, true)"
                "return walker:IsMoving()"), "false");
}

TEST_F(Home, CameraGoesAroundItsTarget) {
  setGlobal("follow", SceneObject::create("Camera").add(*ClassRegistry::find("CameraFollow")));
  lua("H.replace(H.CameraFollow, 'GetPosY') me = walker.sceneObject follow:SetFollowTarget(nil) follow:UpdatePosition()");
  // In tenths, the camera is 2.5 to the side and 2.5 up, which fits the pitch of 45 that a level
  // target has in the table below.
  EXPECT_EQ(lua("follow:SetFollowTarget(me) follow:UpdatePosition() local p = follow.transform.position "
                "return tenths(p.x), tenths(p.y), tenths(p.z), follow.TRANSITION_DELTA, follow:GetPosY()"),
            "-25 25 0 0.5 1.0");
  // The pitch is 45 minus the target's, kept within 10 and 80: 30 gives 15, 40 would give 5 and is
  // held at 10, and -50 would give 95 and is held at 80. The yaw is 180 while the target keeps the
  // 20 it had when following began. It isn't brought into the range from 0 to 360, as -40 shows.
  const struct {
    const char *turn, *angles;  // the camera's pitch and yaw around the target
  } cases[] = {
      {"30, 20", "15 180"}, {"40, 20", "10 180"}, {"50, 20", "10 180"}, {"-30, 20", "75 180"}, {"-50, 20", "80 180"},
      {"0, 350", "45 -40"}, {"0, 10", "45 190"},
  };
  lua("me.transform.localEulerAngles = H.Vector3(0, 20, 0) follow:SetFollowTarget(me)");
  for (auto& c : cases)
    EXPECT_EQ(lua("me.transform.localEulerAngles = H.Vector3(" + std::string(c.turn) + ", 0) follow:UpdatePosition()"
                  "return ('%.0f %.0f'):format(math.deg(follow.rot), follow.euler)"), c.angles) << c.turn;
}

TEST_F(Home, CameraFollowsWhereItsSettingsAreUnknown) {
  // Replaced before the CameraFollow is made, so that it gets nil whenever it asks for a setting.
  // It then has to use 0.0 and still take its target.
  lua("require 'Lua.Loader.LuaClassMgr' LuaClassMgr.GetDataLoader().GetDefaultIniFloat = function() return nil end");
  setGlobal("follow", SceneObject::create("Camera").add(*ClassRegistry::find("CameraFollow")));
  EXPECT_EQ(lua("H.replace(H.CameraFollow, 'GetPosY') follow:SetFollowTarget(walker.sceneObject)"
                "return follow.TRANSITION_TIME, follow.FollowTarget == walker.transform"), "0.0 true");
}

TEST_F(Home, TargetsAreSharedAsAList) {
  setGlobal("me", SceneObject::find("Me")->component(*ClassRegistry::find("ControlPlayer")));
  // A Lua table is copied into a new list, but a list that is passed on is shared. Adding to the
  // first one's list therefore leaves `own` at 1 and makes `second` show 2, and nil gives an empty
  // list. These lists count from 0, unlike Lua's tables.
  EXPECT_EQ(lua("H.replace(H.HandleTarget, '.ctor', function() end) local own = {me} local first = H.HandleTarget(me, own)"
                "local second, none = H.HandleTarget(me, first.m_lstTarget), H.HandleTarget(me, nil)"
                "first.m_lstTarget:Add(me) return #own, #second.m_lstTarget, #none.m_lstTarget, second.m_lstUser[0] == me"),
            "1 2 0 true");
}

}  // namespace
}  // namespace dance
