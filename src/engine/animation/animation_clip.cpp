/*
 * Measures clips, maps playing time to a place in them, and shares their curves among those who
 * use them.
 */
#include "engine/animation/animation_clip.h"

#include "engine/animation/clip_curves.h"

namespace dance {

float AnimationClip::get_length() const {
  float length = 0;
  // Looks at the last key alone, so keys must be in order of time.
  for (auto& track : tracks)
    if (track && !track->keys.empty() && std::isfinite(track->keys.back().x)) length = std::max(length, track->keys.back().x);
  return length;
}

float AnimationClip::at(double seconds) const {
  const auto made = curves_.lock();
  const double length = made ? made->length : get_length();
  if (!(length > 0)) return 0;
  // In a loop of 2 seconds, 5 becomes 1 and -0.5 becomes 1.5.
  return float(loops ? seconds - std::floor(seconds / length) * length : std::clamp(seconds, 0., length));
}

std::shared_ptr<const ClipCurves> AnimationClip::curves() const {
  auto made = curves_.lock();
  // While somebody holds the curves, later changes to the tracks don't show in them.
  if (!made) curves_ = made = std::make_shared<const ClipCurves>(*this);
  return made;
}

MEMBERS(AnimationTrack) { return {FIELD(path), FIELD(moves), FIELD(keys), CONSTRUCTOR()}; }
FACADE(AnimationClip) { return {FIELD(name), FIELD(loops), FIELD(tracks), READONLY(length), CONSTRUCTOR()}; }

}  // namespace dance
