/*
 * Places a camera on a sphere around a target and points it at the target's position.
 * SetFollowTarget stores the target and, as a reference, its angles at that moment; UpdatePosition
 * compares the present angles with the reference and works out where the camera stands. It sets
 * position and direction anew, so while there is a target, a restored pose lasts only until its
 * next call.
 */
#include "stage/home/home_camera.h"

#include "engine/physics/character_controller.h"
#include "foundation/calls/data_loader.h"
#include "luahost/script_class.h"

namespace dance {

void CameraFollow::SetFollowTarget(SceneObject* TargetObject) {
  HOTFIX(SetFollowTarget, TargetObject);
  const auto setting = [](const char* key, float otherwise) {
    return askDataLoader<float>("GetDefaultIniFloat", {"Camera", key, otherwise}).value_or(0);
  };
  TRANSITION_DELTA = setting("TransitionDelta", 0.3f);
  TRANSITION_TIME = setting("TransitionTime", 0.5f);
  if (TargetObject) {
    FollowTarget = TargetObject->get_transform();
    FollowTargetMesh = FollowTarget->Find("Mesh");
    if (const auto* body = TargetObject->component<CharacterController>()) InitLocalY = body->height * 0.5f;
  }
  // This stands outside the branch above, so a null argument also takes the present target's
  // angles as the new reference, and `rotate` counts from there.
  if (FollowTarget) fromVector = FollowTarget->get_localEulerAngles();
}

void CameraFollow::SaveCurPosRot() {
  HOTFIX(SaveCurPosRot);
  SavePos = get_transform()->get_localPosition();
  SaveRot = get_transform()->get_localRotation();
}
void CameraFollow::RestoreLastSavePosRot() {
  HOTFIX(RestoreLastSavePosRot);
  get_transform()->set_localPosition(SavePos);
  get_transform()->set_localRotation(SaveRot);
}

void CameraFollow::UpdatePosition() {
  HOTFIX(UpdatePosition);
  if (!FollowTarget) return;
  const Vector3 turned = FollowTarget->get_localEulerAngles();
  const float back = fromVector.y - turned.y;
  // A target set at 90 degrees and now at 30 gives 60. One set at 0 and now at 30 gives 0 + (-30 +
  // 90), also 60.
  rotate = back >= 0 ? back : fromVector.y + (back + 90);  // scenes are laid out for this quarter turn
  euler = RollAngle + rotate;
  // Angles above 180 become negative: 350 is read as -10, so with a RotAngle of 45 the elevation
  // is 55.
  const float pitch = turned.x > 180 ? turned.x - 360 : turned.x;
  roll = glm::radians(euler);
  // The limits keep the camera above the target's position and away from the vertical.
  rot = glm::radians(std::clamp(RotAngle - pitch, 10.f, 80.f));

  const glm::vec3 center = FollowTarget->get_position();
  // This vector has length 1, so Distance is the true distance. With `euler` at 180 and an
  // elevation of 45 degrees it is about (-0.71, 0.71, 0).
  const glm::vec3 way(std::cos(rot) * std::cos(roll), std::sin(rot), std::cos(rot) * std::sin(roll));
  get_transform()->set_position(center + way * Distance);
  get_transform()->LookAt(center);
}

MEMBERS(CameraFollow) {
  return {FIELD(TargetOffsetY), FIELD(Offset), FIELD(isFollowPet), FIELD(Distance), FIELD(RollAngle), FIELD(RotAngle),
          FIELD(rotate), FIELD(euler), METHOD(SetFollowTarget), METHOD(SaveCurPosRot), METHOD(RestoreLastSavePosRot),
          HIDDEN(GetPosY), HIDDEN(UpdatePosition), HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HIDDEN_FIELD(FollowTarget),
          HIDDEN_FIELD(FollowTargetMesh), HIDDEN_FIELD(CachedTransform), HIDDEN_FIELD(InitLocalY), HIDDEN_FIELD(SavePos),
          HIDDEN_FIELD(SaveRot), HIDDEN_FIELD(LastLocalY), HIDDEN_FIELD(TargetLocalY), HIDDEN_FIELD(TransitionTime),
          HIDDEN_FIELD(TRANSITION_DELTA), HIDDEN_FIELD(TRANSITION_TIME), HIDDEN_FIELD(velocity), HIDDEN_FIELD(roll),
          HIDDEN_FIELD(rot), HIDDEN_FIELD(fromVector), HOST_CONSTRUCTOR};
}
MEMBERS(CameraTouchRotation) {
  return {FIELD(Speed), FIELD(AngleDownLimit), FIELD(AngleUpLimit), FIELD(AngleYMinLimit), FIELD(AngleYMaxLimit),
          METHOD(SetVMoveEnabled), METHOD(SetHMoveEnabled), METHOD(SetHMoveLimit), METHOD(SetRelativeTarget), HIDDEN(On_Swipe),
          HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HIDDEN_FIELD(CachedTransform), HIDDEN_FIELD(PlayerJoystick),
          HIDDEN_FIELD(m_skillJoystick), HIDDEN_FIELD(DeltaPos), HIDDEN_FIELD(EulerAngle), HIDDEN_FIELD(m_VMoveEnabled),
          HIDDEN_FIELD(m_HMoveEnable), HIDDEN_FIELD(m_isHMoveLimit), HIDDEN_FIELD(m_relativeType), HIDDEN_FIELD(isDbug),
          HOST_CONSTRUCTOR};
}

// No C++ class stands behind this one; its fields and handlers are declared here. Both distances
// are negative, so the far limit is the smaller number.
static const ScriptClass zoom{
    .name = "CameraTwoFingerScale",
    .base = extends<LuaBehaviourUpdate>(),
    .fields = {{"ScaleSpeed", 0.03f}, {"FarDistance", -8.f}, {"NearDistance", -2.f},
               hidden("CachedTransform", Handle<Transform>()), hidden("ParentTransform", Handle<Transform>()),
               hidden("PlayerJoystick", Handle<Joystick>()), hidden("m_DistanceZ", 0.f), hidden("m_iCamBlockLayer", 0),
               hidden("m_AutoStabSpeed", 1.f), hidden("SavePos", Vector3()), hidden("SaveRot", Quaternion())},
    .handlers = executed({hidden("On_PinchIn").takes(Arg::Any), hidden("On_PinchOut").takes(Arg::Any)})};

}  // namespace dance
