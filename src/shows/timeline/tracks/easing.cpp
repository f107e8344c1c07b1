/*
 * Computes eased values between a start and a target, as single values or as a sampled curve. One
 * table pairs script class names with easing functions, and a template turns each row into a class
 * of its own, registered under that name. One shared object per row is kept in a list. Easing
 * picks the object by mode and passes it to EeasingExtensions, which scales the result to the
 * range.
 */
#include "shows/timeline/tracks/easing.h"

#include "engine/animation/path_ease.h"

namespace dance {

namespace {

struct Form {
  const char* name;
  PathEase curve;
};
// A row's index is its mode's distance from Linear, so InQuad, the next mode, is row 1. A mode
// that is added to or moved in BlendCurveMode needs the same change here, or the modes after it
// get the wrong easing.
constexpr Form forms[] = {
    // in the order of the modes, from Linear on
    {"LinearEasing", PathEase::linear},
    {"InQuadEasing", PathEase::easeInQuad},
    {"OutQuadEasing", PathEase::easeOutQuad},
    {"InCubicEasing", PathEase::easeInCubic},
    {"OutCubicEasing", PathEase::easeOutCubic},
    {"InQuartEasing", PathEase::easeInQuart},
    {"OutQuartEasing", PathEase::easeOutQuart},
    {"InQuintEasing", PathEase::easeInQuint},
    {"OutQuintEasing", PathEase::easeOutQuint},
    {"InSinEasing", PathEase::easeInSine},
    {"OutSinEasing", PathEase::easeOutSine},
    {"InExpoEasing", PathEase::easeInExpo},
    {"OutExpoEasing", PathEase::easeOutExpo},
    {"InCircEasing", PathEase::easeInCirc},
    {"OutCircEasing", PathEase::easeOutCirc},
    {"InBounceEasing", PathEase::easeInBounce},
    {"OutBounceEasing", PathEase::easeOutBounce},
    {"InBackEasing", PathEase::easeInBack},
    {"OutBackEasing", PathEase::easeOutBack},
    {"InElasticEasing", PathEase::easeInElastic},
    {"OutElasticEasing", PathEase::easeOutElastic},
};

// The row number is a template argument so that each row becomes a separate type, which scripts
// can know by its own name.
template <std::size_t form>
class EasingOf : public IEasing {
  CLASS(EasingOf, IEasing)
 public:
  EasingOf() { HOTFIX_NEW(); }
  float Calculate(float t) override {
    HOTFIX(Calculate, t);
    return ease(forms[form].curve, t);
  }
  static float GetBounce(float t) {
    HOTFIX_STATIC(GetBounce, t);
    return ease(PathEase::easeOutBounce, t);
  }
};
template <std::size_t form>
MemberList EasingOf<form>::members() {
  // Decided at compile time: only the class of this one row offers GetBounce to scripts.
  if constexpr (std::string_view(forms[form].name) == "InBounceEasing")
    return {METHOD(Calculate), METHOD(GetBounce), CONSTRUCTOR()};
  else
    return {METHOD(Calculate), CONSTRUCTOR()};
}

template <std::size_t... form>
std::vector<Shared<IEasing>> enter(std::index_sequence<form...>) {
  (thunks::Registration(creatable<EasingOf<form>>(), forms[form].name, false), ...);
  // The objects hold no state of their own, so one of each can serve all callers. Their order is
  // that of the rows, which the lookup by mode relies on.
  return {make<EasingOf<form>>()...};
}
const std::vector<Shared<IEasing>> easings = enter(std::make_index_sequence<std::size(forms)>());

IEasing* of(BlendCurveMode mode) {
  // Auto and Manual come before Linear, so the unsigned subtraction wraps to a huge number and the
  // one check below turns them away along with modes past the end.
  const auto form = std::size_t(mode) - std::size_t(BlendCurveMode::Linear);
  return form < easings.size() ? easings[form].get() : nullptr;
}

}  // namespace

MEMBERS(IEasing) { return {METHOD(Calculate)}; }
MEMBERS(Easing) { return {METHOD(GetValue), METHOD(CreateCurve), HOST_CONSTRUCTOR}; }
MEMBERS(EeasingExtensions) { return {METHOD(Calculate), HOST_CONSTRUCTOR}; }

float EeasingExtensions::Calculate(IEasing* easing, float start, float target, float time) {
  HOTFIX_STATIC(Calculate, easing, start, target, time);
  // InQuad at time 0.5 eases to 0.25, so from 10 to 20 the result is 12.5. Back and elastic
  // easings can pass beyond the start or the target, as nothing is clamped here.
  return start + (target - start) * present(easing).Calculate(time);
}
float Easing::GetValue(BlendCurveMode mode, float start, float target, float time) {
  HOTFIX_STATIC(GetValue, mode, start, target, time);
  IEasing* const easing = of(mode);
  return easing ? EeasingExtensions::Calculate(easing, start, target, time) : 1;
}
Shared<AnimationCurve> Easing::CreateCurve(BlendCurveMode mode, float start, float target) {
  HOTFIX_STATIC(CreateCurve, mode, start, target);
  // Without this check GetValue would return 1 for each point and the result would be a flat
  // curve.
  if (!of(mode)) return nullptr;
  auto curve = make<AnimationCurve>();
  for (int i = 0; i < 50; ++i) {
    // The step is 1/49, so that the 50 points run from time 0 to time 1 with both ends included.
    const float time = float(i) * 0.020408163f;
    curve->keys.emplace_back(time, GetValue(mode, start, target, time), 0.f, 0.f);
  }
  return curve;
}

}  // namespace dance
