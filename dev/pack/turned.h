// Round things, as if turned on a lathe. A scene file gives the outline, from top to bottom, as pairs of distance from the axis
// and height:
//
//   "mesh": {"class": "Mesh", "turned": [[0, 0.5], [0.5, 0.5], [0.5, 0.5], [0.5, -0.5]]}
//
// A point that is given twice makes a sharp edge; everything else is smooth. Equal meshes become one file, which the client
// reads once for all objects that show it. A script that wants to change the mesh of one object must give it a copy first.
#pragma once
#include "formats.h"

namespace pack {

/// Returns the scene with meshes instead of outlines, and adds the meshes' files to `files`.
Bytes turnMeshes(const Bytes& scene, Files& files);

}  // namespace pack
