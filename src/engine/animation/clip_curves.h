// The tracks of a clip as they are played: curves of positions, rotations and scales.
#pragma once
#include <span>

#include "engine/animation/animation_clip.h"

namespace dance {

class ClipCurve {
 public:
  /// The curve from one key to the next: after t seconds, the value is a + t * (b + t * (c + t * d)).
  struct Span {
    float start;
    glm::vec4 a, b, c, d;  // a rotation as x, y, z, w
  };
  /// `steps` is how many keys may still be added between the clip's own.
  ClipCurve(const AnimationTrack& track, int& steps);
  std::string path;
  TrackKind moves;
  std::vector<Span> spans;  // the last one holds the last key's value

  /// The value at that time; rotations still have to be normalised. `near` keeps the span that was found last, since the time
  /// is mostly in that span or in the next.
  static glm::vec4 at(std::span<const Span> spans, float time, std::uint32_t& near) {
    const auto within = [&](std::size_t i) {
      return spans[i].start <= time && (i + 1 == spans.size() || time < spans[i + 1].start);
    };
    if (!within(near) && (near + 1 == spans.size() || !within(++near))) near = find(spans, time);
    const Span& in = spans[near];
    const float t = std::max(time - in.start, 0.f);
    return in.a + t * (in.b + t * (in.c + t * in.d));
  }

 private:
  struct Key {
    float time;
    glm::vec4 value, slope;
  };
  using Keys = std::vector<Key>;
  static std::uint32_t find(std::span<const Span> spans, float time);
  static void smooth(Keys& keys);
  Keys turns(const Keys& eulerAngles, int& room) const;
  void follow(const Keys& keys);
};

class ClipCurves {
 public:
  explicit ClipCurves(const AnimationClip& clip);
  std::vector<ClipCurve> curves;
  float length = 0;
};

}  // namespace dance
