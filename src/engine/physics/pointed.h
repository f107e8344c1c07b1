// What a point of the screen shows. For fingers: each place is searched once in a frame, however many ask.
#pragma once
#include "engine/drawing/camera.h"
#include "engine/physics/queries.h"

namespace dance::pointed {

/// The picture in front that stops a pointer, over all cameras that draw onto the screen; none where the GUI holds it.
Renderer* picture(Vector2 place);

/// The colliders there on the layers that the camera shows, the nearest first.
std::vector<RayHit> colliders(const Camera& camera, Vector2 place);

}  // namespace dance::pointed
