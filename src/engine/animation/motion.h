// Objects that move, turn, grow or shake for a while.
#pragma once
#include "engine/math.h"

namespace dance {

class SceneObject;

enum class Motion {
  Move,   // to a place in the world; flights count as this kind (see flights.h)
  Turn,   // to Euler angles in the world, the short way
  Scale,  // to a local scale
  Shake,  // by up to the value in each direction, fading out; the object ends where it was
};

/// Starts a motion that lasts for the given time, unless another one of the same kind replaces it.
void startMotion(SceneObject& object, Motion kind, Vector3 value, float seconds);
/// The object stays as it is. If it was shaking, it returns to its place.
void stopMotion(SceneObject& object, Motion kind);

}  // namespace dance
