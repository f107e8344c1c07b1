// How the player walks in the home scene: with a joystick, or to where the ground is tapped. This component decides what a
// finger means and which way to go; its script class sets the references, moves the avatar by m_ClickMoveDelta for
// m_fClickMoveTime, and tells the others. In a scene file, on the avatar:
//
//   {"class": "PlayerTouchPadEvent", "ClickMoveSpeed": 3}, {"class": "Gestures"}
#pragma once
#include "engine/animation/animation.h"
#include "engine/physics/character_controller.h"
#include "stage/actors/dance_player.h"
#include "widgets/gestures/gestures.h"
#include "widgets/gestures/joystick.h"

namespace dance {

class PlayerTouchPadEvent : public LuaBehaviourUpdate {
  CLASS(PlayerTouchPadEvent, LuaBehaviourUpdate)
 public:
  NESTED_ENUM(PlayerTouchPadEvent, EMovingState, None, JoystickMove, ClickMove);

  PlayerTouchPadEvent() { HOTFIX_NEW(); }
  inline static std::string JoystickObjName = "PlayerMoveGroup";  // the joystick that moves the avatar
  float ClickMoveSpeed = 2;    // units in a second, with the joystick as well
  float ClickMoveGravity = 1;  // how fast it goes down meanwhile

  bool IsMoving() { HOTFIX(IsMoving); return m_MovingState != EMovingState::None; }
  float GetClickSendMsgTime() { HOTFIX(GetClickSendMsgTime); return m_ClickSendMsgTime; }
  float GetRealClickMoveSpeed() { HOTFIX(GetRealClickMoveSpeed); return ClickMoveSpeed; }
  void StopMove(bool bPlayIdle);
  /// The marker that stands where the avatar goes; none removes it.
  void SetClickGroundEffectPrefab(SceneObject* Obj);
  /// Straight there, or to half a unit before a player who stands there. needReq is for replacements.
  void ClickMoveTo(Vector3 ClickPos, bool bTargetIsPlayer, bool needReq);

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "PlayerTouchPadEvent"; }

 private:
  void On_JoystickMoveStart(Shared<JoystickMove> move);
  void On_JoystickMove(Shared<JoystickMove> move) { HOTFIX(On_JoystickMove, move); }
  void On_JoystickMoveEnd(Shared<JoystickMove> move);
  void On_TouchStart(Shared<Gesture> gesture);
  void On_TouchUp(Shared<Gesture> gesture);
  /// Fingers and joysticks do nothing to this object any more.
  void ClearTouchEventHandle();

  void RemoveClickGroundEffect();
  void EnableCharacter(bool isEnable);
  void PlayIdleAnimation();
  void PlayMoveAnimation() { HOTFIX(PlayMoveAnimation); }
  void PlayEditorAnimation(int index) { HOTFIX(PlayEditorAnimation, index); }

  bool isOwn(const JoystickMove& move) const { return m_PlayerJoystick && move.name == JoystickObjName; }
  bool isOwn(const Gesture& gesture) const { return m_PlayerJoystick && gesture.finger == m_PlayerJoystick->get_finger(); }
  Vector3 place() const { return (m_CachedTransform ? m_CachedTransform.get() : get_transform())->get_position(); }
  void face(glm::vec2 direction);

  Handle<DancePlayer> m_DancePlayer;
  Handle<Transform> m_CachedTransform, m_CameraAxis;
  Handle<Transform> m_ChildMeshTransform;  // turned to where the avatar goes
  Handle<CharacterController> m_Character;
  Handle<SceneObject> m_ClickGroundEffectPrefab, m_ClickGroundEffectInst;
  Handle<Joystick> m_PlayerJoystick, m_skillJoystick;
  std::vector<Handle<Animation>> m_listAnimation;
  Vector2 m_Up{0, 1};
  Vector3 m_Rotation;
  Bits m_iWalkLayerMask, m_iPlayerLayerMask;
  EMovingState m_MovingState = EMovingState::None;
  Vector3 m_ClickMoveDelta;    // in a second
  float m_fClickMoveTime = 0;  // seconds
  Vector2 m_XZVector;          // where it goes, on the ground
  Vector2 m_TouchDownPos;
  float m_JoystickSendMsgTime = 0.5f, m_ClickSendMsgTime = 0.5f;
  float m_JoystickTime = 0;  // when the joystick's next message is due
  Vector3 m_JoystickStartPos;
  bool m_bClickPlayerMoveTo = true;  // a tap on another avatar is no tap on the ground
};

}  // namespace dance
