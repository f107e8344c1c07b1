// Brings a part of a moving figure to a place, by moving the whole figure: a hand to a handle, a foot to a step.
#pragma once
#include "engine/scene_object.h"

namespace dance {

/// What can be brought to a place. Root is the object itself.
ENUM(AvatarTarget, Root, Body, LeftFoot, RightFoot, LeftHand, RightHand);

/// How much of the way is gone along each axis, and of the turn.
struct MatchTargetWeightMask {
  PLAIN_CLASS(MatchTargetWeightMask, void)
 public:
  Vector3 positionXYZWeight;
  float rotationWeight = 0;
  MatchTargetWeightMask() = default;
  MatchTargetWeightMask(Vector3 position, float rotation) : positionXYZWeight(position), rotationWeight(rotation) {}
  bool operator==(const MatchTargetWeightMask&) const = default;
};

class TargetMatch {
 public:
  Vector3 position;
  Quaternion rotation;
  std::string bone;  // a path; the object itself when empty
  MatchTargetWeightMask weights;
  double from, to;  // when the way begins and ends
  bool complete;
  float gone = 0;  // of the way

  /// Goes on to a time, and answers whether it has arrived.
  bool advance(SceneObject& figure, double time);
  void finish(SceneObject& figure) { go(figure, 1); }

 private:
  void go(SceneObject& figure, float way);
};

}  // namespace dance
