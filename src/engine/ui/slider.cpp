/*
 * Draws the whole image first and then the bar over it, from the left edge to the share value_ of
 * the width.
 */
#include "engine/ui/slider.h"

namespace dance {

void Slider::draw(const Camera& camera) {
  Image::draw(camera);
  if (value_ > 0) drawPart(camera, {-width / 2, -height / 2, width * value_, height}, barColor, nullptr);
}

MEMBERS(Slider) { return {FIELD(barColor), PROPERTY(value), DESIGNED_FIELD(value_)}; }

}  // namespace dance
