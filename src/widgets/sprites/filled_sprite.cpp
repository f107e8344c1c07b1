/*
 * Draws the part of an atlas sprite that the fill settings select: fillPart works on the whole
 * unit square, and the points are then moved into the room that the sprite's margins leave.
 */
#include "widgets/sprites/filled_sprite.h"

namespace dance {

void FilledSprite::OnFill(Points points, TexturePoints places, Colors colors) {
  const auto sprite = toDraw();
  if (!sprite) return;
  fillPart({mFillDirection, mFillAmount, mInvert, mAtlas->toTexture(sprite->outer), mColor}, points, places,
           colors);
  const Rect room = within(*sprite);
  // Adding 1 turns y from -1 to 0 into 0 to 1, measured from the room's lower side.
  for (auto& p : points->items) p = {room.x + p.x * room.width, room.y + (p.y + 1) * room.height, p.z};
}

MEMBERS(FilledSprite) {
  return {PROPERTY(fillDirection),        PROPERTY(fillAmount),        PROPERTY(invert),
          DESIGNED_FIELD(mFillDirection), DESIGNED_FIELD(mFillAmount), DESIGNED_FIELD(mInvert)};
}

}  // namespace dance
