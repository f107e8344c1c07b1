// Takes pictures of everything around a camera, as the six faces of a cube.
#pragma once
#include "engine/drawing/camera.h"

namespace dance {

/// Returns PNG files of square pictures in the order -X, -Y, -Z, X, Y, Z, each upright.
std::vector<Bytes> cubeFaces(Camera& camera, int side);

}  // namespace dance
