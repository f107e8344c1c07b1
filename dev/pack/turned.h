// Round things, as a potter turns them. A scene file says their outline, from top to bottom,
//
//   "mesh": {"class": "Mesh", "turned": [[0, 0.5], [0.5, 0.5], [0.5, 0.5], [0.5, -0.5]]}
//
// as distances from the middle and heights, and gets the mesh. What is said twice is an edge, all else is smooth. Equal meshes
// become one file: the client reads it once for all that show it. A script that changes one gives its object a mesh of its own.
#pragma once
#include "formats.h"

namespace pack {

/// The meshes' own files are added to these.
Bytes turnMeshes(const Bytes& scene, Files& files);

}  // namespace pack
