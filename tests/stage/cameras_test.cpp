// Cameras that move by themselves, and scenes that are turned with a finger.
#include "engine/drawing/camera.h"
#include "engine/scene_file.h"
#include "heard_log.h"
#include "luahost/lua_mgr.h"
#include "stage/cameras/auto_camera.h"
#include "stage/cameras/far_follow.h"
#include "ui/script_side.h"

namespace dance {
namespace {

// Drives camera and turntable components from Lua with chosen values in their private fields, then
// compares positions, angles and states with numbers worked out by hand. The fixture makes a main
// camera, shares its transform as the global camera, and opens the private members before any test
// touches them. scripted() adds the component under test and names it for the scripts. Tests then
// call methods directly or let frames pass, and place() rounds positions to three digits so that
// they compare as text.
struct StageCameras : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    LuaBehaviourMgr::get_Instance()->m_IsInit = false;
    gameClock = {};
    auto& camera = SceneObject::create("Camera").add<Camera>();
    camera.isMain = true;
    setGlobal("camera", camera.get_transform());
    // A replacement gives scripts access to the private members of a class.
    lua(R"(H = Host
      for _, class in ipairs{H.CameraAutoControl, H.CameraAutoTrail, H.SceneDragRotate, H.SceneDragMove} do
        H.replace(class, 'GetLuaScript')
      end
      function set(o, values) for k, v in pairs(values) do o[k] = v end end
      function place(t) local p = t.localPosition return ('%.3g,%.3g,%.3g'):format(p.x, p.y, p.z) end)");
  }
  template <class T>
  static T& scripted(const char* name) {
    // The object and the Lua global share one name, so scripts reach the component itself and not
    // its object.
    auto& made = SceneObject::create(name).add<T>();
    setGlobal(name, &made);
    return made;
  }
};

TEST_F(StageCameras, FollowTheirPivotUnlessSomebodyElseHoldsThem) {
  scripted<CameraAutoControl>("c");
  // The log has to exist before the first call, so that it hears everything the component reports
  // from then on.
  const HeardLog log;
  lua("camera.localPosition = H.Vector3(9, 9, 9)"
      "c:EnableAutoControl(true) c:EnableAutoControl(false)"
      "set(c, {mainCamera = camera, targetDefaultPosY = 3, currentDistance = 4, OutsideControlTime = 0.5})"
      "c:EnableAutoControl(false)");  // leaves the camera alone, as its place wasn't saved
  EXPECT_EQ(lua("return place(camera)"), "9,9,9");
  // Control is on, but the half second of OutsideControlTime holds the camera at 9,9,9 through the
  // first wait. After the second it stands at height 3 and 4 units behind the pivot at the origin.
  lua("c:EnableAutoControl(true)");
  wait(4);
  EXPECT_EQ(lua("return place(camera)"), "9,9,9");
  wait(3);
  EXPECT_EQ(lua("return place(camera), c.currentDistance"), "0,3,-4 4.0");
  // The strong damping brings the distance from 4 to 2 within a single wait. The angle of 49
  // degrees follows from the new place: atan(2.3 / 2) is 48.99, so the camera looks at the pivot.
  lua("set(c, {targetDistance = 2, distanceDamping = 100, targetInitDistance = 4, UsedMinDistance = 2, targetDefaultPosY = 1})");
  wait(1);
  EXPECT_EQ(lua("return place(camera)"), "0,2.3,-2") << "as high as it may";
  EXPECT_EQ(lua("return ('%.0f'):format(camera.eulerAngles.x)"), "49") << "and it looks down";
  // The first and the last place of a word are equal only if it doesn't occur twice.
  EXPECT_EQ(log.lines.find("LateUpdate"), log.lines.rfind("LateUpdate")) << "once, not in every frame";
}

