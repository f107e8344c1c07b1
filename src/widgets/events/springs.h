// Movements that come to rest. They go in steps of a thousandth of a second each, however long a frame takes.
#pragma once
#include "engine/scene_object.h"
#include "widgets/panel.h"

namespace dance {

namespace spring {
/// Returns where something is after `seconds` on its way from one place to another. A higher strength makes it faster.
Vector3 lerp(Vector3 from, Vector3 to, float strength, float seconds);
/// Returns how far the momentum carries something in `seconds`, and weakens the momentum.
Vector3 dampen(Vector3& momentum, float strength, float seconds);
}  // namespace spring

/// Moves an object to a place, where it comes to rest.
class ObjectSpring : public Component {
  PLAIN_CLASS(ObjectSpring, Component)
 public:
  Vector3 target;
  float strength = 10;
  Event<void()> moved, finished;  // called in each frame, and at the end

  /// Starts the object's spring, and adds it first if there is none. A spring that was there keeps its listeners.
  static ObjectSpring* Begin(SceneObject* object, Vector3 target, float strength);
  void Update() override;

 protected:
  /// Moves the object by this frame's step.
  virtual void go(Vector3 from, Vector3 to);
  /// Called when the target is reached. Returns whether another movement has begun, so that this wasn't the end.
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
  float near_ = 0;      // the distance that counts as arrived; 0 before the first step
  bool moves_ = false;  // the spring has made a step since it was created
};

/// For components that have to follow the spring of the panel on the same object.
class ScrollsBySpring {
 public:
  virtual void onSpringStep() = 0;
  /// `springs` is false if a new spring arrived with its very first step. Returns whether another movement has begun.
  virtual bool onSpringEnd(bool springs) = 0;

 protected:
  ~ScrollsBySpring() = default;
};

/// Scrolls a panel: its object moves with the contents, while its window stays in place.
class PanelSpring : public ObjectSpring {
  PLAIN_CLASS(PanelSpring, ObjectSpring)
 public:
  static PanelSpring* Begin(SceneObject* panel, Vector3 target, float strength);
  /// The same, with `finished` as the only listener for its end.
  static PanelSpring* Begin(SceneObject* panel, Vector3 target, float strength, Callback<void()> finished);

 protected:
  void go(Vector3 from, Vector3 to) override;
  bool arrive(bool atOnce) override;

 private:
  ScrollsBySpring* scrolls() const;
};

}  // namespace dance
