// Hides what is far away, in the whole scene. Surfaces with the shaders "Lit" and "Unlit" stand in it.
#pragma once
#include "engine/math.h"

namespace dance {

ENUM(FogMode, Linear = 1, Exponential, ExponentialSquared);

struct Fog {
  bool on = false;
  Color color{0.5f, 0.5f, 0.5f, 1};
  FogMode mode = FogMode::Linear;
  float density = 0.01f;       // of the exponential ones
  float start = 0, end = 300;  // of the linear one, in front of the camera
};
inline Fog fog;

}  // namespace dance
