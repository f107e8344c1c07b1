#include "widgets/events/script_finger.h"

#include "engine/binding/class_table.h"
#include "engine/drawing/input.h"
#include "engine/engine.h"

namespace dance {

namespace {

struct Step {
  void (Input::*touch)(std::int64_t finger, Vector2 at);
  Vector2 place;
};
std::vector<Step> steps;  // to be done in the next frame

[[maybe_unused]] const bool taken = (Engine::at(Engine::Input, [] {
  constexpr std::int64_t finger = -2;  // no real finger has this number, nor has the mouse
  for (auto& [touch, place] : std::exchange(steps, {})) (input.*touch)(finger, place);
}), true);

}  // namespace

void ScriptFinger::Press(Vector2 place) { steps.push_back({&Input::press, place}); }
void ScriptFinger::Move(Vector2 place) { steps.push_back({&Input::move, place}); }
void ScriptFinger::Release(Vector2 place) { steps.push_back({&Input::release, place}); }
void ScriptFinger::Tap(Vector2 place) { Press(place), Release(place); }

MEMBERS(ScriptFinger) { return {METHOD(Tap), METHOD(Press), METHOD(Move), METHOD(Release)}; }

}  // namespace dance
