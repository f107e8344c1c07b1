// What stands around a camera, as the six pictures of a cube.
#pragma once
#include "engine/drawing/camera.h"

namespace dance {

/// PNG files of square pictures in the order -X, -Y, -Z, X, Y, Z, each upright.
std::vector<Bytes> cubeFaces(Camera& camera, int side);

}  // namespace dance