TEST_F(StageCameras, SwayBetweenTwoEnds) {
  scripted<CameraAutoTrail>("t");
  auto& target = SceneObject::create("target");
  setGlobal("target", target.get_transform());
  // The camera is 4 up and 3 back from the target, which makes the distance 5. The target's 200
  // degrees become a starting angle of 200 - 180 = 20.
  lua("camera.localPosition = H.Vector3(0, 4, -3) target.localEulerAngles = H.Vector3(0, 200, 0) t:Init(target)");
  EXPECT_EQ(lua("return t.targetInitAngle, t.minRotatingAngleY, t.maxRotatingAngleY, t.currentDistance, t.cameraPosBottomLimit"),
            "20.0 -50.0 50.0 5.0 -0.5");
  Engine::runFrame(0.125);
  // One frame of 0.125 seconds moves the angle by 3.75 degrees, so 49 would pass 50 and is cut
  // there. The object then stands at 20 + 50 = 70 degrees, and the next call brings it back to 50
  // - 3.75 = 46.25.
  lua("t.horizonDelta, t.horizonMinus = 49, false t:HorizonMove(false)");
  EXPECT_EQ(lua("return t.horizonDelta, t.horizonState, math.floor(t.transform.localEulerAngles.y + 0.5)"), "50.0 MOVE_STATE_MAX 70");
  EXPECT_EQ(lua("t:HorizonMove(true) return t.horizonDelta, t.horizonState"), "46.25 MOVE_STATE_NONE");
  // A shorter time given later doesn't cut the longer one, so the camera stays with whoever asked
  // for the most.
  lua("t:SetOutsideControlTime(2) t:SetOutsideControlTime(1)");
  EXPECT_EQ(lua("return t.OutsideControlTime"), "2.0");
  // The callback itself starts another move, which has none, so two calls of OnMoveEnd give a
  // single "end". Only the first five letters of the answer are compared, since the rest of an
  // error's text doesn't matter here.
  EXPECT_EQ(lua("t:Play(2, function() say('end') t:Play(1, nil) end) t:OnMoveEnd() t:OnMoveEnd() t:StopCameraMove()"
                "return t.m_PathMoveTime, t:Init(nil)").substr(0, 5),
            "ERROR");
  EXPECT_EQ(take(), "end");
}

TEST_F(StageCameras, StopOnTheirFlight) {
  scripted<CameraAutoTrail>("t");
  // The flight covers 8 units in a second, so x = 2 is a quarter of the way. The second wait shows
  // that the camera stays there once stopped.
  lua("t:Init(t.transform) H.Flights.Start(camera.sceneObject, {path = {Vector3(0, 0, 0), Vector3(8, 0, 0)}, time = 1})");
  wait(2);
  lua("t:StopCameraMove()");
  wait(2);
  EXPECT_EQ(lua("return place(camera)"), "2,0,0");
}

TEST_F(StageCameras, TurntablesSettleOnARestAngle) {
  scripted<SceneDragRotate>("r");
  // The state is the angle and the momentum, and the result tells whether it recenters, to which
  // angle and how fast. From 3 with no momentum the table goes to 0, 3 away, at speed 3, while a
  // momentum of 5 carries it on to 10, 7 away. The speed doesn't fall below 0.3, even with nothing
  // left to turn. Without rest angles, whether the list is empty or nil, nothing starts.
  const struct {
    const char *rest, *state, *settles;
  } cases[] = {
      {"{-10, 0, 10}", "3, 0", "true 0.0 3.0"},
      {"{-10, 0, 10}", "3, 5", "true 10.0 7.0"},
      {"{-10, 0, 10}", "0.2, 0", "true 0.0 0.3"},
      {"{-10, 0, 10, 20}", "3, 15", "true 10.0 17.0"},
      {"{5}", "5, 0", "true 5.0 0.3"},
      {"{}", "3, 0", "false 0.0 0.0"},
      {"nil", "3, 0", "false 0.0 0.0"},
  };
  // The result fields are cleared before every case, so that a release which does nothing can't
  // pass with the values of the case before.
  for (auto& c : cases)
    EXPECT_EQ(lua("set(r, {NeedRecenter = true, mEnableRecenter = false, mTargetRotaAngle = 0, mRencenterSpeed = 0})"
                  "r.mCenterAngleArray = " + std::string(c.rest) + " r.RotationAngle, r.mCurAngularMomentum = " + c.state +
                  " r:OnRelease() return r.mEnableRecenter, r.mTargetRotaAngle, math.floor(r.mRencenterSpeed * 1000 + 0.5) / 1000"),
              c.settles) << c.rest << c.state;
  // ForceToPos counts from zero, so 1 means the second rest angle, 0. A duration of 0 must still
  // give a speed below 1000 and not an endless one.
  EXPECT_EQ(lua("r.mCenterAngleArray, r.RecenterDuration = {-10, 0}, 0 r:ForceToPos(1)"
                "return r.RotationAngle, r.mTargetRotaAngle, r.mRencenterSpeed < 1000, r.ScreenRatesCount, r.RotaRangeLeftFit[r.ScreenAspectType]"),
            "5.0 0.0 true 5 -11.0");
  // The array has to outlive the RotateCenter it came from, hence the collections. The speed is
  // the distance over the duration, 3 / 0.001 = 3000, and a negative duration ends at the least
  // speed, 0.3.
  EXPECT_EQ(lua("r.mCenterAngleArray = H.SceneDragRotate.RotateCenter().AngleArray collectgarbage() collectgarbage()"
                "local speeds = {} r.RotationAngle = 3 for i, time in ipairs{0.001, -1} do"
                "  r.RecenterDuration = time r:OnRelease() speeds[i] = math.floor(r.mRencenterSpeed * 10 + 0.5) end "
                "return table.unpack(speeds)"), "30000 3");
}

