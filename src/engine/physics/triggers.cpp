// When a collider comes into a trigger volume or leaves it, both objects are told, each with the other's collider:
//
//   void OnTriggerEnter(Collider* other);
//   void OnTriggerExit(Collider* other);
//
// Hiding an object inside the volume counts as leaving it. Destroying it there sends no message. A collider that is only
// disabled there stays inside: a player's collider is disabled whenever he stands still.
#include <map>

#include "engine/engine.h"
#include "engine/layers.h"
#include "engine/physics/collider.h"

namespace dance {

namespace {

struct Pair {
  Handle<Collider> one, other;

  void tell(std::string_view message) const {
    if (one && other) one->owner().send(message, other);
    if (one && other) other->owner().send(message, one);
  }
  bool rests() const {
    const auto shown = [](Collider* c) { return c && c->owner().get_activeInHierarchy(); };
    return shown(one) && shown(other) && !(one->running() && other->running()) && one->touches(*other);
  }
};
using Pairs = std::map<std::pair<std::uint64_t, std::uint64_t>, Pair>;

bool meet(const Bounds& a, const Bounds& b) {
  const glm::vec3 way = glm::abs(glm::vec3(a.center) - glm::vec3(b.center));
  return glm::all(glm::lessThanEqual(way, glm::vec3(a.extents) + glm::vec3(b.extents)));
}

Pairs touching() {
  std::vector<std::pair<Collider*, Bounds>> placed;
  const auto counts = [](const Collider* c) { return !isInterfaceLayer(c->owner().get_layer()); };
  if (std::ranges::any_of(Collider::all(), [&](auto* c) { return c->isTrigger && counts(c); }))
    for (auto* c : Collider::all())
      if (counts(c)) placed.emplace_back(c, c->bounds());

  Pairs found;
  for (auto& [volume, space] : placed) {
    if (!volume->isTrigger) continue;
    for (auto& [other, room] : placed)
      if (&other->owner() != &volume->owner() && meet(space, room) && volume->touches(*other))
        found.try_emplace(std::minmax(volume->number, other->number), volume, other);
  }
  return found;
}

void tellTriggers() {
  static Pairs now;
  const Pairs before = std::exchange(now, touching());
  for (auto& [numbers, pair] : before)
    if (pair.rests()) now.emplace(numbers, pair);
  for (auto& [numbers, pair] : before)
    if (!now.contains(numbers)) pair.tell("OnTriggerExit");
  for (auto& [numbers, pair] : now)
    if (!before.contains(numbers)) pair.tell("OnTriggerEnter");
}

const bool tellsTriggers = (Engine::at(Engine::FixedStep, tellTriggers), true);

}  // namespace
}  // namespace dance
