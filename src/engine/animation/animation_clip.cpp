#include "engine/animation/animation_clip.h"

#include "engine/animation/animation_curve.h"
#include "engine/scene_object.h"

namespace dance {

Vector3 AnimationTrack::at(float time) const {
  const auto next = std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Vector4& key) { return t < key.x; });
  const auto value = [](const Vector4& key) { return glm::vec3(key.y, key.z, key.w); };
  if (next == keys.begin()) return value(keys.front());
  if (next == keys.end()) return value(keys.back());
  const Vector4 &from = next[-1], &to = *next;
  const float span = to.x - from.x, t = (time - from.x) / span;
  // In each key the curve runs parallel to the line between the keys around it.
  const auto slope = [&](auto key) {
    if (key == keys.begin() || key + 1 == keys.end()) return glm::vec3(0);
    return (value(key[1]) - value(key[-1])) * (span / (key[1].x - key[-1].x));
  };
  return hermite(value(from), value(to), slope(next - 1), slope(next), t);
}

float AnimationClip::get_length() const {
  float length = 0;
  for (auto& track : tracks)
    if (track && !track->keys.empty()) length = std::max(length, track->keys.back().x);
  return length;
}

void AnimationClip::pose(SceneObject& root, float time) const {
  for (auto& track : tracks) {
    if (!track || track->keys.empty()) continue;
    const SceneObject* object = track->path.empty() ? &root : root.child(track->path);
    if (!object) continue;
    const Vector3 value = track->at(time);
    Transform& at = *object->get_transform();
    switch (track->moves) {
      case TrackKind::Position: at.set_localPosition(value); break;
      case TrackKind::Rotation: at.set_localEulerAngles(value); break;
      case TrackKind::Scale: at.set_localScale(value); break;
    }
  }
}

MEMBERS(AnimationTrack) { return {FIELD(path), FIELD(moves), FIELD(keys)}; }
FACADE(AnimationClip) { return {FIELD(name), FIELD(loops), FIELD(tracks), READONLY(length), CONSTRUCTOR()}; }

}  // namespace dance
