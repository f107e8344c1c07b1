// Interpolation for scripts: between any two values, and along three fixed curves.
#pragma once
#include "engine/animation/animation_curve.h"

namespace dance {

struct LerpUtility {
  CLASS(LerpUtility, void)
 public:
  static Shared<AnimationCurve> LinearCurve, DecelerationCurve, HarmonicCurve;
  /// Along one of those by its number, or along the given curve for 3; 0 when there is none.
  static float EvaluateCurrentCurve(float time, int tweenType, AnimationCurve* customCurve);
  /// On the line through both, also beyond them.
  static float LerpWithoutClamp(float a, float b, float t);
  static int LerpWithoutClamp(int a, int b, float t);
  static Color LerpWithoutClamp(Color a, Color b, float t);
  static Vector2 LerpWithoutClamp(Vector2 a, Vector2 b, float t);
  static Vector3 LerpWithoutClamp(Vector3 a, Vector3 b, float t);
  static Vector4 LerpWithoutClamp(Vector4 a, Vector4 b, float t);
};

}  // namespace dance