TEST_F(StageCameras, FarSceneryTurnsLessThanTheTurntable) {
  auto& stage = scripted<SceneDragRotate>("r").owner();
  auto& far = SceneObject::create("far", &stage);
  far.get_transform()->set_localPosition({0, 0, 50});
  far.add<FarFollowRotaion>();
  stage.add<Stage2DCamera>();
  EXPECT_EQ(Camera::get_main()->clear, CameraClear::DepthOnly);
  lua("r.RotationAngle = 10");
  wait(1);
  // The component puts a new parent of the same name between the object and the stage. Turning
  // that parent swings the object around the centre, where turning the object itself would leave
  // it in place.
  EXPECT_EQ(far.path(), "/r/far/far");
  // Ten degrees of the turntable give the scenery 6, and at a distance of 50 that moves it
  // sideways by 50 * sin(6°), about 5.2.
  EXPECT_NEAR(far.parent()->get_transform()->get_localEulerAngles().y, 6, 1e-3);
  EXPECT_NEAR(far.get_transform()->get_position().x, 50 * std::sin(glm::radians(6.f)), 1e-3);
}

TEST_F(StageCameras, AreThereForAllThatWakesInTheirScene) {
  // The fixture's camera has to go first, or it would be found in place of the scene's own. The
  // stage stands before the camera in the list, so this works only if cameras are known before
  // other components wake.
  Engine::clear();
  buildScene("stage", R"({"objects": [{"name": "Flat Stage", "components": [{"class": "Stage2DCamera"}]},
                                      {"name": "Camera", "components": [{"class": "Camera"}]}]})", {});
  EXPECT_EQ(Camera::get_main()->clear, CameraClear::DepthOnly);
}

TEST_F(StageCameras, SwingWithinTheirRange) {
  scripted<SceneDragMove>("m");
  setGlobal("center", &SceneObject::create("center"));
  lua("camera.localPosition = H.Vector3(0, 0, -10)"
      "set(m, {mCachedTransform = camera, m_RotaCenterPoint = center, mMinValue = -1, mMaxValue = 1})");
  Engine::runFrame(0.25);
  // In a frame of 0.25 seconds, 20 becomes 5 degrees, and on a circle of radius 10 that is x = -10
  // * sin(5°) = -0.872, inside -1 to 1. The 25 after it asks for 6.25 degrees, where 10 * sin is
  // already 1.09, so that call changes nothing.
  EXPECT_EQ(lua("m:UpdateCameraAngle(20) return m.m_CurRotaAngleX, place(camera)"), "5.0 -0.872,0,-9.96");
  EXPECT_EQ(lua("m:UpdateCameraAngle(25) return m.m_CurRotaAngleX, place(camera)"), "5.0 -0.872,0,-9.96") << "out of range";
  EXPECT_EQ(lua("m.m_RotaTimeLR = 5 m:UpdateCameraAngle(4) return m.m_CurRotaAngleX"), "5.0") << "beyond the angle";
  // 0 / 0 is not a number, and each comparison with it is false, so it could slip through a check
  // that only refuses values outside the range. Once stored it would spoil every later angle.
  EXPECT_EQ(lua("m:UpdateCameraAngle(0 / 0) return m.m_CurRotaAngleX"), "5.0");
}

TEST_F(StageCameras, HaveTheirRecordsFromTheScene) {
  for (const char* name : {"CameraPathTrail", "CameraAnimControl", "CameraFacingBillboard", "CameraTools", "SceneCameraSettingNew",
                           "PetSceneCameraSetting"})
    setGlobal(name, SceneObject::create(name).add(*ClassRegistry::find(name)));
  // The components come without scene data, so these are their defaults. Lists start empty and not
  // nil, and enum values reach Lua by name.
  EXPECT_EQ(lua("return CameraPathTrail.PathMoveType, CameraPathTrail.TrailObjType, CameraFacingBillboard.FacingAxis.z,"
                "SceneCameraSettingNew.CameraFOV, SceneCameraSettingNew.ParentRotation.x, CameraPathTrail.ManualNodes.Count,"
                "CameraAnimControl.Anims.Count, H.PathEase.punch == H.PathEase.linear, PetSceneCameraSetting.CameraFOV"),
            "linear ETrail_Camera 1.0 45.0 0.0 0 0 false 45.0");
}

}  // namespace
}  // namespace dance
