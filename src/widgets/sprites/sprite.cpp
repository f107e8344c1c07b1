#include "widgets/sprites/sprite.h"

namespace dance {

void Sprite::set_atlas(Handle<Atlas> atlas) { change(mAtlas, atlas); }
void Sprite::set_spriteName(std::string name) { change(mSpriteName, name); }

bool Sprite::OnUpdate() {
  return mAtlas && std::exchange(atlasVersion_, mAtlas->version()) != mAtlas->version();
}

void Sprite::MakePixelPerfect() {
  if (const auto sprite = get_sprite(); sprite && mAtlas->inPixels) {
    const auto full = [](float size, float before, float after) {
      return std::nearbyint(size * (1 + before + after));
    };
    get_transform()->set_localScale(
        {full(sprite->outer.width, sprite->paddingLeft, sprite->paddingRight) * mAtlas->pixelSize,
         full(sprite->outer.height, sprite->paddingTop, sprite->paddingBottom) * mAtlas->pixelSize, 1});
  }
  Widget::MakePixelPerfect();
}

void Sprite::OnFill(Points points, TexturePoints places, Colors colors) {
  if (const auto sprite = get_sprite())
    addQuad(points, places, colors, {0, -1, 1, 1}, mAtlas->toTexture(sprite->outer), mColor);
}

MEMBERS(Sprite) {
  return {PROPERTY(atlas), PROPERTY(spriteName), READONLY(sprite), DESIGNED_FIELD(mAtlas),
          DESIGNED_FIELD(mSpriteName)};
}

}  // namespace dance
