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
  float Speed = -360;  // degrees per second, or per step
  float Interval = 1;  // seconds between two steps

  void UpdateRota();
  void Start() override;
  void Update() override;

  /// Turns an object for one frame. `time` is how long ago the last step was.
  static void turn(Transform& object, UIRotationStyle style, float speed, float interval, float& time);

 private:
  float mTime = 0;
  Handle<Transform> mCachedTransfrom;  // used by scripts only
};

}  // namespace dance
