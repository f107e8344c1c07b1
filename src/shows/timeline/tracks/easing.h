// The easings that clips blend in and out with. The modes Auto and Manual follow the clip's own curve instead.
#pragma once
#include "engine/animation/animation_curve.h"

namespace dance {

ENUM(BlendCurveMode, Auto, Manual, Linear, InQuad, OutQuad, InCubic, OutCubic, InQuart, OutQuart, InQuint, OutQuint, InSin,
     OutSin, InExpo, OutExpo, InCirc, OutCirc, InBounce, OutBounce, InBack, OutBack, InElastic, OutElastic);

/// Each mode from Linear on has a class that is named after it, such as InQuadEasing.
class IEasing : public Object {
  PLAIN_CLASS(IEasing, Object)
 public:
  virtual float Calculate(float t) = 0;
};

struct Easing {
  CLASS(Easing, void)
 public:
  /// Returns 1 for a mode without an easing.
  static float GetValue(BlendCurveMode mode, float start, float target, float time);
  /// Returns the easing as a curve of 50 points, or null for a mode without an easing.
  static Shared<AnimationCurve> CreateCurve(BlendCurveMode mode, float start, float target);
};

struct EeasingExtensions {
  CLASS(EeasingExtensions, void)
 public:
  static float Calculate(IEasing* easing, float start, float target, float time);
};

}  // namespace dance
