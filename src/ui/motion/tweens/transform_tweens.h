// Tweens of an object's position, rotation and scale.
#pragma once
#include "ui/motion/tweens/tween_of.h"
#include "widgets/table_layout.h"

namespace dance {

struct PositionStart : TweenStartOf<Vector3> {
  std::optional<bool> worldSpace;
  using S = PositionStart;
  using Forms = TweenForms<Given<&S::duration, &S::to>,                           // 1
                           Given<&S::duration, &S::from, &S::to>,                 // 2
                           Given<&S::duration, &S::delay, &S::to>,                // 3
                           Given<&S::duration, &S::delay, &S::to, &S::finished>,  // 4
                           Given<&S::duration, &S::delay, &S::from, &S::to>,      // 5
                           Given<&S::group, &S::duration, &S::delay, &S::from, &S::to>,
                           // bReset can't be left out: a call with only one bool is form 3, and the bool is its bReset.
                           Exactly<&S::duration, &S::delay, &S::to, &S::worldSpace, &S::reset>,
                           Given<&S::duration, &S::to, &S::finished>,
                           Given<&S::duration, &S::to, &S::intervalMin, &S::intervalMax>,
                           Given<&S::duration, &S::to, &S::keepCurve, &S::finished>>;
};
class TweenPosition : public TweenOf<TweenPosition, PositionStart> {
  CLASS(TweenPosition, TweenOf)
 public:
  TweenPosition() { HOTFIX_NEW(); }
  bool worldSpace = false;
  bool IgnoreZ = true;  // only x and y are set

  Transform* get_cachedTransform();
  Vector3 get_position();
  void set_position(Vector3 value);
  /// Makes ResetParam restore the current values from now on.
  void InitRecordParam();

  void settle(How& how);
  Vector3 current() { return get_position(); }
  void show(Vector3 value) { set_position(IgnoreZ ? Vector3(value.x, value.y, place().z) : value); }
  /// Measured in the world, whatever space `from` and `to` are in.
  float distance(Vector3 target);

 private:
  Transform& at() { return *(at_ ? at_ : at_ = get_transform()); }
  Vector3 place() { return worldSpace ? at().get_position() : at().get_localPosition(); }
  Transform* at_ = nullptr;  // exists as long as the tween
};

struct RotationStart : TweenStartOf<Vector3> {
  std::optional<Quaternion> fromTurn, toTurn;
  std::optional<bool> isQuaternion;
  std::optional<bool> isCustomCurve;  // only counts together with isQuaternion; true by default then
  void complete();
  using S = RotationStart;
  using Forms =
      TweenForms<Given<&S::duration, &S::toTurn>,                                      // 1
                 Given<&S::duration, &S::delay, &S::toTurn>,                           // 2
                 Given<&S::duration, &S::delay, &S::fromTurn, &S::toTurn>,             // 3
                 Given<&S::group, &S::duration, &S::delay, &S::fromTurn, &S::toTurn>,  // 4
                 Given<&S::duration, &S::delay, &S::from, &S::to>,                     // 5
                 Given<&S::duration, &S::toTurn, &S::intervalMin, &S::intervalMax>,    // 6
                 Exactly<&S::duration, &S::from, &S::to, &S::isQuaternion, &S::reset, &S::isCustomCurve>,
                 Given<&S::duration, &S::from, &S::to, &S::isQuaternion>>;
};
/// `from` and `to` are Euler angles.
class TweenRotation : public TweenOf<TweenRotation, RotationStart> {
  CLASS(TweenRotation, TweenOf)
 public:
  TweenRotation() { HOTFIX_NEW(); }
  /// Turns the short way round. Otherwise each angle changes by itself, which can make several turns.
  bool mIsQuaternion = true;

  Transform* get_cachedTransform();
  Quaternion get_rotation();
  void set_rotation(Quaternion value);

  void settle(How& how);
  Vector3 current() { return get_rotation().toEuler(); }
  void apply(float part, bool finished);
  float distance(Vector3 target);
};

struct ScaleStart : TweenStartOf<Vector3> {
  using S = ScaleStart;
  using Forms = TweenForms<Given<&S::duration, &S::to, &S::finished, &S::param>,            // 1
                           Given<&S::duration, &S::to>,                                     // 2
                           Given<&S::duration, &S::from, &S::to>,                           // 3
                           Given<&S::duration, &S::delay, &S::from, &S::to>,                // 4
                           Given<&S::group, &S::duration, &S::delay, &S::from, &S::to>,     // 5
                           Given<&S::duration, &S::delay, &S::from, &S::to, &S::finished>,  // 6
                           Given<&S::duration, &S::delay, &S::to>,                          // 7
                           Given<&S::duration, &S::delay, &S::to, &S::finished>,            // 8
                           Given<&S::duration, &S::to, &S::intervalMin, &S::intervalMax>>;
};
class TweenScale : public TweenOf<TweenScale, ScaleStart> {
  CLASS(TweenScale, TweenOf)
 public:
  TweenScale();
  bool updateTable = false;  // lays out the TableLayout above the object again with each step

  Transform* get_cachedTransform();
  Vector3 get_scale();
  void set_scale(Vector3 value);

  Vector3 current() { return get_scale(); }
  void show(Vector3 value);

 private:
  Handle<TableLayout> table_;
};

struct TransformStart : TweenStartOf<Handle<SceneObject>> {
  using S = TransformStart;
  using Forms = TweenForms<Exactly<&S::duration, &S::to>,          // 1
                           Given<&S::duration, &S::from, &S::to>,  // 2
                           Given<&S::duration, &S::from, &S::to, &S::intervalMin, &S::intervalMax>>;
};
/// Takes the object to the position, rotation and scale of another, from those of a third object or from its own.
class TweenTransform : public TweenOf<TweenTransform, TransformStart> {
  CLASS(TweenTransform, TweenOf)
 public:
  TweenTransform() { HOTFIX_NEW(); }
  bool parentWhenFinished = false;  // the object becomes a child of `to`

  void settle(How& how);
  Handle<SceneObject> current() { return nullptr; }
  void apply(float part, bool finished);
  float distance(const Handle<SceneObject>& target);

 private:
  struct Pose {
    Vector3 position;
    Quaternion rotation;
    Vector3 scale;
    explicit Pose(const Transform& at);
  };
  std::optional<Pose> began_;
};

}  // namespace dance
