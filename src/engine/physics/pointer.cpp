// The nearest object that the front-most camera sees where a finger comes down is told, and also when that finger goes, wherever
// it is by then:
//
//   void OnMouseDown();
//   void OnMouseUp();
#include <algorithm>
#include <map>

#include "engine/drawing/input.h"
#include "engine/engine.h"
#include "engine/physics/pointed.h"

namespace dance {

namespace {

SceneObject* objectAt(Vector2 place) {
  auto cameras = Camera::all();
  for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
    if ((*camera)->target) continue;
    const auto hits = pointed::colliders(**camera, place);
    if (hits.empty()) continue;
    // The newest of equally near ones.
    const auto nearest = std::prev(std::ranges::upper_bound(hits, hits.front().distance, {}, &RayHit::distance));
    return &nearest->collider->owner();
  }
  return nullptr;
}

void tellPointed() {
  static std::map<std::int64_t, Handle<SceneObject>> pressed;  // by finger
  for (const Touch touch : std::vector(input.touches)) {
    if (touch.phase == Touch::Held) continue;
    auto& object = pressed[touch.finger];
    if (touch.phase == Touch::Began) object = objectAt(touch.position);
    if (object) object->send(touch.phase == Touch::Began ? "OnMouseDown" : "OnMouseUp");
    if (touch.phase == Touch::Ended) pressed.erase(touch.finger);
  }
}

[[maybe_unused]] const bool tells = (Engine::at(Engine::Pointing, tellPointed), true);

}  // namespace
}  // namespace dance
