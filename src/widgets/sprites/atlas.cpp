/*
 * Looks up sprites by name, converts their rectangles to texture coordinates, and has the widgets
 * asked again when the atlas changes. Replacing the material goes through `MarkAsChanged`, which
 * raises the version first.
 */
#include "widgets/sprites/atlas.h"

#include "widgets/widget.h"

namespace dance {

void Atlas::MarkAsChanged() {
  ++version_;
  Widget::askAll();
}
void Atlas::set_material(Shared<Material> material) {
  material_ = std::move(material);
  MarkAsChanged();
}

Shared<AtlasSprite> Atlas::GetSprite(std::string_view name) const {
  // Empty entries are skipped, and the first of several equal names wins.
  for (auto& sprite : sprites)
    if (sprite && sprite->name == name) return sprite;
  return nullptr;
}

Rect Atlas::toTexture(const Rect& rect) const {
  const auto texture = get_texture();
  if (!inPixels || !texture) return rect;
  const float width = float(texture->get_width()), height = float(texture->get_height());
  // Pixels count from the top, texture coordinates from the bottom. In a 256 by 256 texture, a 64
  // by 64 rectangle at (64, 0) becomes (0.25, 0.75, 0.25, 0.25).
  return {rect.x / width, 1 - (rect.y + rect.height) / height, rect.width / width, rect.height / height};
}

MEMBERS(AtlasSprite) {
  return {FIELD(name),         FIELD(outer),      FIELD(inner),         FIELD(paddingLeft),
          FIELD(paddingRight), FIELD(paddingTop), FIELD(paddingBottom), CONSTRUCTOR()};
}
MEMBERS(Atlas) {
  return {FIELD(inPixels),   FIELD(pixelSize),  FIELD(sprites),        PROPERTY(material),
          READONLY(texture), METHOD(GetSprite), METHOD(MarkAsChanged), DESIGNED_FIELD(material_)};
}

}  // namespace dance
