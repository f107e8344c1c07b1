// Movements of objects over time. In a scene file:
//
//   {"class": "AnimationClip", "name": "wave", "loops": true, "tracks": [
//     {"class": "AnimationTrack", "path": "Body/Arm", "moves": "Rotation", "keys": [[0, 0, 0, 0], [0.5, 0, 0, 90], [1, 0, 0, 0]]}]}
//
// A key is a time in seconds and the three values of the object's local position, Euler angles or scale at that time.
// The path leads from the object that plays the clip; "" is the object itself.
#pragma once
#include <memory>

#include "engine/math.h"

namespace dance {

class ClipCurves;

ENUM(TrackKind, Position, Rotation, Scale);

class AnimationTrack : public Record {
  PLAIN_CLASS(AnimationTrack, Record)
 public:
  std::string path;
  TrackKind moves = TrackKind::Position;
  std::vector<Vector4> keys;  // in order of time
};

class AnimationClip : public Object {
  PLAIN_CLASS(AnimationClip, Object)
 public:
  std::string name;
  bool loops = false;
  std::vector<Shared<AnimationTrack>> tracks;
  /// The time of the last key, in seconds.
  float get_length() const;
  /// Returns the place in the clip after that many seconds of playing. A clip that doesn't loop stays at its end.
  float at(double seconds) const;
  /// Returns the tracks as smooth curves through their keys. The clip only keeps them while somebody holds them.
  std::shared_ptr<const ClipCurves> curves() const;

 private:
  mutable std::weak_ptr<const ClipCurves> curves_;
};

}  // namespace dance
