#include "widgets/sprites/filled_sprite.h"

namespace dance {

void FilledSprite::OnFill(Points points, TexturePoints places, Colors colors) {
  if (const auto sprite = get_sprite())
    fillPart({mFillDirection, mFillAmount, mInvert, mAtlas->toTexture(sprite->outer), mColor}, points, places,
             colors);
}

MEMBERS(FilledSprite) {
  return {PROPERTY(fillDirection),        PROPERTY(fillAmount),        PROPERTY(invert),
          DESIGNED_FIELD(mFillDirection), DESIGNED_FIELD(mFillAmount), DESIGNED_FIELD(mInvert)};
}

}  // namespace dance
