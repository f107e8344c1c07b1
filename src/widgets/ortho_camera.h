// Keeps its camera at the size where one unit is one pixel.
#pragma once
#include "engine/drawing/camera.h"

namespace dance {

class OrthoCamera : public Component {
  PLAIN_CLASS(OrthoCamera, Component)
 public:
  void Update() override;
};

}  // namespace dance
