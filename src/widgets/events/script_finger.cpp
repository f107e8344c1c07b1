#include "widgets/events/script_finger.h"

#include "engine/binding/class_table.h"
#include "engine/drawing/input.h"
#include "engine/engine.h"

namespace dance {

namespace {

std::vector<Vector2> taps;  // to come

[[maybe_unused]] const bool tapped = (Engine::at(Engine::Input, [] {
  constexpr std::int64_t finger = -2;  // no player's
  for (const Vector2 place : std::exchange(taps, {})) input.press(finger, place), input.release(finger, place);
}), true);

}  // namespace

void ScriptFinger::Tap(Vector2 place) { taps.push_back(place); }

MEMBERS(ScriptFinger) { return {METHOD(Tap)}; }

}  // namespace dance
