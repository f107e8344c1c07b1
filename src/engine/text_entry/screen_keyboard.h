// The keyboard that a phone shows while the player writes. A field opens it, reads its text in every frame, and closes it by
// making it inactive:
//
//   keyboard = Keyboards::inUse->open(u"so far", {.secure = true});
//   if (keyboard->done) send(keyboard->text);
//
// A desktop has no such keyboard to show. There the player types the text on the real one, Return finishes it, and Escape
// closes the keyboard.
#pragma once
#include "engine/binding/utf16.h"
#include "engine/math.h"

namespace dance {

class ScreenKeyboard : public Object {
  PLAIN_CLASS(ScreenKeyboard, Object)
 public:
  std::u16string text;  // the field may replace it
  Rect area;            // the part of the screen that it covers, in pixels
  bool visible = true;
  bool active = true;  // until the player or the field closes it
  bool done = false;   // it was closed by its return key
};

/// Opens keyboards. The client's own implementation is in desktop_keyboard.cpp, and tests have another.
class Keyboards {
 public:
  struct Wishes {
    int keys = 0;            // the kind of characters that it offers first; 0 for letters
    bool secure = false;     // the text is a password
    bool hideInput = false;  // the keyboard has no line of its own that repeats the text
  };
  virtual ~Keyboards() = default;
  /// Opens the keyboard for one line of text. There is only one at a time.
  virtual Shared<ScreenKeyboard> open(std::u16string text, const Wishes& wishes) = 0;
  /// Hides the phone's navigation keys, which come up with the keyboard and stay when it closes.
  virtual void hideNavigation() = 0;

  static Keyboards* inUse;
};

}  // namespace dance
