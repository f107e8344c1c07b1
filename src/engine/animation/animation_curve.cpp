#include "engine/animation/animation_curve.h"

namespace dance {

Shared<AnimationCurve> AnimationCurve::straight() {
  return make<AnimationCurve>(std::vector<Vector4>{{0, 0, 0, 1}, {1, 1, 1, 0}});
}

float AnimationCurve::Evaluate(float time) const {
  if (keys.empty()) return 0;
  auto next = keys.begin();  // curves have few keys, so a linear search is quickest
  while (next != keys.end() && next->x <= time) ++next;
  if (next == keys.begin()) return next->y;
  if (next == keys.end()) return next[-1].y;
  const Vector4 &from = next[-1], &to = *next;
  const float span = to.x - from.x, t = (time - from.x) / span, way = to.y - from.y;
  const float out = from.w * span, in = to.z * span;
  if (out == way && in == way) return from.y + t * way;  // a shortcut, as most curves are straight
  return hermite(from.y, to.y, out, in, t);
}

FACADE(AnimationCurve) { return {FIELD(keys), METHOD(Evaluate), CONSTRUCTOR(), CONSTRUCTOR(std::vector<Vector4>)}; }

}  // namespace dance
