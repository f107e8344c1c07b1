// Where a finger comes down, the nearest object that the front-most camera sees there is told:
//
//   void OnMouseDown();
#include "engine/drawing/camera.h"
#include "engine/drawing/input.h"
#include "engine/engine.h"
#include "engine/physics/queries.h"

namespace dance {

namespace {

void tellPressed() {
  for (const Touch touch : std::vector(input.touches)) {
    if (touch.phase != Touch::Began) continue;
    auto cameras = Camera::all();
    for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
      RayHit hit;
      if ((*camera)->target || !physics::rayCast((*camera)->ScreenRay({touch.position.x, touch.position.y, 0}), hit,
                                                 (*camera)->farPlane, (*camera)->layers))
        continue;
      hit.collider->owner().send("OnMouseDown");
      break;
    }
  }
}

const bool tellsPressed = (Engine::at(Engine::Input, tellPressed), true);

}  // namespace
}  // namespace dance
