// Many small pictures in one texture, each with a name. In a scene file:
//
//   {"class": "Atlas", "material": {"class": "Material", "texture": "@lobby.png"}, "sprites": [
//     {"class": "AtlasSprite", "name": "button", "outer": [0, 0, 64, 32], "inner": [12, 12, 40, 8]}]}
//
// Rectangles are in pixels from the texture's upper left corner: x, y, width, height.
#pragma once
#include <set>

#include "engine/component.h"
#include "engine/drawing/material.h"

namespace dance {

class AtlasSprite : public Record {
  PLAIN_CLASS(AtlasSprite, Record)
 public:
  std::string name;
  Rect outer{0, 0, 1, 1};
  Rect inner{0, 0, 1, 1};  // within the outer one: the part that is stretched when the sprite is sliced
  /// The margins that were cut off around the picture when the atlas was made, as fractions of its size.
  float paddingLeft = 0, paddingRight = 0, paddingTop = 0, paddingBottom = 0;
};

class Atlas : public Component {
  PLAIN_CLASS(Atlas, Component)
 public:
  /// Whether rectangles are in pixels. If not, they are in fractions of the texture, from its lower left corner.
  bool inPixels = true;
  float pixelSize = 1;  // how large one of its pixels is on the screen
  std::vector<Shared<AtlasSprite>> sprites;

  Shared<Material> get_material() const { return material_; }
  void set_material(Shared<Material> material);
  Shared<Texture> get_texture() const { return material_ ? material_->texture : nullptr; }
  Shared<AtlasSprite> GetSprite(std::string_view name) const;
  /// Whether this is the first request for a missing name. An empty atlas doesn't count, as it is still to be filled.
  bool firstMiss(const std::string& name) { return !sprites.empty() && missed_.insert(name).second; }
  /// Grows whenever the widgets that show the atlas have to be filled again.
  int version() const { return version_; }
  void MarkAsChanged();

  /// A rectangle of the atlas as texture coordinates.
  Rect toTexture(const Rect& rect) const;

 private:
  Shared<Material> material_;
  int version_ = 0;
  std::set<std::string> missed_;
};

}  // namespace dance
