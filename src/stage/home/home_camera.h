// The camera of the home scene: it goes around the player's avatar, a swipe turns it, and two fingers zoom. The script classes
// of these components decide when and how far. In a scene file:
//
//   {"class": "CameraFollow", "Distance": 5}, {"class": "CameraTouchRotation"}, {"class": "CameraTwoFingerScale"},
//   {"class": "Gestures"}
//
// CameraTwoFingerScale calls the functions On_PinchIn and On_PinchOut of its script class. Meanwhile Gestures.currentGesture
// tells what the fingers do.
#pragma once
#include "luahost/lua_behaviour_update.h"
#include "widgets/gestures/gestures.h"
#include "widgets/gestures/joystick.h"

namespace dance {

/// Goes around its target. Angles are in degrees unless they say otherwise.
class CameraFollow : public LuaBehaviourAll {
  CLASS(CameraFollow, LuaBehaviourAll)
 public:
  CameraFollow() { HOTFIX_NEW(); }
  float TargetOffsetY = 0;
  Vector3 Offset;  // kept for the scripts
  bool isFollowPet = false;
  float Distance = 3.5f;
  float RollAngle = 180, RotAngle = 45;  // RollAngle goes around the target, from +x towards +z; RotAngle is the elevation
  float rotate = 0;                      // how far the target has turned
  float euler = 0;                       // RollAngle plus `rotate`

  /// Null keeps the current target.
  void SetFollowTarget(SceneObject* TargetObject);
  void SaveCurPosRot();
  void RestoreLastSavePosRot();

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "CameraFollow"; }

 private:
  float GetPosY() { HOTFIX(GetPosY); return InitLocalY + TargetOffsetY; }
  /// Scripts call it in each frame.
  void UpdatePosition();

  Handle<Transform> FollowTarget, FollowTargetMesh, CachedTransform;
  float InitLocalY = 0;  // half the target's height
  Vector3 SavePos;
  Quaternion SaveRot;
  float LastLocalY = 0, TargetLocalY = 0, TransitionTime = 0;
  float TRANSITION_DELTA = 0.3f, TRANSITION_TIME = 0.5f;
  Vector3 velocity;
  float roll = 0, rot = 0;  // radians
  Vector3 fromVector;       // the target's angles when it was set
};

/// Receives swipes. Its limits are for the script that replaces On_Swipe.
class CameraTouchRotation : public LuaBehaviour {
  CLASS(CameraTouchRotation, LuaBehaviour)
 public:
  CameraTouchRotation() { HOTFIX_NEW(); }
  float Speed = 0.6f;
  float AngleDownLimit = -20, AngleUpLimit = 60;
  float AngleYMinLimit = 30, AngleYMaxLimit = 150;

  void SetVMoveEnabled(bool isEnabled) { HOTFIX(SetVMoveEnabled, isEnabled); m_VMoveEnabled = isEnabled; }
  void SetHMoveEnabled(bool isEnable) { HOTFIX(SetHMoveEnabled, isEnable); m_HMoveEnable = isEnable; }
  void SetHMoveLimit(bool isLimit) { HOTFIX(SetHMoveLimit, isLimit); m_isHMoveLimit = isLimit; }
  void SetRelativeTarget(Space rType) { HOTFIX(SetRelativeTarget, rType); m_relativeType = rType; }

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "CameraTouchRotation"; }

 private:
  void On_Swipe(Shared<Gesture> gesture) { HOTFIX(On_Swipe, gesture); }

  Handle<Transform> CachedTransform;
  Handle<Joystick> PlayerJoystick, m_skillJoystick;
  Vector3 DeltaPos, EulerAngle;
  bool m_VMoveEnabled = true, m_HMoveEnable = true;
  bool m_isHMoveLimit = false;
  Space m_relativeType = Space::Self;
  bool isDbug = false;
};

}  // namespace dance
