// A text on the screen or in the world. In a scene file:
//
//   {"class": "Label", "text": "更新中", "fontSize": 28, "color": [1, 1, 1, 1], "width": 600, "alignment": "Left"}
//
// The object's place is the text's centre. In the world, scale the object down: one unit is one pixel of the font.
#pragma once
#include "engine/drawing/font.h"
#include "engine/drawing/renderer.h"

namespace dance {

class Label : public Renderer {
  PLAIN_CLASS(Label, Renderer)
 public:
  std::string text;
  Shared<Font> font;  // null for the standard one
  int fontSize = 24;
  Color color{1, 1, 1, 1};
  float width = 0;  // longer lines are broken; 0 for no limit
  TextAlignment alignment = TextAlignment::Center;

  int queue() const override;
  void draw(const Camera& camera) override;

 private:
  struct Laid {
    std::string text;
    Font* font = nullptr;
    int version = 0, fontSize = 0;
    float width = 0;
    TextAlignment alignment = TextAlignment::Center;
    bool operator==(const Laid&) const = default;
  };
  Laid laid_;
  Shared<Mesh> letters_ = make<Mesh>();
};

}  // namespace dance
