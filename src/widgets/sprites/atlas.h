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
  Rect inner{0, 0, 1, 1};  // within the outer one: what is stretched when the sprite is sliced
  /// What was cut off around the picture when the atlas was made, in parts of its size.
  float paddingLeft = 0, paddingRight = 0, paddingTop = 0, paddingBottom = 0;
};

class Atlas : public Component {
  PLAIN_CLASS(Atlas, Component)
 public:
  /// Rectangles in pixels, or in parts of the texture with the origin at its lower left corner.
  bool inPixels = true;
  float pixelSize = 1;  // of one of its pixels on the screen
  std::vector<Shared<AtlasSprite>> sprites;

  Shared<Material> get_material() const { return material_; }
  void set_material(Shared<Material> material);
  Shared<Texture> get_texture() const { return material_ ? material_->texture : nullptr; }
  Shared<AtlasSprite> GetSprite(std::string_view name) const;
  /// Whether it is the first time that this missing name is asked for. An atlas without any sprites is still to be filled.
  bool firstMiss(const std::string& name) { return !sprites.empty() && missed_.insert(name).second; }
  /// Grows with every change that its widgets have to follow.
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
