#include "engine/animation/animated.h"

#include "engine/engine.h"

namespace dance {

namespace {
constinit std::vector<Animated*> moving;

[[maybe_unused]] const bool steps = (Engine::at(Engine::Animators, [] {
  for (const Handle<Animated> each : std::vector<Handle<Animated>>(moving.begin(), moving.end()))
    if (each) guardCallback(*each, [&] { each->advance(gameClock.delta); });
}), true);
}  // namespace

void Animated::OnEnable() { moving.push_back(this); }
void Animated::OnDisable() { std::erase(moving, this); }

MEMBERS(Animated) { return {}; }

}  // namespace dance
