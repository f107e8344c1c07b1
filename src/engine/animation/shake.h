// Shakes an object about the place where it stands.
#pragma once
#include "engine/math.h"

namespace dance {

class SceneObject;

/// By up to so much to each side, fading out over the seconds; then it stands where it stood.
void shakePosition(SceneObject& object, Vector3 amount, float seconds);

}  // namespace dance
