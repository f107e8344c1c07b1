// Fog that hides distant surfaces in the whole scene. It applies to all shaders that call inScene, such as "Lit" and "Unlit".
#pragma once
#include "engine/math.h"

namespace dance {

ENUM(FogMode, Linear = 1, Exponential, ExponentialSquared);

struct Fog {
  bool on = false;
  Color color{0.5f, 0.5f, 0.5f, 1};
  FogMode mode = FogMode::Linear;
  float density = 0.01f;       // in the exponential modes
  float start = 0, end = 300;  // in the linear mode: distances in front of the camera
};
inline Fog fog;

}  // namespace dance
