// How characters are made that have no key of their own. Whoever takes a text switches it on and says where
// on the screen that is written; the window runs it and shows the choices beside that place.
#pragma once
#include "engine/binding/utf16.h"
#include "engine/math.h"

namespace dance {

struct InputMethod {
  bool on = false;
  Vector2 place;            // in pixels from the lower left corner
  std::u16string composed;  // what the player is making: no text yet
};

inline InputMethod inputMethod;

}  // namespace dance
