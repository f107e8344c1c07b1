// Tells an object that a finger has come down on it. That is the nearest object there, in the front-most camera that sees one.
// The same object is told when that finger is lifted, wherever the finger is by then:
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
    // If several are equally near, the newest is chosen.
    const auto nearest = std::prev(std::ranges::upper_bound(hits, hits.front().distance, {}, &RayHit::distance));
    return &nearest->collider->owner();
  }
  return nullptr;
}

void tellPointed() {
  static std::map<std::int64_t, Handle<SceneObject>> pressed;  // the object that each finger has pressed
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
