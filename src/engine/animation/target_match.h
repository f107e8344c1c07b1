// Brings a part of a moving figure to a place, by moving the whole figure: a hand to a handle, a foot to a step.
#pragma once
#include "engine/scene_object.h"

namespace dance {

/// What can be brought to a place. Root is the object itself.
ENUM(AvatarTarget, Root, Body, LeftFoot, RightFoot, LeftHand, RightHand);

/// How much of the way to go along each axis, and how much of the turn.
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
  double from, to;  // the state's time when the movement begins and ends, in seconds
  bool complete;
  float gone = 0;  // how much of the way is done

  /// Moves the figure to where it belongs at that time. Returns whether the target has arrived.
  bool advance(SceneObject& figure, double time);
  void finish(SceneObject& figure) { go(figure, 1); }

 private:
  void go(SceneObject& figure, float way);
};

}  // namespace dance
