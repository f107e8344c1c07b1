// Objects that move, turn, grow or shake for a while.
#pragma once
#include "engine/math.h"

namespace dance {

class SceneObject;

enum class Motion {
  Move,   // to a place in the world; flights are of this kind, too (see flights.h)
  Turn,   // to Euler angles in the world, the short way
  Scale,  // to a local scale
  Shake,  // by up to so much to each side, fading out; then it stands where it stood
};

/// Goes on for so many seconds, unless another motion of its kind takes its place.
void startMotion(SceneObject& object, Motion kind, Vector3 value, float seconds);
/// The object stays as it is; one that shakes stands where it stood.
void stopMotion(SceneObject& object, Motion kind);

}  // namespace dance
