// Captures the screen, or a part of it, into a picture that the next capture overwrites.
#pragma once
#include "engine/drawing/texture.h"

namespace dance {

class ScreenCapture {
  CLASS(ScreenCapture, void)
 public:
  static Picture* Capture();
  /// Copies the rectangle to that place in the picture, which becomes just large enough for it. The rest of the picture stays,
  /// unless its size changes.
  static Picture* Capture(Rect source, int destX, int destY);

 private:
  inline static Shared<Picture> tex;
};

}  // namespace dance
