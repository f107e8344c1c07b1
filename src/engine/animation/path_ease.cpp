/*
 * Computes eased progress for a time fraction t. Most curves come from a table holding one
 * starting curve per family: the ending curve is that one turned about the middle, and the in-out
 * curve joins half of both. spring and punch have formulas of their own, and linear returns t
 * unchanged.
 */
#include "engine/animation/path_ease.h"

#include <cmath>

namespace dance {

namespace {

constexpr float pi = 3.1415927f;

// Four parabolas that meet at the borders. The first reaches 1 at t = 4/11, and the last ends at
// 1.
float bounce(float t) {
  if (t < 0.36363637f) return 121 * t * t * 0.0625f;
  if (t < 0.72727275f) return 9.075f * t * t - 9.9f * t + 3.4f;
  if (t < 0.9f) return 12.066482f * t * t - 19.635458f * t + 8.898061f;
  return 10.8f * t * t - 20.52f * t + 10.72f;
}

/// The easeIn curve of each family, in the order of the enumeration. Its easeOut curve is the mirror image.
constexpr float (*beginnings[])(float) = {
    [](float t) { return t * t; },
    [](float t) { return t * t * t; },
    [](float t) { return t * t * t * t; },
    [](float t) { return t * t * t * t * t; },
    [](float t) { return std::sin((t - 1) * pi / 2) + 1; },
    [](float t) { return t == 0 ? 0 : std::exp2(10 * (t - 1)); },
    [](float t) { return 1 - std::sqrt(1 - t * t); },
    [](float t) { return 1 - bounce(1 - t); },
    [](float t) { return t * t * t - t * std::sin(t * pi); },
    [](float t) { return std::sin(6.5f * pi * t) * std::exp2(10 * (t - 1)); },
};

}  // namespace

float ease(PathEase curve, float t) {
  if (curve == PathEase::spring) return 1 - (1 - t) * (1 - t) * (1 - t) * std::cos(3 * pi * t);
  if (curve == PathEase::punch) return std::sin(6 * pi * t) * std::exp2(-10 * t);
  // easeOutBounce is number 24, so place is 22: family 7, variant 1. linear would get 21, the
  // place of easeInBounce, hence the test by name below.
  const int place = int(curve) - (curve > PathEase::spring ? 2 : 0);  // linear and spring stand between the families
  if (curve == PathEase::linear || place < 0 || place / 3 >= int(std::size(beginnings))) return t;
  const auto begin = beginnings[place / 3];
  const auto end = [&](float t) { return 1 - begin(1 - t); };
  switch (place % 3) {
    case 0: return begin(t);
    case 1: return end(t);
    default: return t < 0.5f ? begin(2 * t) / 2 : (1 + end(2 * t - 1)) / 2;
  }
}

}  // namespace dance
