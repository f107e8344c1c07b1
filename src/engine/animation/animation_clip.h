// Movements of objects over time. In a scene file:
//
//   {"class": "AnimationClip", "name": "wave", "loops": true, "tracks": [
//     {"class": "AnimationTrack", "path": "Body/Arm", "moves": "Rotation", "keys": [[0, 0, 0, 0], [0.5, 0, 0, 90], [1, 0, 0, 0]]}]}
//
// A key is a time in seconds and the three values of the object's local position, Euler angles or scale at that time.
// The path leads from the object that plays the clip; "" is the object itself.
#pragma once
#include "engine/math.h"

namespace dance {

class SceneObject;

ENUM(TrackKind, Position, Rotation, Scale);

class AnimationTrack : public Record {
  PLAIN_CLASS(AnimationTrack, Record)
 public:
  std::string path;
  TrackKind moves = TrackKind::Position;
  std::vector<Vector4> keys;  // in the order of their times
  /// On a smooth curve through the keys; they must not be empty.
  Vector3 at(float time) const;
};

class AnimationClip : public Object {
  PLAIN_CLASS(AnimationClip, Object)
 public:
  std::string name;
  bool loops = false;
  std::vector<Shared<AnimationTrack>> tracks;
  /// Up to the last key.
  float get_length() const;
  /// Puts the objects below the root where they are at that time. What the clip names but is not there is left out.
  void pose(SceneObject& root, float time) const;
};

}  // namespace dance
