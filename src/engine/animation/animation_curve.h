// A number that follows a curve over time. In a scene file:
//
//   {"class": "AnimationCurve", "keys": [[0, 0, 0, 1], [1, 1, 1, 0]]}
//
// A key is a time, the value there, and how steeply the curve comes in and goes out.
#pragma once
#include "engine/math.h"

namespace dance {

/// Between two values, with the slopes per unit of t at both.
template <class V>
V hermite(const V& from, const V& to, const V& out, const V& in, float t) {
  const V way = to - from;
  return from + t * (out + t * (3.f * way - 2.f * out - in + t * (out + in - 2.f * way)));
}

class AnimationCurve : public Record {
  PLAIN_CLASS(AnimationCurve, Record)
 public:
  AnimationCurve() = default;
  explicit AnimationCurve(std::vector<Vector4> keys) : keys(std::move(keys)) {}
  /// From 0 to 1 in one unit of time.
  static Shared<AnimationCurve> straight();

  std::vector<Vector4> keys;  // in the order of their times
  /// Beyond the first and the last key it is level; 0 without keys.
  float Evaluate(float time) const;
};

}  // namespace dance
