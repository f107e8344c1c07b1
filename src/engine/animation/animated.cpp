/*
 * Keeps a list of the enabled components and advances them once per frame by the game time.
 */
#include "engine/animation/animated.h"

#include "engine/engine.h"

namespace dance {

namespace {
constinit std::vector<Animated*> animated;

[[maybe_unused]] const bool advances = (Engine::at(Engine::Animators, [] {
  // Goes through a copy of handles, because a callback may change the list, and skips components
  // that are gone by their turn.
  for (const Handle<Animated> each : std::vector<Handle<Animated>>(animated.begin(), animated.end()))
    if (each) guardCallback(*each, [&] { each->advance(gameClock.delta); });
}), true);
}  // namespace

void Animated::OnEnable() { animated.push_back(this); }
void Animated::OnDisable() { std::erase(animated, this); }

MEMBERS(Animated) { return {}; }

}  // namespace dance
