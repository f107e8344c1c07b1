// Holds its object in place, whatever else moves it. The scene file or a script says what to hold (position, rotation, scale),
// and in which phases of the frame.
//
//   {"class": "TransformLocker", "position": [0, 2, 0], "lockPositionInLateUpdate": true}
#include "engine/scene_object.h"

namespace dance {
namespace {

// The tolerance absorbs rounding, for example in a world position that is worked out through the
// parents.
bool differ(Vector3 a, Vector3 b) { return glm::distance(glm::vec3(a), glm::vec3(b)) > 1e-5f; }
bool differ(Quaternion a, Quaternion b) { return std::abs(glm::dot(glm::quat(a), glm::quat(b))) < 1 - 1e-6f; }

// Each phase hands its own five flags to hold, which picks the properties to keep, and keep writes
// the stored value back if the object has left it. With no flag set, the component does nothing.
class TransformLocker : public Component {
  CLASS(TransformLocker, Component)
 public:
  TransformLocker() { HOTFIX_NEW(); }
  // A flag that is switched on without a value holds the object at these defaults, so its position
  // goes to (1, 1, 1), not to where it stood.
  Vector3 localPosition{1, 1, 1}, position{1, 1, 1}, localScale{1, 1, 1};
  Quaternion localRotation, rotation;
  // The flags are independent, so one property can be held in several phases of the same frame.
  bool lockLocalPositionInUpdate = false, lockLocalPositionInFixedUpdate = false, lockLocalPositionInLateUpdate = false;
  bool lockPositionInUpdate = false, lockPositionInFixedUpdate = false, lockPositionInLateUpdate = false;
  bool lockLocalRotationInUpdate = false, lockLocalRotationInFixedUpdate = false, lockLocalRotationInLateUpdate = false;
  bool lockRotationInUpdate = false, lockRotationInFixedUpdate = false, lockRotationInLateUpdate = false;
  bool lockLocalScaleInUpdate = false, lockLocalScaleInFixedUpdate = false, lockLocalScaleInLateUpdate = false;

  // The setters only store a value. The object moves in the next phase that has the matching flag
  // set, and no flag is switched on here.
  void SetLocalPosition(float x, float y, float z) { HOTFIX(SetLocalPosition, x, y, z); localPosition = {x, y, z}; }
  void SetPosition(float x, float y, float z) { HOTFIX(SetPosition, x, y, z); position = {x, y, z}; }
  void SetScale(float x, float y, float z) { HOTFIX(SetScale, x, y, z); localScale = {x, y, z}; }
  // The four numbers are stored as given, without being brought to length 1, which differ relies
  // on.
  void SetLocalRotation(float x, float y, float z, float w) {
    HOTFIX(SetLocalRotation, x, y, z, w);
    localRotation = {x, y, z, w};
  }
  void SetRotation(float x, float y, float z, float w) { HOTFIX(SetRotation, x, y, z, w); rotation = {x, y, z, w}; }

  void Start() override { HOTFIX(Start); trans = get_transform(); }
  void Update() override {
    HOTFIX(Update);
    // The order must be that of hold's parameters. All five are bool, so two swapped flags would
    // still compile.
    hold(lockLocalPositionInUpdate, lockPositionInUpdate, lockLocalRotationInUpdate, lockRotationInUpdate,
         lockLocalScaleInUpdate);
  }
  void FixedUpdate() override {
    HOTFIX(FixedUpdate);
    hold(lockLocalPositionInFixedUpdate, lockPositionInFixedUpdate, lockLocalRotationInFixedUpdate, lockRotationInFixedUpdate,
         lockLocalScaleInFixedUpdate);
  }
  void LateUpdate() override {
    HOTFIX(LateUpdate);
    hold(lockLocalPositionInLateUpdate, lockPositionInLateUpdate, lockLocalRotationInLateUpdate, lockRotationInLateUpdate,
         lockLocalScaleInLateUpdate);
  }

 private:
  /// Values relative to the parent take precedence over those in the world.
  void hold(bool ownPlace, bool place, bool ownTurn, bool turn, bool size) {
    // The handle is empty until Start has run.
    if (!trans) return;
    // Only one of the two is written, since a world position set afterwards would overwrite the
    // local one. Rotation is chosen the same way, independently of position.
    if (ownPlace) keep<&Transform::get_localPosition, &Transform::set_localPosition>(localPosition);
    else if (place) keep<&Transform::get_position, &Transform::set_position>(position);
    if (ownTurn) keep<&Transform::get_localRotation, &Transform::set_localRotation>(localRotation);
    else if (turn) keep<&Transform::get_rotation, &Transform::set_rotation>(rotation);
    if (size) keep<&Transform::get_localScale, &Transform::set_localScale>(localScale);
  }
  // The getter and setter are template arguments, so one body serves all five properties, and
  // overloading picks the differ that fits the value.
  template <auto Get, auto Set, class V>
  void keep(const V& value) {
    // An object that is already in place isn't written to again in every phase.
    if (differ((*trans.*Get)(), value)) (*trans.*Set)(value);
  }

  Handle<Transform> trans;
};

MEMBERS(TransformLocker) {
  // The scene file uses these names as its keys, so renaming a member breaks the files that set
  // it.
  return {FIELD(localPosition), FIELD(position), FIELD(localRotation), FIELD(rotation), FIELD(localScale),
          FIELD(lockLocalPositionInUpdate), FIELD(lockLocalPositionInFixedUpdate), FIELD(lockLocalPositionInLateUpdate),
          FIELD(lockPositionInUpdate), FIELD(lockPositionInFixedUpdate), FIELD(lockPositionInLateUpdate),
          FIELD(lockLocalRotationInUpdate), FIELD(lockLocalRotationInFixedUpdate), FIELD(lockLocalRotationInLateUpdate),
          FIELD(lockRotationInUpdate), FIELD(lockRotationInFixedUpdate), FIELD(lockRotationInLateUpdate),
          FIELD(lockLocalScaleInUpdate), FIELD(lockLocalScaleInFixedUpdate), FIELD(lockLocalScaleInLateUpdate),
          METHOD(SetLocalPosition), METHOD(SetPosition), METHOD(SetScale), METHOD(SetLocalRotation), METHOD(SetRotation),
          HIDDEN(Start), HIDDEN(Update), HIDDEN(FixedUpdate), HIDDEN(LateUpdate), HIDDEN_FIELD(trans), HOST_CONSTRUCTOR};
}

}  // namespace
}  // namespace dance
