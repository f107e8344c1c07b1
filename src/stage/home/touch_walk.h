// How the player walks in the home scene: with a joystick, or to where the ground is tapped. This component decides what a
// finger means and which way to go. Its script class fills in the handles below, moves the avatar by m_ClickMoveDelta for
// m_fClickMoveTime, and tells the other players. In a scene file, on the avatar:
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
  float ClickMoveSpeed = 2;    // units per second, also with the joystick
  float ClickMoveGravity = 1;  // how fast the avatar falls while it walks

  bool IsMoving() { HOTFIX(IsMoving); return m_MovingState != EMovingState::None; }
  float GetClickSendMsgTime() { HOTFIX(GetClickSendMsgTime); return m_ClickSendMsgTime; }
  float GetRealClickMoveSpeed() { HOTFIX(GetRealClickMoveSpeed); return ClickMoveSpeed; }
  void StopMove(bool bPlayIdle);
  /// Sets the marker that shows where the avatar is going; null removes it.
  void SetClickGroundEffectPrefab(SceneObject* Obj);
  /// Walks straight to the point, or with `bTargetIsPlayer` stops half a unit before it. `needReq` is only for replacements.
  void ClickMoveTo(Vector3 ClickPos, bool bTargetIsPlayer, bool needReq);

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "PlayerTouchPadEvent"; }

 private:
  void On_JoystickMoveStart(Shared<JoystickMove> move);
  void On_JoystickMove(Shared<JoystickMove> move) { HOTFIX(On_JoystickMove, move); }
  void On_JoystickMoveEnd(Shared<JoystickMove> move);
  void On_TouchStart(Shared<Gesture> gesture);
  void On_TouchUp(Shared<Gesture> gesture);
  /// From now on fingers and joysticks have no effect on this object.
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
  Handle<Transform> m_ChildMeshTransform;  // the model, which turns to where the avatar is going
  Handle<CharacterController> m_Character;
  Handle<SceneObject> m_ClickGroundEffectPrefab, m_ClickGroundEffectInst;
  Handle<Joystick> m_PlayerJoystick, m_skillJoystick;
  std::vector<Handle<Animation>> m_listAnimation;
  Vector2 m_Up{0, 1};
  Vector3 m_Rotation;
  Bits m_iWalkLayerMask, m_iPlayerLayerMask;
  EMovingState m_MovingState = EMovingState::None;
  Vector3 m_ClickMoveDelta;    // per second
  float m_fClickMoveTime = 0;  // seconds
  Vector2 m_XZVector;          // the direction in which it walks, on the ground
  Vector2 m_TouchDownPos;
  float m_JoystickSendMsgTime = 0.5f, m_ClickSendMsgTime = 0.5f;
  float m_JoystickTime = 0;  // when the joystick's next message is due
  Vector3 m_JoystickStartPos;
  bool m_bClickPlayerMoveTo = true;  // a tap on another avatar doesn't count as one on the ground
};

}  // namespace dance
