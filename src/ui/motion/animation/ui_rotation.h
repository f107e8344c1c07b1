// Turns its object for as long as it runs: smoothly, or by a step from time to time.
#pragma once
#include "engine/component.h"
#include "engine/transform.h"

namespace dance {

class UIRotation : public Component {
  CLASS(UIRotation, Component)
 public:
  NESTED_ENUM(UIRotation, UIRotationStyle, None, Smooth, Frame);
  UIRotation() { HOTFIX_NEW(); }

  UIRotationStyle Style = UIRotationStyle::Smooth;
  float Speed = -360;  // degrees in a second, or in a step
  float Interval = 1;  // between steps

  void UpdateRota();
  void Start() override;
  void Update() override;

  /// One frame of it. `time` is what has passed since the last step.
  static void turn(Transform& object, UIRotationStyle style, float speed, float interval, float& time);

 private:
  float mTime = 0;
  Handle<Transform> mCachedTransfrom;  // for the scripts
};

}  // namespace dance
