/*
 * Turns fingers into a walk: a tap becomes a ray from the camera, the ray a point on the ground,
 * and the point a velocity and a duration. ClickMoveTo computes and stores these, with
 * m_MovingState as the sign that a walk is under way; nothing here moves the avatar. The finger on
 * the avatar's joystick is kept out of the tap handling, and the start of a joystick move removes
 * the marker of an earlier tap.
 */
#include "stage/home/touch_walk.h"

#include "engine/engine.h"
#include "engine/physics/queries.h"
#include "foundation/state/global_value.h"

namespace dance {

// ---- fingers

void PlayerTouchPadEvent::On_JoystickMoveStart(Shared<JoystickMove> move) {
  HOTFIX(On_JoystickMoveStart, move);
  if (!isOwn(*move)) return;
  if (GlobalValue::get_IsGameRunning()) {
    // The first message falls due m_JoystickSendMsgTime after the start: a move that begins at
    // 12.0 seconds gives 12.5.
    m_JoystickTime = float(gameClock.realTime) + m_JoystickSendMsgTime;
    m_JoystickStartPos = place();
    if (m_DancePlayer) m_PlayerJoystick->speed = {ClickMoveSpeed, ClickMoveSpeed};
  }
  RemoveClickGroundEffect();
}
void PlayerTouchPadEvent::On_JoystickMoveEnd(Shared<JoystickMove> move) {
  HOTFIX(On_JoystickMoveEnd, move);
  if (!isOwn(*move)) return;
  if (m_PlayerJoystick->areaState == 0 && m_PlayerJoystick->areaPercent > 0) m_PlayerJoystick->areaState = 2;
  // A walk to a tapped point goes on when the joystick is let go; only a joystick walk ends here.
  if (m_MovingState != EMovingState::JoystickMove) return;
  m_MovingState = EMovingState::None;
  EnableCharacter(false);
  PlayIdleAnimation();
}

void PlayerTouchPadEvent::On_TouchStart(Shared<Gesture> gesture) {
  HOTFIX(On_TouchStart, gesture);
  // The joystick's finger must not overwrite the position against which On_TouchUp measures a tap.
  if (!isOwn(*gesture)) m_TouchDownPos = gesture->position;
}
void PlayerTouchPadEvent::On_TouchUp(Shared<Gesture> gesture) {
  HOTFIX(On_TouchUp, gesture);
  constexpr float tremble = 5, sight = 100;
  const Vector2 at = gesture->position;
  if (isOwn(*gesture) || !m_Character || (m_skillJoystick && m_skillJoystick->areaState != 0)) return;
  // A finger that moved further than `tremble` along either axis made no tap: from (100, 100), a
  // release at (104, 97) counts and one at (106, 100) doesn't.
  if (std::abs(at.x - m_TouchDownPos.x) > tremble || std::abs(at.y - m_TouchDownPos.y) > tremble) return;
  const auto* camera = Camera::get_main();
  if (!camera) return;

  const Ray ray = camera->ScreenRay({at.x, at.y});
  RayHit hit;
  // Avatars are tested first, with their own mask: a hit on another one ends the tap, while a hit
  // on the controlled one falls through to the test of the ground.
  if (m_bClickPlayerMoveTo && physics::rayCast(ray, hit, sight, m_iPlayerLayerMask)) {
    auto* player = hit.collider->owner().componentAbove<DancePlayer>();
    if (player && !player->IsControlPlayer()) return;
  }
  if (physics::rayCast(ray, hit, sight, m_iWalkLayerMask)) ClickMoveTo(hit.point, false, true);
}
void PlayerTouchPadEvent::ClearTouchEventHandle() {
  HOTFIX(ClearTouchEventHandle);
  if (auto* gestures = owner().component<Gestures>()) gestures->set_enabled(false);
}

// ---- the way

void PlayerTouchPadEvent::ClickMoveTo(Vector3 ClickPos, bool bTargetIsPlayer, bool needReq) {
  HOTFIX(ClickMoveTo, ClickPos, bTargetIsPlayer, needReq);
  if (!(ClickMoveSpeed > 0)) return;
  const Vector3 from = place();
  glm::vec2 way(ClickPos.x - from.x, ClickPos.z - from.z);
  float length = glm::length(way);
  if (bTargetIsPlayer) {
    constexpr float apart = 0.5f;
    if (length <= apart) return;
    // From 2 units away, the way shrinks to three quarters and the length becomes 1.5, which takes
    // 0.75 seconds at speed 2.
    way *= (length - apart) / length;
    length -= apart;
  }
  // A tap on the very spot would divide by zero; it gives no direction and a time of 0 instead.
  const glm::vec2 direction = length > 0 ? way / length : glm::vec2(0);
  m_fClickMoveTime = length / ClickMoveSpeed;
  // A way of (3, 4) at speed 2 and gravity 1 gives (1.2, -1, 1.6) for 2.5 seconds.
  m_ClickMoveDelta = {direction.x * ClickMoveSpeed, -ClickMoveGravity, direction.y * ClickMoveSpeed};
  if (m_ChildMeshTransform && length > 0) face(direction);
  m_MovingState = EMovingState::ClickMove;
  PlayMoveAnimation();
  EnableCharacter(true);
  RemoveClickGroundEffect();
  if (!m_ClickGroundEffectPrefab) return;
  const Engine::Building whole;  // so that the marker only wakes once it has its position
  m_ClickGroundEffectInst = &m_ClickGroundEffectPrefab->clone();
  m_ClickGroundEffectInst->get_transform()->set_position(ClickPos);
}

/// Turns the model to face `direction`. Models look towards -z.
void PlayerTouchPadEvent::face(glm::vec2 direction) {
  m_XZVector = {direction.x, direction.y};
  const float angle = angleBetween({m_Up.x, m_Up.y, 0}, {direction.x, direction.y, 0});
  // The angle alone doesn't tell left from right, so the sign of x picks the half. Towards +x it
  // is 90 + 180 = 270; towards -x it is 540 - 90 = 450, a quarter turn; towards +z it is 540, half
  // a turn.
  m_Rotation.y = direction.x > 0 ? angle + 180 : 540 - angle;
  m_ChildMeshTransform->set_localEulerAngles(m_Rotation);
}

void PlayerTouchPadEvent::StopMove(bool bPlayIdle) {
  HOTFIX(StopMove, bPlayIdle);
  // m_ClickMoveDelta and m_fClickMoveTime keep their values, so m_MovingState alone tells that the
  // walk is over.
  m_MovingState = EMovingState::None;
  EnableCharacter(false);
  if (bPlayIdle) PlayIdleAnimation();
  RemoveClickGroundEffect();
}

void PlayerTouchPadEvent::SetClickGroundEffectPrefab(SceneObject* Obj) {
  HOTFIX(SetClickGroundEffectPrefab, Obj);
  m_ClickGroundEffectPrefab = Obj;
  if (!Obj) RemoveClickGroundEffect();
}
void PlayerTouchPadEvent::RemoveClickGroundEffect() {
  HOTFIX(RemoveClickGroundEffect);
  if (m_ClickGroundEffectInst) SceneObject::destroyAtOnce(m_ClickGroundEffectInst);
}

void PlayerTouchPadEvent::EnableCharacter(bool isEnable) {
  HOTFIX(EnableCharacter, isEnable);
  if (GlobalValue::get_IsGameRunning() && m_Character) m_Character->set_enabled(isEnable);
}
void PlayerTouchPadEvent::PlayIdleAnimation() {
  HOTFIX(PlayIdleAnimation);
  constexpr int idle = 8;
  if (!GlobalValue::get_IsGameRunning()) PlayEditorAnimation(idle);
}

MEMBERS(PlayerTouchPadEvent) {
  return {FIELD(JoystickObjName), FIELD(ClickMoveSpeed), FIELD(ClickMoveGravity), METHOD(IsMoving), METHOD(GetClickSendMsgTime),
          METHOD(GetRealClickMoveSpeed), METHOD(StopMove), METHOD(SetClickGroundEffectPrefab), METHOD(ClickMoveTo),
          HIDDEN(On_JoystickMoveStart), HIDDEN(On_JoystickMove), HIDDEN(On_JoystickMoveEnd), HIDDEN(On_TouchStart),
          HIDDEN(On_TouchUp), HIDDEN(ClearTouchEventHandle), HIDDEN(RemoveClickGroundEffect), HIDDEN(EnableCharacter),
          HIDDEN(PlayIdleAnimation), HIDDEN(PlayMoveAnimation), HIDDEN(PlayEditorAnimation), HIDDEN(GetLuaScript),
          BASE_CALL(GetLuaScript), HIDDEN_FIELD(m_DancePlayer), HIDDEN_FIELD(m_CachedTransform), HIDDEN_FIELD(m_CameraAxis),
          HIDDEN_FIELD(m_ChildMeshTransform), HIDDEN_FIELD(m_Character), HIDDEN_FIELD(m_ClickGroundEffectPrefab),
          HIDDEN_FIELD(m_ClickGroundEffectInst), HIDDEN_FIELD(m_PlayerJoystick), HIDDEN_FIELD(m_skillJoystick),
          HIDDEN_FIELD(m_listAnimation), HIDDEN_FIELD(m_Up), HIDDEN_FIELD(m_Rotation), HIDDEN_FIELD(m_iWalkLayerMask),
          HIDDEN_FIELD(m_iPlayerLayerMask), HIDDEN_FIELD(m_MovingState), HIDDEN_FIELD(m_ClickMoveDelta),
          HIDDEN_FIELD(m_fClickMoveTime), HIDDEN_FIELD(m_XZVector), HIDDEN_FIELD(m_TouchDownPos),
          HIDDEN_FIELD(m_JoystickSendMsgTime), HIDDEN_FIELD(m_ClickSendMsgTime), HIDDEN_FIELD(m_JoystickTime),
          HIDDEN_FIELD(m_JoystickStartPos), HIDDEN_FIELD(m_bClickPlayerMoveTo), HOST_CONSTRUCTOR};
}

}  // namespace dance
