// Light and shadow that were painted ahead, onto what never moves. A scene has one list of such pictures:
//
//   {"class": "Lightmaps", "pictures": ["@hall_light.png"]}
//
// and its meshes name a picture, and the part of it that is theirs: width, height, and the lower left corner.
//
//   {"class": "MeshRenderer", "lightmap": 0, "lightmapPlace": [0.5, 0.5, 0, 0.5], "mesh": ...}
#pragma once
#include "engine/component.h"
#include "engine/drawing/texture.h"

namespace dance {

class Lightmaps : public Component {
  PLAIN_CLASS(Lightmaps, Component)
 public:
  std::vector<Shared<Texture>> pictures;

  /// From the list that began last; null for a number that it has not.
  static Texture* find(int number);

  void OnEnable() override { inUse = this; }
  void OnDisable() override {
    if (inUse.get() == this) inUse = nullptr;
  }

 private:
  inline static Handle<Lightmaps> inUse;
};

}  // namespace dance
