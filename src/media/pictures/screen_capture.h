// The screen, or a part of it, as a picture that each capture fills anew.
#pragma once
#include "engine/drawing/texture.h"

namespace dance {

class ScreenCapture {
  CLASS(ScreenCapture, void)
 public:
  static Picture* Capture();
  /// Takes the rectangle to a place in the picture, which grows by that place. What lies there already stays.
  static Picture* Capture(Rect source, int destX, int destY);

 private:
  inline static Shared<Picture> tex;
};

}  // namespace dance
