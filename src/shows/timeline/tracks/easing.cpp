#include "shows/timeline/tracks/easing.h"

#include <cmath>

namespace dance {

namespace {

constexpr float pi = 3.1415927f, half = 1.5707964f, elastic = 20.420353f;

float bounce(float t) {
  if (t < 0.36363637f) return 121 * t * t * 0.0625f;
  if (t < 0.72727275f) return 9.075f * t * t - 9.9f * t + 3.4f;
  if (t < 0.9f) return 12.066482f * t * t - 19.635458f * t + 8.898061f;
  return 10.8f * t * t - 20.52f * t + 10.72f;
}
float back(float t) { return t * t * t - t * std::sin(t * pi); }
float power(float t, int n) { return n ? t * power(t, n - 1) : 1; }

struct Form {
  const char* name;
  float (*at)(float);
};
constexpr Form forms[] = {
    // in the order of the modes, from Linear on
    {"LinearEasing", [](float t) { return t; }},
    {"InQuadEasing", [](float t) { return t * t; }},
    {"OutQuadEasing", [](float t) { return (2 - t) * t; }},
    {"InCubicEasing", [](float t) { return power(t, 3); }},
    {"OutCubicEasing", [](float t) { return power(t - 1, 3) + 1; }},
    {"InQuartEasing", [](float t) { return power(t, 4); }},
    {"OutQuartEasing", [](float t) { return 1 - power(t - 1, 4); }},
    {"InQuintEasing", [](float t) { return power(t, 5); }},
    {"OutQuintEasing", [](float t) { return power(t - 1, 5) + 1; }},
    {"InSinEasing", [](float t) { return std::sin(t * half - half) + 1; }},
    {"OutSinEasing", [](float t) { return std::sin(t * half); }},
    {"InExpoEasing", [](float t) { return t == 0 ? 0 : std::exp2(10 * (t - 1)); }},
    {"OutExpoEasing", [](float t) { return t == 1 ? 1 : 1 - std::exp2(-10 * t); }},
    {"InCircEasing", [](float t) { return 1 - std::sqrt(1 - t * t); }},
    {"OutCircEasing", [](float t) { return std::sqrt((2 - t) * t); }},
    {"InBounceEasing", [](float t) { return 1 - bounce(1 - t); }},
    {"OutBounceEasing", bounce},
    {"InBackEasing", back},
    {"OutBackEasing", [](float t) { return 1 - back(1 - t); }},
    {"InElasticEasing", [](float t) { return std::sin(elastic * t) * std::exp2(10 * (t - 1)); }},
    {"OutElasticEasing", [](float t) { return std::sin(-elastic * (t + 1)) * std::exp2(-10 * t) + 1; }},
};

template <std::size_t form>
class EasingOf : public IEasing {
  CLASS(EasingOf, IEasing)
 public:
  EasingOf() { HOTFIX_NEW(); }
  float Calculate(float t) override {
    HOTFIX(Calculate, t);
    return forms[form].at(t);
  }
  static float GetBounce(float t) {
    HOTFIX_STATIC(GetBounce, t);
    return bounce(t);
  }
};
template <std::size_t form>
MemberList EasingOf<form>::members() {
  if constexpr (std::string_view(forms[form].name) == "InBounceEasing")
    return {METHOD(Calculate), METHOD(GetBounce), CONSTRUCTOR()};
  else
    return {METHOD(Calculate), CONSTRUCTOR()};
}

template <std::size_t... form>
std::vector<Shared<IEasing>> enter(std::index_sequence<form...>) {
  (thunks::Registration(classOf<EasingOf<form>>(), forms[form].name, false), ...);
  return {make<EasingOf<form>>()...};
}
const std::vector<Shared<IEasing>> easings = enter(std::make_index_sequence<std::size(forms)>());

IEasing* of(BlendCurveMode mode) {
  const auto form = std::size_t(mode) - std::size_t(BlendCurveMode::Linear);
  return form < easings.size() ? easings[form].get() : nullptr;
}

}  // namespace

MEMBERS(IEasing) { return {METHOD(Calculate)}; }
MEMBERS(Easing) { return {METHOD(GetValue), METHOD(CreateCurve), HOST_CONSTRUCTOR}; }
MEMBERS(EeasingExtensions) { return {METHOD(Calculate), HOST_CONSTRUCTOR}; }

float EeasingExtensions::Calculate(IEasing* easing, float start, float target, float time) {
  HOTFIX_STATIC(Calculate, easing, start, target, time);
  return start + (target - start) * present(easing).Calculate(time);
}
float Easing::GetValue(BlendCurveMode mode, float start, float target, float time) {
  HOTFIX_STATIC(GetValue, mode, start, target, time);
  IEasing* const easing = of(mode);
  return easing ? EeasingExtensions::Calculate(easing, start, target, time) : 1;
}
Shared<AnimationCurve> Easing::CreateCurve(BlendCurveMode mode, float start, float target) {
  HOTFIX_STATIC(CreateCurve, mode, start, target);
  if (!of(mode)) return nullptr;
  auto curve = make<AnimationCurve>();
  for (int i = 0; i < 50; ++i) {
    const float time = float(i) * 0.020408163f;
    curve->keys.emplace_back(time, GetValue(mode, start, target, time), 0.f, 0.f);
  }
  return curve;
}

}  // namespace dance
