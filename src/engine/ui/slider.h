// A bar that shows how far something has come, from 0 to 1. In a scene file:
//
//   {"class": "Slider", "width": 600, "height": 16, "color": [0.2, 0.2, 0.3, 1], "barColor": [1, 0.4, 0.7, 1], "value": 0.5}
#pragma once
#include "engine/ui/image.h"

namespace dance {

class Slider : public Image {
  PLAIN_CLASS(Slider, Image)
 public:
  Color barColor{1, 0.4f, 0.7f, 1};

  float get_value() const { return value_; }
  void set_value(float value) { value_ = value > 0 ? std::min(value, 1.f) : 0; }
  void draw(const Camera& camera) override;

 private:
  float value_ = 0;
};

}  // namespace dance
