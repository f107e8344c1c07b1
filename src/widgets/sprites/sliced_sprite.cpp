/*
 * Draws an atlas sprite as up to nine quads, so that its edges keep their thickness while the
 * middle stretches. The edges are computed as shares of the object's scale, so OnUpdate watches
 * that scale besides the atlas and asks for a new fill when it changes.
 */
#include "widgets/sprites/sliced_sprite.h"

namespace dance {

bool SlicedSprite::OnUpdate() {
  const Vector3 size = get_transform()->get_localScale();
  // A single | evaluates both sides, so the atlas version and the size are both recorded even when
  // the first has changed already.
  return bool(Sprite::OnUpdate() | (std::exchange(size_, size) != size));
}

void SlicedSprite::OnFill(Points points, TexturePoints places, Colors colors) {
  const auto sprite = toDraw();
  if (!sprite) return;
  const Rect outer = mAtlas->toTexture(sprite->outer), inner = mAtlas->toTexture(sprite->inner);
  const Vector3 size = get_transform()->get_localScale();
  const auto texture = mAtlas->get_texture();
  // The four lines that divide one axis into three parts, in the picture and in the widget.
  struct Lines {
    float picture[4], widget[4];
  };
  const auto lines = [](float from, float length, float innerFrom, float innerLength, float pixels,
                        float side) {
    // An edge of 12 pixels in a widget 100 wide takes 0.12 of it. A side of 0 gets no edges, which
    // avoids dividing by zero.
    float before = side ? (innerFrom - from) * pixels / side : 0,
          after = side ? (from + length - innerFrom - innerLength) * pixels / side : 0;
    // Two edges of 12 in a widget 20 wide would take 0.6 each; they are scaled to 0.5 and the
    // middle vanishes.
    if (before + after > 1) before /= before + after, after = 1 - before;  // the widget is too small for its edges
    return Lines{{from, innerFrom, innerFrom + innerLength, from + length}, {0, before, 1 - after, 1}};
  };
  const float width = float(texture ? texture->get_width() : 1),
              height = float(texture ? texture->get_height() : 1);
  const Lines x =
      lines(outer.x, outer.width, inner.x, inner.width, width * mAtlas->pixelSize, std::abs(size.x));
  const Lines y =
      lines(outer.y, outer.height, inner.y, inner.height, height * mAtlas->pixelSize, std::abs(size.y));
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column) {
      // Row 0 is the lowest; the 1 is taken off because a widget's y runs from -1 to 0.
      const Rect square{x.widget[column], y.widget[row] - 1, x.widget[column + 1] - x.widget[column],
                        y.widget[row + 1] - y.widget[row]};
      if (square.width <= 0 || square.height <= 0) continue;
      addQuad(points, places, colors, square,
              {x.picture[column], y.picture[row], x.picture[column + 1] - x.picture[column],
               y.picture[row + 1] - y.picture[row]},
              mColor);
    }
}

MEMBERS(SlicedSprite) { return {}; }

}  // namespace dance
