// Cameras that move by themselves around a pivot, which is the component's own object: they sway, tilt and zoom. Scripts decide
// when: they replace one of the frame's calls, such as Update, and call these movements there.
#pragma once
#include "luahost/lua_behaviour_update.h"

namespace dance {

/// What both kinds of automatic cameras have in common. Scripts find EMoveState under the name of each class.
template <class Enums>
class AutoCamera : public LuaBehaviourAll {
  CLASS(AutoCamera, LuaBehaviourAll)
 public:
  using EMoveState = typename Enums::EMoveState;

  float RotateAngleDown = 0, RotateAngleUp = 30;  // limits of the tilt, in degrees
  float RotateLeftRight = 50;                     // how far it sways to each side, in degrees
  float minDistance = 1.5f, maxDistance = 2.2f;

 protected:
  // Each call moves the camera on, up to a limit. `bInitState` starts the movement again: back from the limit that the camera
  // has reached, or in a random direction if it hasn't reached one.
  void HorizonMove(bool bInitState);
  void VerizonMove(bool bInitState);
  void AutoZoom(bool bInitState);
  /// Switches the automatic camera on or off. Switching it off also puts the camera back where it was.
  void control(bool on);

  Handle<Transform> mainCamera;
  Vector3 SaveCameraPos;
  Quaternion SaveCameraRot{0, 0, 0, 0};  // all zeros until a camera's rotation is saved
  bool bAutoControlCamera = false;
  float targetDefaultPosY = 3.2f;  // the camera's height at the initial distance and beyond
  float targetOffsetY = 0.2f;      // how much higher it is at the smallest distance
  float distanceDamping = 5;
  float targetInitDistance = 0, targetDistance = 0, currentDistance = 0, UsedMinDistance = 0;
  float targetInitAngle = 0;
  float minRotatingAngleY = -80, maxRotatingAngleY = 80;
  float cameraPosBottomLimit = 2.3f;
  float horizonDelta = 1, verizonDelta = 0;
  bool horizonMinus = true, verizonMinus = true, bZoomIn = false;
  EMoveState horizonState{}, verizonState{}, ZoomState{};
  float fEffectTime = 1;
  float OutsideControlTime = -1;

 private:
  static void move(bool anew, float& value, float speed, float lowest, float highest, bool& back, EMoveState& reached);
};

struct AutoControlEnums {
  NESTED_ENUM(CameraAutoControl, EMoveState, MOVE_STATE_NONE, MOVE_STATE_MIN, MOVE_STATE_MAX);
};
struct AutoTrailEnums {
  NESTED_ENUM(CameraAutoTrail, EMoveState, MOVE_STATE_NONE, MOVE_STATE_MIN, MOVE_STATE_MAX);
};

/// Makes the camera follow the pivot while automatic control is on.
class CameraAutoControl : public AutoCamera<AutoControlEnums> {
  CLASS(CameraAutoControl, AutoCamera)
 public:
  CameraAutoControl() { HOTFIX_NEW(); }
  // These three are left to the script, which is called without the arguments.
  void OnSceneLoadDone(Transform* CamTarget) { HOTFIX(OnSceneLoadDone, CamTarget); ExecuteEvent(luaOnSceneLoadDone); }
  void SetOutsideControlTime(float fTime) { HOTFIX(SetOutsideControlTime, fTime); ExecuteEvent(luaSetOutsideControlTime); }
  void StopCameraMove() { HOTFIX(StopCameraMove); ExecuteEvent(luaStopCameraMove); }
  void EnableAutoControl(bool bAuto);

  // For scripts to replace: unlike in other script components, these calls don't reach the script class.
  void Start() override { HOTFIX(Start); }
  void Update() override { HOTFIX(Update); }
  void LateUpdate() override;

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "CameraAutoControl"; }
  void InitLuaFunc() override;
  void Dispose() override;

 private:
  LuaFuncParamLuaTable1 luaOnSceneLoadDone, luaEnableAutoControl, luaSetOutsideControlTime, luaStopCameraMove;
  bool placing_ = false;
};

/// Begins with a flight along a path, which its script class starts.
class CameraAutoTrail : public AutoCamera<AutoTrailEnums> {
  CLASS(CameraAutoTrail, AutoCamera)
 public:
  using MoveCameraCallback = Callback<void()>;

  CameraAutoTrail() { HOTFIX_NEW(); }
  float PathMoveTime = 3;
  Handle<SceneObject> PathTarget;

  /// Puts the pivot where the target is, and starts from the main camera's current place.
  void Init(Transform* CamTarget);
  void Play(float fTimeMulti, MoveCameraCallback callback);
  void OnMoveEnd();
  void EnableAutoControl(bool bAuto) { HOTFIX(EnableAutoControl, bAuto); control(bAuto); }
  void SetOutsideControlTime(float fTime);
  void StopCameraMove();

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "CameraAutoTrail"; }

 private:
  MoveCameraCallback MoveEndCallback;
  float m_PathMoveTime = 0;
};

}  // namespace dance
