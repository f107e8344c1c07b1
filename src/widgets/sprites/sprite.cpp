/*
 * Shows one picture of an atlas, looked up by name whenever it is needed, so that a refilled atlas
 * takes effect without the sprite holding on to an old entry. Setters mark the widget as changed,
 * while OnUpdate notices a new version of the atlas. OnFill then adds one quad, or nothing if the
 * name isn't found.
 */
#include "widgets/sprites/sprite.h"

#include "engine/scene_object.h"

namespace dance {

void Sprite::set_atlas(Handle<Atlas> atlas) { change(mAtlas, atlas); }
void Sprite::set_spriteName(std::string name) { change(mSpriteName, name); }

bool Sprite::OnUpdate() {
  // The version is stored while it is compared, so each new one is reported once.
  return mAtlas && std::exchange(atlasVersion_, mAtlas->version()) != mAtlas->version();
}

void Sprite::MakePixelPerfect() {
  if (const auto sprite = get_sprite(); sprite && mAtlas->inPixels) {
    // The scale includes the margins that were cut off, because within takes them away again: 64
    // pixels with 0.25 on both sides become 96.
    const auto full = [](float size, float before, float after) {
      return std::nearbyint(size * (1 + before + after));
    };
    get_transform()->set_localScale(
        {full(sprite->outer.width, sprite->paddingLeft, sprite->paddingRight) * mAtlas->pixelSize,
         full(sprite->outer.height, sprite->paddingTop, sprite->paddingBottom) * mAtlas->pixelSize, 1});
  }
  Widget::MakePixelPerfect();
}

Shared<AtlasSprite> Sprite::toDraw() {
  auto sprite = get_sprite();
  // firstMiss records the name, so it is asked last, when the other conditions hold.
  if (!sprite && mAtlas && !mSpriteName.empty() && mAtlas->firstMiss(mSpriteName))
    engine_log::warning(owner().path() + ": the atlas " + mAtlas->owner().get_name() + " has no sprite " + mSpriteName);
  return sprite;
}
Rect Sprite::within(const AtlasSprite& sprite) {
  // Margins of 0.25 on the left and right leave a width of 1 / 1.5, about 0.67, starting at x =
  // 0.17.
  const float width = 1 / (1 + sprite.paddingLeft + sprite.paddingRight),
              height = 1 / (1 + sprite.paddingTop + sprite.paddingBottom);
  return {sprite.paddingLeft * width, sprite.paddingBottom * height - 1, width, height};
}

void Sprite::OnFill(Points points, TexturePoints places, Colors colors) {
  if (const auto sprite = toDraw())
    addQuad(points, places, colors, within(*sprite), mAtlas->toTexture(sprite->outer), mColor);
}

MEMBERS(Sprite) {
  return {PROPERTY(atlas), PROPERTY(spriteName), READONLY(sprite), DESIGNED_FIELD(mAtlas), DESIGNED_FIELD(mSpriteName)};
}

}  // namespace dance
