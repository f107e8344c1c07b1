// Interpolation for scripts: between any two values, and along three fixed curves.
#pragma once
#include "engine/animation/animation_curve.h"

namespace dance {

struct LerpUtility {
  CLASS(LerpUtility, void)
 public:
  static Shared<AnimationCurve> LinearCurve, DecelerationCurve, HarmonicCurve;
  /// The value on one of these curves, numbered from 0, or on `customCurve` for 3. It is 0 when there is no such curve.
  static float EvaluateCurrentCurve(float time, int tweenType, AnimationCurve* customCurve);
  /// Interpolates between `a` and `b`. `t` isn't limited to 0 to 1, so the result may lie beyond them.
  static float LerpWithoutClamp(float a, float b, float t);
  static int LerpWithoutClamp(int a, int b, float t);
  static Color LerpWithoutClamp(Color a, Color b, float t);
  static Vector2 LerpWithoutClamp(Vector2 a, Vector2 b, float t);
  static Vector3 LerpWithoutClamp(Vector3 a, Vector3 b, float t);
  static Vector4 LerpWithoutClamp(Vector4 a, Vector4 b, float t);
};

}  // namespace dance
