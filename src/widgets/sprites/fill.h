// Shows a part of a picture: bars that grow and rings that close. Corners are listed as a widget's are: top
// right, bottom right, bottom left, top left.
#pragma once
#include "widgets/widget.h"

namespace dance {

ENUM(FillMethod, Horizontal, Vertical, Radial90, Radial180, Radial360);

class PartFill {
 public:
  /// Cuts a quarter of a pie around the lower left corner. False when nothing is left.
  virtual bool AdjustRadial(TexturePoints xy, TexturePoints uv, float fill, bool invert);
  /// Around the upper left corner, or the upper right one; it grows clockwise.
  virtual bool AdjustRadialInv(TexturePoints xy, TexturePoints uv, float fill, bool invert);
  /// Moves each corner on so many places, turning it over each time.
  virtual void Rotate(TexturePoints e, int offset);

 protected:
  ~PartFill() = default;
  struct Part {
    FillMethod method;
    float amount;
    bool invert;
    Rect texture;
    Color color;
  };
  /// How much of it can be shown: from 0 to 1, and nothing of what can't be told.
  static float shown(float amount) { return amount > 0 ? std::min(amount, 1.f) : 0; }
  /// The method, which must be one of those above.
  static FillMethod known(FillMethod method);
  void fillPart(const Part& part, Points& points, TexturePoints& places, Colors& colors);
};

}  // namespace dance
