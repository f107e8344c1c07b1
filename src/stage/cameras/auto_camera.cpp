/*
 * Moves a pivot a little with each call and places the main camera behind it. Sway, tilt and zoom
 * share move, which keeps each movement's value, direction and last limit in fields. Sway and tilt
 * turn the pivot at once, while zoom only changes targetDistance, which
 * CameraAutoControl::LateUpdate approaches before it places and aims the camera. In
 * CameraAutoTrail, Init comes before Play, because it finds the camera and saves the pose that
 * control restores.
 */
#include "stage/cameras/auto_camera.h"

#include "engine/animation/motion.h"
#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/drawing/camera.h"
#include "foundation/log/client_log.h"

namespace dance {

template <class Enums>
MemberList AutoCamera<Enums>::members() {
  return {FIELD(RotateAngleDown),
          FIELD(RotateAngleUp),
          FIELD(RotateLeftRight),
          FIELD(minDistance),
          FIELD(maxDistance),
          HIDDEN(HorizonMove),
          HIDDEN(VerizonMove),
          HIDDEN(AutoZoom),
          HIDDEN_FIELD(mainCamera),
          HIDDEN_FIELD(SaveCameraPos),
          HIDDEN_FIELD(SaveCameraRot),
          HIDDEN_FIELD(bAutoControlCamera),
          HIDDEN_FIELD(targetDefaultPosY),
          HIDDEN_FIELD(targetOffsetY),
          HIDDEN_FIELD(distanceDamping),
          HIDDEN_FIELD(targetInitDistance),
          HIDDEN_FIELD(targetDistance),
          HIDDEN_FIELD(currentDistance),
          HIDDEN_FIELD(UsedMinDistance),
          HIDDEN_FIELD(targetInitAngle),
          HIDDEN_FIELD(minRotatingAngleY),
          HIDDEN_FIELD(maxRotatingAngleY),
          HIDDEN_FIELD(cameraPosBottomLimit),
          HIDDEN_FIELD(horizonDelta),
          HIDDEN_FIELD(horizonMinus),
          HIDDEN_FIELD(horizonState),
          HIDDEN_FIELD(verizonDelta),
          HIDDEN_FIELD(verizonMinus),
          HIDDEN_FIELD(verizonState),
          HIDDEN_FIELD(bZoomIn),
          HIDDEN_FIELD(ZoomState),
          HIDDEN_FIELD(fEffectTime),
          HIDDEN_FIELD(OutsideControlTime)};
}
MEMBERS(CameraAutoControl) {
  return {METHOD(OnSceneLoadDone), METHOD(SetOutsideControlTime), METHOD(StopCameraMove), METHOD(EnableAutoControl),
          HIDDEN(Start), HIDDEN(Update), HIDDEN(LateUpdate), HIDDEN(GetLuaScript), HIDDEN(InitLuaFunc), HIDDEN(Dispose),
          BASE_CALL(Start), BASE_CALL(Update), BASE_CALL(LateUpdate), BASE_CALL(GetLuaScript), BASE_CALL(InitLuaFunc),
          BASE_CALL(Dispose), HIDDEN_FIELD(luaOnSceneLoadDone), HIDDEN_FIELD(luaEnableAutoControl),
          HIDDEN_FIELD(luaSetOutsideControlTime), HIDDEN_FIELD(luaStopCameraMove), HOST_CONSTRUCTOR};
}
MEMBERS(CameraAutoTrail) {
  return {FIELD(PathMoveTime), FIELD(PathTarget), OVERLOAD(Init, Transform*), METHOD(Play), METHOD(OnMoveEnd),
          METHOD(EnableAutoControl), METHOD(SetOutsideControlTime), METHOD(StopCameraMove), HIDDEN(GetLuaScript),
          BASE_CALL(GetLuaScript), HIDDEN_FIELD(MoveEndCallback), HIDDEN_FIELD(m_PathMoveTime), HOST_CONSTRUCTOR};
}

template <class Enums>
void AutoCamera<Enums>::move(bool anew, float& value, float speed, float lowest, float highest, bool& back,
                             EMoveState& reached) {
  if (anew) {
    // A restart at a limit turns around: after MOVE_STATE_MAX the value falls, after
    // MOVE_STATE_MIN it rises. The limit is then forgotten, so another restart before the next
    // limit picks a random direction.
    back = reached == EMoveState::MOVE_STATE_NONE ? chance::oneOf(2) == 1 : reached == EMoveState::MOVE_STATE_MAX;
    reached = EMoveState::MOVE_STATE_NONE;
  }
  // At speed 6, a frame of 0.1 seconds takes a tilt from 29.8 to 30.4, which is cut to a highest
  // of 30 and noted as MOVE_STATE_MAX. Landing exactly on 30 is not noted yet.
  value += (back ? -speed : speed) * gameClock.delta;
  if (value < lowest)
    value = lowest, reached = EMoveState::MOVE_STATE_MIN;
  else if (value > highest)
    value = highest, reached = EMoveState::MOVE_STATE_MAX;
}

template <class Enums>
void AutoCamera<Enums>::HorizonMove(bool bInitState) {
  HOTFIX(HorizonMove, bInitState);
  // The sway is counted from targetInitAngle: with 180 there, a horizonDelta of -50 turns the
  // pivot to 130.
  move(bInitState, horizonDelta, 30, minRotatingAngleY, maxRotatingAngleY, horizonMinus, horizonState);
  const Vector3 now = get_transform()->get_localEulerAngles();
  get_transform()->set_localEulerAngles({now.x, targetInitAngle + horizonDelta, now.z});
}
template <class Enums>
void AutoCamera<Enums>::VerizonMove(bool bInitState) {
  HOTFIX(VerizonMove, bInitState);
  move(bInitState, verizonDelta, 6, RotateAngleDown, RotateAngleUp, verizonMinus, verizonState);
  const Vector3 now = get_transform()->get_localEulerAngles();
  get_transform()->set_localEulerAngles({verizonDelta, now.y, now.z});
}
template <class Enums>
void AutoCamera<Enums>::AutoZoom(bool bInitState) {
  HOTFIX(AutoZoom, bInitState);
  move(bInitState, targetDistance, 0.8f, UsedMinDistance, maxDistance, bZoomIn, ZoomState);
}

template <class Enums>
void AutoCamera<Enums>::control(bool on) {
  bAutoControlCamera = on;
  if (on || !mainCamera || SaveCameraRot == Quaternion(0, 0, 0, 0)) return;
  mainCamera->set_localPosition(SaveCameraPos);
  mainCamera->set_localRotation(SaveCameraRot);
}

void CameraAutoControl::EnableAutoControl(bool bAuto) {
  HOTFIX(EnableAutoControl, bAuto);
  ClientLog::Instance->LogEx("!!!!!!!!!!!!CameraAutoControl   EnableAutoControl");
  control(bAuto);
}

void CameraAutoControl::LateUpdate() {
  HOTFIX(LateUpdate);
  // True if the last frame placed the camera too. Clearing it here covers the early returns, so
  // the message below is logged once for each unbroken run of frames.
  const bool before = std::exchange(placing_, false);
  if (!bAutoControlCamera || !mainCamera) return;
  // While time is left, the camera isn't touched. The frame that uses up the rest still returns,
  // and placing begins with the next one.
  if (OutsideControlTime > 0) {
    OutsideControlTime -= gameClock.delta;
    return;
  }
  placing_ = true;
  // Closes part of the gap: a damping of 5 and a frame of 0.02 seconds make it a tenth, so 2.0
  // becomes 1.95 on the way to 1.5. The clamp keeps a long frame from overshooting.
  if (targetDistance != 0)
    currentDistance += (targetDistance - currentDistance) * std::clamp(distanceDamping * gameClock.delta, 0.f, 1.f);

  const Transform& pivot = *get_transform();
  float height = targetDefaultPosY;
  // The camera rises as it comes closer. With an initial distance of 2 and a smallest of 1, a
  // distance of 1.5 adds half of targetOffsetY. A range of 0 would divide by zero.
  if (const float range = targetInitDistance - UsedMinDistance; currentDistance < targetInitDistance && range != 0)
    height += (targetInitDistance - currentDistance) * targetOffsetY / range;
  // The result becomes the camera's local position, so the camera and the pivot need parents with
  // the same placement.
  const Vector3 middle = pivot.get_localPosition();
  const glm::vec3 forward = glm::quat(pivot.get_localRotation()) * glm::vec3(0, 0, 1);
  Vector3 place = glm::vec3(middle.x, height, middle.z) - forward * currentDistance;
  place.y = std::max(place.y, cameraPosBottomLimit);
  mainCamera->set_localPosition(place);
  if (!before) ClientLog::Instance->LogEx("!!!!!!!!!!!!CameraAutoControl   LateUpdate");
  mainCamera->LookAt(pivot.get_position());
}

void CameraAutoControl::InitLuaFunc() {
  HOTFIX(InitLuaFunc);
  Super::InitLuaFunc();
  bind(luaOnSceneLoadDone, "OnSceneLoadDone");
  bind(luaEnableAutoControl, "EnableAutoControl");
  bind(luaSetOutsideControlTime, "SetOutsideControlTime");
  bind(luaStopCameraMove, "StopCameraMove");
}
void CameraAutoControl::Dispose() {
  HOTFIX(Dispose);
  Super::Dispose();
  luaOnSceneLoadDone = luaEnableAutoControl = luaSetOutsideControlTime = luaStopCameraMove = {};
}

void CameraAutoTrail::Init(Transform* CamTarget) {
  HOTFIX(Init, CamTarget);
  if (auto* camera = Camera::get_main()) mainCamera = camera->get_transform();
  if (!mainCamera) return;
  const Transform& target = present(CamTarget);
  Transform& pivot = *get_transform();
  // Saved before anything moves. A second Init while the camera is elsewhere would make that place
  // the one to return to.
  SaveCameraPos = mainCamera->get_localPosition();
  SaveCameraRot = mainCamera->get_localRotation();
  pivot.set_localPosition(target.get_localPosition());
  pivot.set_localRotation(SaveCameraRot);
  const glm::vec3 way = glm::vec3(SaveCameraPos) - glm::vec3(pivot.get_localPosition());
  // All three start equal, so no zoom is under way: a `way` of (0, 3, 4) gives 5.
  targetInitDistance = targetDistance = currentDistance = glm::length(way);
  targetDefaultPosY = way.y;
  cameraPosBottomLimit = pivot.get_localPosition().y - 0.5f;
  minRotatingAngleY = -RotateLeftRight;
  maxRotatingAngleY = RotateLeftRight;
  // Opposite to the target's own heading: 200 becomes 380 and then 20.
  targetInitAngle = target.get_eulerAngles().y + 180;
  if (targetInitAngle > 360) targetInitAngle -= 360;
}

// With a PathMoveTime of 3 and `fTimeMulti` of 0.5, the flight time is 1.5 seconds. A callback
// kept from an earlier call is replaced without being called.
void CameraAutoTrail::Play(float fTimeMulti, MoveCameraCallback callback) {
  HOTFIX(Play, fTimeMulti, callback);
  EnableAutoControl(true);
  MoveEndCallback = std::move(callback);
  m_PathMoveTime = PathMoveTime * fTimeMulti;
}
// The callback stays set, so a further OnMoveEnd calls it again.
void CameraAutoTrail::OnMoveEnd() {
  HOTFIX(OnMoveEnd);
  if (const auto callback = MoveEndCallback) callback();  // a copy, as the call may set another callback
}
// A shorter time doesn't cut a longer one: 1 leaves 2 as it is.
void CameraAutoTrail::SetOutsideControlTime(float fTime) {
  HOTFIX(SetOutsideControlTime, fTime);
  OutsideControlTime = std::max(OutsideControlTime, fTime);
}
void CameraAutoTrail::StopCameraMove() {
  HOTFIX(StopCameraMove);
  if (!mainCamera) return;
  for (const Motion kind : {Motion::Move, Motion::Turn, Motion::Scale, Motion::Shake}) stopMotion(mainCamera->owner(), kind);
}

}  // namespace dance
