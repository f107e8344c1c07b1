/*
 * Evaluates curves and interpolates values for scripts. The three fixed curves are made once,
 * during static initialization, and EvaluateCurrentCurve reads them from the static fields at each
 * call. The overloads of LerpWithoutClamp apply the same formula, a + (b - a) * t, to different
 * types.
 */
#include "luahost/facades/scene/lerp_utility.h"

namespace dance {

namespace {
constexpr float halfPi = 1.5707964f;
Shared<AnimationCurve> curve(Vector4 from, Vector4 to) { return make<AnimationCurve>(std::vector{from, to}); }
}  // namespace

Shared<AnimationCurve> LerpUtility::LinearCurve = curve({0, 0, 1, 1}, {1, 1, 1, 1});
// Starts with the slope of a quarter sine wave, half of pi, and arrives flat at 1.
Shared<AnimationCurve> LerpUtility::DecelerationCurve = curve({0, 0, -halfPi, halfPi}, {1, 1, 0, 0});
Shared<AnimationCurve> LerpUtility::HarmonicCurve = curve({0, 0, 0, 0}, {1, 1, 0, 0});

float LerpUtility::EvaluateCurrentCurve(float time, int tweenType, AnimationCurve* customCurve) {
  HOTFIX_STATIC(EvaluateCurrentCurve, time, tweenType, customCurve);
  // The order gives tweenType its meaning, from 0 for LinearCurve to 3 for the script's own curve.
  // New curves can't go in between without changing what existing numbers select.
  AnimationCurve* const curves[] = {LinearCurve, DecelerationCurve, HarmonicCurve, customCurve};
  // The range is checked before indexing, so -1 or 4 selects nothing, just like 3 without a custom
  // curve.
  AnimationCurve* const chosen = tweenType >= 0 && tweenType < int(std::size(curves)) ? curves[tweenType] : nullptr;
  return chosen ? chosen->Evaluate(time) : 0;
}

float LerpUtility::LerpWithoutClamp(float a, float b, float t) {
  HOTFIX_STATIC(LerpWithoutClamp, a, b, t);
  return (b - a) * t + a;
}
int LerpUtility::LerpWithoutClamp(int a, int b, float t) {
  HOTFIX_STATIC(LerpWithoutClamp, a, b, t);
  // The difference is taken in 64 bits, as from -2000000000 to 2000000000 it is 4000000000, too
  // much for an int. The rest is float arithmetic, so large values lose digits: 16777217 with t =
  // 0 gives 16777216.
  return saturate<int>(float(std::int64_t(b) - a) * t + float(a));
}
Color LerpUtility::LerpWithoutClamp(Color a, Color b, float t) {
  HOTFIX_STATIC(LerpWithoutClamp, a, b, t);
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}
Vector2 LerpUtility::LerpWithoutClamp(Vector2 a, Vector2 b, float t) {
  HOTFIX_STATIC(LerpWithoutClamp, a, b, t);
  return {a.x + (b.x - a.x) * t, a.y + (b.y - a.y) * t};
}
Vector3 LerpUtility::LerpWithoutClamp(Vector3 a, Vector3 b, float t) {
  HOTFIX_STATIC(LerpWithoutClamp, a, b, t);
  return glm::vec3(a) + (glm::vec3(b) - glm::vec3(a)) * t;
}
Vector4 LerpUtility::LerpWithoutClamp(Vector4 a, Vector4 b, float t) {
  HOTFIX_STATIC(LerpWithoutClamp, a, b, t);
  return glm::vec4(a) + (glm::vec4(b) - glm::vec4(a)) * t;
}

// The overloads share one name, so each entry lists its argument types to pick the function.
FACADE(LerpUtility) {
  return {FIELD(LinearCurve), FIELD(DecelerationCurve), FIELD(HarmonicCurve), METHOD(EvaluateCurrentCurve),
          OVERLOAD(LerpWithoutClamp, float, float, float), OVERLOAD(LerpWithoutClamp, int, int, float),
          OVERLOAD(LerpWithoutClamp, Color, Color, float), OVERLOAD(LerpWithoutClamp, Vector2, Vector2, float),
          OVERLOAD(LerpWithoutClamp, Vector3, Vector3, float), OVERLOAD(LerpWithoutClamp, Vector4, Vector4, float)};
}

}  // namespace dance
