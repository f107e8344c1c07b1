// A number that follows a curve over time. In a scene file:
//
//   {"class": "AnimationCurve", "keys": [[0, 0, 0, 1], [1, 1, 1, 0]]}
//
// A key is a time, the value there, and the slopes of the curve before and after it.
#pragma once
#include "engine/math.h"

namespace dance {

/// A smooth curve from one value to another; `out` and `in` are its slopes at the two ends, per unit of t.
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
  /// Makes a straight line from 0 to 1 in one unit of time.
  static Shared<AnimationCurve> straight();

  std::vector<Vector4> keys;  // in order of time
  /// Constant before the first key and after the last; 0 without keys.
  float Evaluate(float time) const;
};

}  // namespace dance
