/*
 * Turns the keys of each track into cubic spans that can be evaluated quickly. Keys are filtered
 * and sorted, get slopes from their neighbours and then become spans. Rotations go through this
 * twice: first as Euler angles, then as quaternions sampled from that first curve.
 */
#include "engine/animation/clip_curves.h"

namespace dance {

ClipCurve::ClipCurve(const AnimationTrack& track, int& steps) : path(track.path), moves(track.moves) {
  Keys keys;
  // One sum tests all four numbers, since an infinity or NaN in any of them carries through. `x`
  // is the time.
  for (auto& key : track.keys)
    if (std::isfinite(key.x + key.y + key.z + key.w)) keys.push_back({key.x, {key.y, key.z, key.w, 0}, {}});
  // Stable, so keys at the same time stay in the track's order.
  std::stable_sort(keys.begin(), keys.end(), [](auto& a, auto& b) { return a.time < b.time; });
  smooth(keys);
  follow(keys);
  if (moves != TrackKind::Rotation) return;
  // `turns` reads the Euler curve from `spans`, so the first `follow` has to come before it and
  // the second replaces its result.
  keys = turns(keys, steps);
  smooth(keys);
  follow(keys);
}

/// At each key but the first and the last, the curve runs parallel to the line between the two keys beside it.
void ClipCurve::smooth(Keys& keys) {
  // The end keys keep a slope of 0, so the curve starts and stops gently.
  for (std::size_t i = 1; i + 1 < keys.size(); ++i)
    if (const float time = keys[i + 1].time - keys[i - 1].time; time > 0)
      keys[i].slope = (keys[i + 1].value - keys[i - 1].value) / time;
}

void ClipCurve::follow(const Keys& keys) {
  spans.clear();
  for (std::size_t i = 0; i < keys.size(); ++i) {
    const Key& from = keys[i];
    Span& made = spans.emplace_back(from.time, from.value);
    const float time = i + 1 < keys.size() ? keys[i + 1].time - from.time : 0;
    // The last key, or one at the same time as the next, gets a constant span. This also avoids a
    // division by 0.
    if (!(time > 0)) continue;
    const glm::vec4 slope = (keys[i + 1].value - from.value) / time, end = keys[i + 1].slope;
    made.b = from.slope;
    // Chosen so that value and slope fit at both ends. From 0 to 1 in one second with flat ends, c
    // is 3 and d is -2, which gives 0.5 halfway.
    made.c = (3.f * slope - 2.f * from.slope - end) / time;
    made.d = (from.slope + end - 2.f * slope) / (time * time);
  }
}

/// Converts the curve of Euler angles in `spans` to rotations. Interpolation between two rotations takes the shorter way,
/// so turns of more than 90 degrees get keys in between.
ClipCurve::Keys ClipCurve::turns(const Keys& eulerAngles, int& room) const {
  Keys turns;
  std::uint32_t near = 0;
  const auto add = [&](float time) {
    const Quaternion to = Quaternion::fromEuler(glm::vec3(at(spans, time, near)));
    const glm::vec4 value{to.x, to.y, to.z, to.w};
    // A quaternion and its negative are the same rotation. Taking the sign nearer to the last key
    // keeps the blend from going the long way round.
    turns.push_back({time, !turns.empty() && glm::dot(turns.back().value, value) < 0 ? -value : value, {}});
  };
  for (std::size_t i = 0; i < eulerAngles.size(); ++i) {
    const Key& to = eulerAngles[i];
    if (i > 0 && to.time > eulerAngles[i - 1].time) {
      const Key& from = eulerAngles[i - 1];
      const glm::vec4 way = glm::abs(to.value - from.value);
      // A turn of 270 degrees makes 3 steps, so 2 keys are added. Once `room` is used up, only the
      // track's own keys remain.
      const float steps = std::min(std::ceil(std::max({way.x, way.y, way.z}) / 90), 360.f);
      for (float step = 1; step < steps && room > 0; ++step, --room) add(from.time + (to.time - from.time) * step / steps);
    }
    add(to.time);
  }
  return turns;
}

std::uint32_t ClipCurve::find(std::span<const Span> spans, float time) {
  const auto behind = std::upper_bound(spans.begin(), spans.end(), time, [](float t, auto& span) { return t < span.start; });
  // Takes the last span that starts at or before the time. Earlier times get the first span, where
  // `at` holds the first value.
  return behind == spans.begin() ? 0 : std::uint32_t(behind - spans.begin() - 1);
}

ClipCurves::ClipCurves(const AnimationClip& clip) {
  // All tracks of the clip draw on this one budget, which limits the memory that huge angles can
  // take.
  int steps = 100'000;
  for (auto& track : clip.tracks) {
    if (!track) continue;
    ClipCurve curve(*track, steps);
    // A track without usable keys is left out, since `at` needs at least one span.
    if (curve.spans.empty()) continue;
    length = std::max(length, curve.spans.back().start);
    curves.push_back(std::move(curve));
  }
}

}  // namespace dance
