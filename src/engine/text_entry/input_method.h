// The input method, by which players write characters that have no key of their own. A text field switches it on and says where
// on the screen it writes. The window runs the input method, and shows its choices below that text.
#pragma once
#include "engine/binding/utf16.h"
#include "engine/math.h"

namespace dance {

struct InputMethod {
  /// Each visible text field holds one. While there are any, typed text is accepted, as a player may tap a field and type in
  /// the same frame.
  struct Field {
    inline static int seen = 0;
    Field() { ++seen; }
    ~Field() { --seen; }
    Field(const Field&) = delete;
  };

  bool on = false;
  Vector2 place;            // where the text begins, in pixels from the lower left corner of the screen
  float height = 0;         // of the text, in pixels
  bool begun = false;       // whether the window already runs it for this field
  std::u16string composed;  // what the player is composing; not part of the text yet
};

inline InputMethod inputMethod;

}  // namespace dance
