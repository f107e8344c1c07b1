// Round things, as a potter turns them. A scene file says their outline, from top to bottom,
//
//   "mesh": {"class": "Mesh", "turned": [[0, 0.5], [0.5, 0.5], [0.5, 0.5], [0.5, -0.5]]}
//
// as distances from the middle and heights, and gets the mesh. What is said twice is an edge, all else is smooth.
#pragma once
#include "formats.h"

namespace pack {

Bytes turnMeshes(const Bytes& scene);

}  // namespace pack
