// What is at a point of the screen, for fingers. Each point is only searched once per frame, however many callers ask.
#pragma once
#include "engine/drawing/camera.h"
#include "engine/physics/queries.h"

namespace dance::pointed {

/// The front-most picture that stops a pointer, of all cameras that draw to the screen. Null while the GUI holds the pointer.
Renderer* picture(Vector2 place);

/// The colliders at that point, on the layers that the camera shows, the nearest first.
std::vector<RayHit> colliders(const Camera& camera, Vector2 place);

}  // namespace dance::pointed
