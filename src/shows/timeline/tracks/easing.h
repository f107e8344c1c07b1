// How a clip comes in and goes out, by name. The first two modes follow the clip's own curve instead.
#pragma once
#include "engine/animation/animation_curve.h"

namespace dance {

ENUM(BlendCurveMode, Auto, Manual, Linear, InQuad, OutQuad, InCubic, OutCubic, InQuart, OutQuart, InQuint, OutQuint, InSin,
     OutSin, InExpo, OutExpo, InCirc, OutCirc, InBounce, OutBounce, InBack, OutBack, InElastic, OutElastic);

/// There is a class for each mode, called like it: InQuadEasing.
class IEasing : public Object {
  PLAIN_CLASS(IEasing, Object)
 public:
  virtual float Calculate(float t) = 0;
};

struct Easing {
  CLASS(Easing, void)
 public:
  /// 1 for a mode without one.
  static float GetValue(BlendCurveMode mode, float start, float target, float time);
  /// 50 points of it; none for a mode without one.
  static Shared<AnimationCurve> CreateCurve(BlendCurveMode mode, float start, float target);
};

struct EeasingExtensions {
  CLASS(EeasingExtensions, void)
 public:
  static float Calculate(IEasing* easing, float start, float target, float time);
};

}  // namespace dance
