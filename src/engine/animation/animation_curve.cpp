#include "engine/animation/animation_curve.h"

namespace dance {

Shared<AnimationCurve> AnimationCurve::straight() {
  return make<AnimationCurve>(std::vector<Vector4>{{0, 0, 0, 1}, {1, 1, 1, 0}});
}

float AnimationCurve::Evaluate(float time) const {
  if (keys.empty()) return 0;
  const auto next =
      std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Vector4& key) { return t < key.x; });
  if (next == keys.begin()) return keys.front().y;
  if (next == keys.end()) return keys.back().y;
  const Vector4 &from = next[-1], &to = *next;
  const float span = to.x - from.x;
  return hermite(from.y, to.y, from.w * span, to.z * span, (time - from.x) / span);
}

FACADE(AnimationCurve) {
  return {FIELD(keys), METHOD(Evaluate), CONSTRUCTOR(), CONSTRUCTOR(std::vector<Vector4>)};
}

}  // namespace dance
