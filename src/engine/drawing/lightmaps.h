// Baked light and shadow, for objects that never move. A scene has one list of such pictures:
//
//   {"class": "Lightmaps", "pictures": ["@hall_light.png"]}
//
// and each mesh names a picture by its number, and the part of it that it uses: width, height, and the lower left corner.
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

  /// Looks in the list that was enabled last. Null when that has no such picture.
  static Texture* find(int number);

  void OnEnable() override { inUse = this; }
  void OnDisable() override {
    if (inUse.get() == this) inUse = nullptr;
  }

 private:
  inline static Handle<Lightmaps> inUse;
};

}  // namespace dance
