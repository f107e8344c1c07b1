/*
 * Puts the steps of the transform tweens into effect and measures how far an object is from either
 * end. Steps arrive through OnUpdate and apply(): position and scale use the inherited blend and
 * show(), while rotation and the tween between objects have their own apply(). settle() runs
 * before start() reads the current value, so that value already follows the new settings.
 */
#include "ui/motion/tweens/transform_tweens.h"

#include "ui/motion/tweens/tween_members.h"
#include "engine/engine.h"

namespace dance {

// ---- position

Transform* TweenPosition::get_cachedTransform() {
  HOTFIX(get_cachedTransform);
  return get_transform();
}
Vector3 TweenPosition::get_position() {
  HOTFIX(get_position);
  return place();
}
void TweenPosition::set_position(Vector3 value) {
  HOTFIX(set_position, value);
  worldSpace ? at().set_position(value) : at().set_localPosition(value);
}
void TweenPosition::InitRecordParam() {
  HOTFIX(InitRecordParam);
  record();
}

// If the form of Begin doesn't give worldSpace, the component keeps the setting it has.
void TweenPosition::settle(How& how) { worldSpace = how.worldSpace.value_or(worldSpace); }
float TweenPosition::distance(Vector3 target) {
  // place() is in the same space as the target, so this must come before the target is converted
  // to the world.
  if (IgnoreZ) target.z = place().z;
  const auto* parent = get_transform()->get_parent();
  // A local target is converted first: (10, 0, 0) below an unturned, unscaled parent at (100, 0,
  // 0) is compared as (110, 0, 0).
  return apart(worldSpace || !parent ? target : parent->TransformPoint(target), get_transform()->get_position());
}

MEMBERS(TweenPosition) {
  return {FIELD(worldSpace),  FIELD(IgnoreZ),          READONLY(cachedTransform),
          PROPERTY(position), METHOD(InitRecordParam), HOST_CONSTRUCTOR};
}

// ---- rotation

Transform* TweenRotation::get_cachedTransform() {
  HOTFIX(get_cachedTransform);
  return get_transform();
}
Quaternion TweenRotation::get_rotation() {
  HOTFIX(get_rotation);
  return get_transform()->get_localRotation();
}
void TweenRotation::set_rotation(Quaternion value) {
  HOTFIX(set_rotation, value);
  get_transform()->set_localRotation(value);
}

void RotationStart::complete() {
  if (fromTurn) from = fromTurn->toEuler();
  if (toTurn) to = toTurn->toEuler();
  // This tests whether isQuaternion was given, not its value: passing false keeps the curve too,
  // unless isCustomCurve is false.
  keepCurve = isQuaternion && isCustomCurve.value_or(true);
  // Without quaternions the angles stay as given, so that 0 to 720 still makes two turns.
  if (toTurn || !isQuaternion.value_or(true)) return;
  // The forms that get here set both `from` and `to`, so `from` can be dereferenced.
  for (Vector3* angles : {&*from, &to}) *angles = Quaternion::fromEuler(*angles).toEuler();
}
void TweenRotation::settle(How& how) { mIsQuaternion = how.isQuaternion.value_or(mIsQuaternion); }
void TweenRotation::apply(float part, bool) {
  // A curve that overshoots to 1.2 stops at the end angles here, whereas TweenPosition moves past
  // its end.
  part = std::clamp(part, 0.f, 1.f);
  set_rotation(mIsQuaternion ? slerp(Quaternion::fromEuler(from), Quaternion::fromEuler(to), part)
                             : Quaternion::fromEuler(blend(from, to, part)));
}
float TweenRotation::distance(Vector3 target) {
  // -90 and 270 are the same.
  const Vector3 now = current();
  // The remainder lies between -180 and 180: from 350 to 10 the difference is -340, which becomes
  // 20.
  const auto angle = [](float a, float b) { return std::remainder(b - a, 360.f); };
  return apart({}, Vector3(angle(now.x, target.x), angle(now.y, target.y), angle(now.z, target.z)));
}

MEMBERS(TweenRotation) { return {FIELD(mIsQuaternion), READONLY(cachedTransform), PROPERTY(rotation), HOST_CONSTRUCTOR}; }

// ---- scale

TweenScale::TweenScale() {
  from = to = {1, 1, 1};
  HOTFIX_NEW();
}
Transform* TweenScale::get_cachedTransform() {
  HOTFIX(get_cachedTransform);
  return get_transform();
}
Vector3 TweenScale::get_scale() {
  HOTFIX(get_scale);
  return get_transform()->get_localScale();
}
void TweenScale::set_scale(Vector3 value) {
  HOTFIX(set_scale, value);
  get_transform()->set_localScale(value);
}
void TweenScale::show(Vector3 value) {
  set_scale(value);
  if (!updateTable) return;
  if (!table_) table_ = owner().componentAbove<TableLayout>();
  // If there is no table above, updateTable goes off, so that the search isn't repeated with each
  // step.
  table_ ? table_->Reposition() : void(updateTable = false);
}

MEMBERS(TweenScale) { return {FIELD(updateTable), READONLY(cachedTransform), PROPERTY(scale), HOST_CONSTRUCTOR}; }

// ---- from one object to another

TweenTransform::Pose::Pose(const Transform& at)
    : position(at.get_position()), rotation(at.get_rotation()), scale(at.get_localScale()) {}

// Begin reuses the component, so the pose of an earlier run has to go. The first step, after any
// delay, records a new one.
void TweenTransform::settle(How&) { began_.reset(); }
void TweenTransform::apply(float part, bool finished) {
  if (!to) return;
  auto& at = *get_transform();
  if (!began_) began_ = Pose(at);
  // The poses of `from` and `to` are read again at each step, so the tween follows them if they
  // move.
  const Pose a = from ? Pose(*from->get_transform()) : *began_, b(*to->get_transform());
  at.set_position(blend(a.position, b.position, part));
  at.set_rotation(slerp(a.rotation, b.rotation, part));
  at.set_localScale(blend(a.scale, b.scale, part));
  // This fails if `to` is below the object itself. The tween ends all the same.
  if (finished && parentWhenFinished) guardCallback(*this, [this] { owner().setParent(to); });
}
float TweenTransform::distance(const Handle<SceneObject>& target) {
  const Vector3 here = get_transform()->get_position();
  // Without a target this measures from the recorded pose, or gives 0 if no step has been taken
  // yet.
  return apart(here, target ? target->get_transform()->get_position() : began_ ? began_->position : here);
}

MEMBERS(TweenTransform) { return {FIELD(parentWhenFinished), HOST_CONSTRUCTOR}; }

}  // namespace dance
