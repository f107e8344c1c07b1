// Movements that come to rest. Their steps are of a thousandth of a second each, however long a frame takes.
#pragma once
#include "engine/scene_object.h"
#include "widgets/panel.h"

namespace dance {

namespace spring {
/// On the way from one place to another: the higher the strength, the faster.
Vector3 lerp(Vector3 from, Vector3 to, float strength, float seconds);
/// How far a momentum carries in this time; it wears off.
Vector3 dampen(Vector3& momentum, float strength, float seconds);
}  // namespace spring

/// Moves an object to a place and rests there.
class ObjectSpring : public Component {
  PLAIN_CLASS(ObjectSpring, Component)
 public:
  Vector3 target;
  float strength = 10;
  Event<void()> moved, finished;  // in each frame; at the end

  /// On the object's own spring, which is made when there is none. What it calls stays.
  static ObjectSpring* Begin(SceneObject* object, Vector3 target, float strength);
  void Update() override;

 protected:
  /// Goes so far in this frame.
  virtual void go(Vector3 from, Vector3 to);
  /// Answers whether another movement has begun in its place.
  virtual bool arrive(bool /*atOnce*/) { return false; }
  template <class Spring>
  static Spring* begin(SceneObject* on, Vector3 target, float strength) {
    SceneObject& object = present(on);
    auto* spring = object.component<Spring>();
    if (!spring) spring = &object.add<Spring>();
    spring->target = target;
    spring->strength = strength;
    spring->near_ = 0;
    spring->set_enabled(true);
    return spring;
  }

 private:
  float near_ = 0;      // so close is there; 0 before the first step
  bool moves_ = false;  // it has made a step since it was made
};

/// What scrolls by the spring of its panel hears how that goes.
class ScrollsBySpring {
 public:
  virtual void onSpringStep() = 0;
  /// `springs` is false when the way was over in the very first frame. Answers whether another movement has
  /// begun.
  virtual bool onSpringEnd(bool springs) = 0;

 protected:
  ~ScrollsBySpring() = default;
};

/// Scrolls a panel: its object moves, and what it shows stays in its place.
class PanelSpring : public ObjectSpring {
  PLAIN_CLASS(PanelSpring, ObjectSpring)
 public:
  static PanelSpring* Begin(SceneObject* panel, Vector3 target, float strength);
  /// The same, and this alone is called at its end.
  static PanelSpring* Begin(SceneObject* panel, Vector3 target, float strength, Callback<void()> finished);

 protected:
  void go(Vector3 from, Vector3 to) override;
  bool arrive(bool atOnce) override;

 private:
  ScrollsBySpring* scrolls() const;
};

}  // namespace dance
