// Shows one picture of an atlas. In a scene file:
//
//   {"class": "Sprite", "atlas": "@/Atlases/Lobby:Atlas", "spriteName": "button", "color": [1, 1, 1, 1],
//   "depth": 2}
#pragma once
#include "widgets/sprites/atlas.h"
#include "widgets/widget.h"

namespace dance {

class Sprite : public Widget {
  PLAIN_CLASS(Sprite, Widget)
 public:
  Handle<Atlas> get_atlas() const { return mAtlas; }
  void set_atlas(Handle<Atlas> atlas);
  const std::string& get_spriteName() const { return mSpriteName; }
  void set_spriteName(std::string name);
  /// The sprite that the atlas has under this name now, or null.
  Shared<AtlasSprite> get_sprite() const { return mAtlas ? mAtlas->GetSprite(mSpriteName) : nullptr; }

  Shared<Material> get_material() override { return mAtlas ? mAtlas->get_material() : nullptr; }
  bool OnUpdate() override;
  bool followsFrames() const override { return false; }
  void MakePixelPerfect() override;
  void OnFill(Points points, TexturePoints places, Colors colors) override;

 protected:
  /// Like get_sprite, but logs it once if the atlas has no sprite of this name.
  Shared<AtlasSprite> toDraw();
  /// The part of the square that is left for the picture: the margins that were cut off around it stay free.
  static Rect within(const AtlasSprite& sprite);

  Handle<Atlas> mAtlas;
  std::string mSpriteName;

 private:
  int atlasVersion_ = 0;
};

}  // namespace dance
