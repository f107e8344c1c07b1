#include "engine/animation/clip_curves.h"

#include "engine/animation/animation_curve.h"

namespace dance {

namespace {
/// Along the shorter of the two ways there are.
glm::vec4 towards(const glm::vec4& from, const glm::vec4& rotation) { return glm::dot(from, rotation) < 0 ? -rotation : rotation; }

glm::vec3 eulerAngles(const Vector4& key) { return {key.y, key.z, key.w}; }

bool finite(const Vector4& key) { return std::isfinite(key.x + key.y + key.z + key.w); }
}  // namespace

ClipCurve::ClipCurve(const AnimationTrack& track) : path(track.path), moves(track.moves) {
  std::vector<Vector4> keys;
  std::copy_if(track.keys.begin(), track.keys.end(), std::back_inserter(keys), finite);
  std::stable_sort(keys.begin(), keys.end(), [](auto& a, auto& b) { return a.x < b.x; });
  if (moves == TrackKind::Rotation)
    addTurns(keys);
  else
    for (auto& key : keys) keys_.push_back({key.x, {key.y, key.z, key.w, 0}, {}});
  // In each key the curve runs parallel to the line between the keys around it.
  for (std::size_t i = 1; i + 1 < keys_.size(); ++i)
    if (const float span = keys_[i + 1].time - keys_[i - 1].time; span > 0) keys_[i].slope = (keys_[i + 1].value - keys_[i - 1].value) / span;
}

void ClipCurve::addTurns(std::span<const Vector4> keys) {
  const auto add = [this](float time, const glm::vec3& angles) {
    const Quaternion turn = Quaternion::fromEuler(angles);
    const glm::vec4 value{turn.x, turn.y, turn.z, turn.w};
    keys_.push_back({time, keys_.empty() ? value : towards(keys_.back().value, value), {}});
  };
  for (std::size_t i = 0; i < keys.size(); ++i) {
    if (i > 0) {
      // Rotations would take the short way, so a wide turn has steps in between.
      const glm::vec3 from = eulerAngles(keys[i - 1]), way = eulerAngles(keys[i]) - from;
      const int steps = int(std::min(64.f, 1 + std::max({std::abs(way.x), std::abs(way.y), std::abs(way.z)}) / 90));
      for (int step = 1; step < steps; ++step) {
        const float part = float(step) / float(steps);
        add(std::lerp(keys[i - 1].x, keys[i].x, part), from + way * part);
      }
    }
    add(keys[i].x, eulerAngles(keys[i]));
  }
}

glm::vec4 ClipCurve::at(float time, std::uint32_t& near) const {
  const auto follows = [&](std::size_t i) {
    return (i == 0 || keys_[i - 1].time <= time) && (i == keys_.size() || time < keys_[i].time);
  };
  std::size_t next = near;  // most often that still is the one, or the one behind it
  if (!follows(next) && (next == keys_.size() || !follows(++next)))
    next = std::size_t(std::upper_bound(keys_.begin(), keys_.end(), time, [](float t, auto& key) { return t < key.time; }) - keys_.begin());
  near = std::uint32_t(next);
  if (next == 0) return keys_.front().value;
  if (next == keys_.size()) return keys_.back().value;
  const Key &from = keys_[next - 1], &to = keys_[next];
  const float span = to.time - from.time;
  return hermite(from.value, to.value, from.slope * span, to.slope * span, (time - from.time) / span);
}

ClipCurves::ClipCurves(const AnimationClip& clip) {
  for (auto& track : clip.tracks) {
    if (!track) continue;
    ClipCurve curve(*track);
    if (!curve.empty()) curves.push_back(std::move(curve));
  }
}

}  // namespace dance
