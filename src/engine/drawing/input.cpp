/*
 * Turns finger, mouse and key events into state that holds still for a frame. press, move and
 * release record events in touches, and endFrame, registered here for the end of each frame, moves
 * the phases on and clears what counts once. A touch that comes down and is lifted within one
 * frame is therefore Began in that frame and Ended in the next.
 */
#include "engine/drawing/input.h"

#include <algorithm>

#include "engine/engine.h"

namespace dance {

namespace {
bool holds(const std::vector<int>& keys, int key) { return std::find(keys.begin(), keys.end(), key) != keys.end(); }

[[maybe_unused]] const bool ends = (Engine::at(Engine::FrameEnd, [] { input.endFrame(); }), true);
}  // namespace

bool Input::pressed(int key) const { return holds(keysPressed, key); }
bool Input::down(int key) const { return holds(keysDown, key); }

Touch* Input::find(std::int64_t finger) {
  // Skips touches that are over, so a finger that comes down again at once gets a touch of its
  // own.
  const auto it = std::find_if(touches.begin(), touches.end(),
                               [=](auto& t) { return t.finger == finger && t.phase != Touch::Ended && !t.lifted; });
  return it == touches.end() ? nullptr : &*it;
}

void Input::press(std::int64_t finger, Vector2 at) {
  pointer = at, pointedBy = finger;
  if (!find(finger)) touches.push_back({finger, at});
}
void Input::move(std::int64_t finger, Vector2 at) {
  pointer = at, pointedBy = finger;
  auto* t = find(finger);
  if (!t) return;
  t->next = at;
  if (t->phase == Touch::Began) return;
  t->moved = {t->moved.x + at.x - t->position.x, t->moved.y + at.y - t->position.y};
  t->position = at;
}
void Input::release(std::int64_t finger, Vector2 at) {
  move(finger, at);
  auto* t = find(finger);
  if (!t) return;
  if (t->phase == Touch::Began)
    t->lifted = true;
  else
    t->phase = Touch::Ended;
}

void Input::write(std::string_view text) {
  // Text that follows a tap goes to typedNext_, which endFrame hands out once no lifted touch is
  // left.
  const bool tapped = std::ranges::any_of(touches, [](auto& t) { return t.lifted || t.phase == Touch::Ended; });
  (tapped ? typedNext_ : typed) += text;
}

void Input::endFrame() {
  std::erase_if(touches, [](auto& t) { return t.phase == Touch::Ended; });
  for (auto& t : touches) {
    t.phase = t.lifted ? Touch::Ended : Touch::Held;
    // Catches up on what a Began touch held back: down at x = 10 and on to 14 gives moved.x = 4 in
    // the next frame.
    t.moved = {t.next.x - t.position.x, t.next.y - t.position.y};
    t.position = t.next;
  }
  wheel = 0;
  typed.clear();
  if (std::ranges::none_of(touches, &Touch::lifted)) typed.swap(typedNext_);
  keysPressed.clear();
}

}  // namespace dance
