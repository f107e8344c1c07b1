// The keyboard that a phone shows while the player writes. A field opens it, reads its text in every frame,
// and closes it by making it inactive:
//
//   keyboard = Keyboards::inUse->open(u"so far", {.secure = true});
//   if (keyboard->done) send(keyboard->text);
//
// A desktop has no such thing to show: there the player's own keys write the text, return ends it and Escape
// puts the keyboard away.
#pragma once
#include "engine/binding/utf16.h"
#include "engine/math.h"

namespace dance {

class ScreenKeyboard : public Object {
  PLAIN_CLASS(ScreenKeyboard, Object)
 public:
  std::u16string text;  // the field may put another one there
  Rect area;            // what it covers of the screen, in pixels
  bool visible = true;
  bool active = true;  // until the player closes it, or the field
  bool done = false;   // it was closed by its return key
};

/// Where keyboards come from: one for each kind of device. Tests have their own.
class Keyboards {
 public:
  struct Wishes {
    int keys = 0;            // the characters that it offers first; 0 for letters
    bool secure = false;     // nobody may read along
    bool hideInput = false;  // without a line of its own that repeats the text
  };
  virtual ~Keyboards() = default;
  /// One line of text. There is one keyboard at a time.
  virtual Shared<ScreenKeyboard> open(std::u16string text, const Wishes& wishes) = 0;
  /// A phone shows its navigation keys together with the keyboard, and leaves them there.
  virtual void hideNavigation() = 0;

  static Keyboards* inUse;
};

}  // namespace dance
