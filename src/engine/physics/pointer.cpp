// Where a finger comes down, the nearest object that the front-most camera sees there is told:
//
//   void OnMouseDown();
#include <algorithm>

#include "engine/drawing/input.h"
#include "engine/engine.h"
#include "engine/physics/pointed.h"

namespace dance {

namespace {

void tellPressed() {
  for (const Touch touch : std::vector(input.touches)) {
    if (touch.phase != Touch::Began) continue;
    auto cameras = Camera::all();
    for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
      if ((*camera)->target) continue;
      const auto hits = pointed::colliders(**camera, touch.position);
      if (hits.empty()) continue;
      // The newest of equally near ones.
      const auto nearest = std::prev(std::ranges::upper_bound(hits, hits.front().distance, {}, &RayHit::distance));
      nearest->collider->owner().send("OnMouseDown");
      break;
    }
  }
}

const bool tellsPressed = (Engine::at(Engine::Input, tellPressed), true);

}  // namespace
}  // namespace dance
