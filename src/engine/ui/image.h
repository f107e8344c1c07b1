// A picture on the screen or in the world. In a scene file:
//
//   {"class": "Image", "picture": "@logo.png", "width": 200, "height": 100, "color": [1, 1, 1, 0.5]}
//   {"class": "Image", "color": [0, 0, 0, 1], "fills": true}
//
// The object's place is the picture's centre. Screen elements need an orthographic camera, see drawing/camera.h.
#pragma once
#include "engine/drawing/renderer.h"

namespace dance {

class Image : public Renderer {
  PLAIN_CLASS(Image, Renderer)
 public:
  Shared<Texture> picture;  // null for a plain colour
  Color color{1, 1, 1, 1};
  float width = 100, height = 100;
  bool fills = false;  // covers the whole view, with the picture's own proportions

  int queue() const override;
  void draw(const Camera& camera) override;
  bool covers(Vector2 point) const override;

 protected:
  void drawPart(const Camera& camera, const Rect& part, Color color, Texture* texture) const;
};

}  // namespace dance
