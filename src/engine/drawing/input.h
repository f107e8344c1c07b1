// What the player does with fingers, mouse and keys, as plain values: the window fills them in early in each frame, and a
// test sets whatever it needs. Places are in pixels from the lower left corner of the screen.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/math.h"

namespace dance {

struct Touch {
  enum Phase { Began, Held, Ended };
  std::int64_t finger;  // the mouse is finger -1
  Vector2 position;
  Vector2 moved = {};  // since the last frame
  Phase phase = Began;
  // A touch stays Began, and where it came down, for a whole frame. Meanwhile the finger may move on, or be lifted:
  Vector2 next = position;
  bool lifted = false;
};

struct Input {
  std::vector<Touch> touches;  // the mouse only while its button is down
  Vector2 pointer;             // the last position of the mouse or a finger
  std::int64_t pointedBy = 0;  // whose position that was; -1 for the mouse
  float wheel = 0;             // how far it was turned in this frame
  std::string typed;           // what was typed in this frame; the return key as "\r", backspace as "\b"
  std::vector<int> keysPressed, keysDown;  // keys that went down in this frame; all keys that are held
  Vector3 acceleration{0, -1, 0};          // of the device, in g

  /// A key is known by the code of the character that it writes, such as 'a'. Keys that write none have numbers of their own.
  enum Key { Backspace = 8, Tab = 9, Return = 13, Escape = 27, Space = 32, BackQuote = 96, Up = 273, Down = 274, Right = 275, Left = 276, Home = 278, RightControl = 305, LeftControl = 306 };
  bool pressed(int key) const;
  bool down(int key) const;

  void press(std::int64_t finger, Vector2 at);
  void move(std::int64_t finger, Vector2 at);
  void release(std::int64_t finger, Vector2 at);
  /// Adds typed text. It waits while a tap is being handled, since the tap may select the field that it is meant for.
  void write(std::string_view text);
  /// Forgets what only counts for one frame, and moves the touches on to their next phase.
  void endFrame();

 private:
  Touch* find(std::int64_t finger);
  std::string typedNext_;
};

inline Input input;

}  // namespace dance
