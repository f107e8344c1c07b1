// Shows a part of a picture, for bars that grow and rings that close. Corners have the same order as a widget's: top right,
// bottom right, bottom left, top left.
#pragma once
#include "widgets/widget.h"

namespace dance {

ENUM(FillMethod, Horizontal, Vertical, Radial90, Radial180, Radial360);

class PartFill {
 public:
  /// Cuts a picture down to a slice with its tip at the lower left corner. Returns false when nothing is left.
  virtual bool AdjustRadial(TexturePoints xy, TexturePoints uv, float fill, bool invert);
  /// The same with the tip at the upper left corner, or with `invert` at the upper right one. The slice grows clockwise.
  virtual bool AdjustRadialInv(TexturePoints xy, TexturePoints uv, float fill, bool invert);
  /// Moves each corner on by `offset` places, swapping its x and y each time.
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
  /// The amount, limited to 0 to 1; 0 for NaN.
  static float shown(float amount) { return amount > 0 ? std::min(amount, 1.f) : 0; }
  /// Returns the method, or throws if it isn't one of those above.
  static FillMethod known(FillMethod method);
  void fillPart(const Part& part, Points& points, TexturePoints& places, Colors& colors);
};

}  // namespace dance
