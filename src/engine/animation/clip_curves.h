// The tracks of a clip as they are played: curves of positions, rotations and scales.
#pragma once
#include <span>

#include "engine/animation/animation_clip.h"

namespace dance {

class ClipCurve {
 public:
  explicit ClipCurve(const AnimationTrack& track);
  std::string path;
  TrackKind moves;
  /// The value there; rotations want to be normalised. Looking at times in their order is quickest with one `near`.
  glm::vec4 at(float time, std::uint32_t& near) const;
  const glm::vec4& first() const { return keys_.front().value; }
  bool empty() const { return keys_.empty(); }

 private:
  struct Key {
    float time;
    glm::vec4 value, slope;  // a rotation as x, y, z, w
  };
  void addTurns(std::span<const Vector4> keys);
  std::vector<Key> keys_;
};

class ClipCurves {
 public:
  explicit ClipCurves(const AnimationClip& clip);
  std::vector<ClipCurve> curves;
};

}  // namespace dance
