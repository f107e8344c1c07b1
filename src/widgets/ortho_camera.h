// Keeps its camera so that a unit is a pixel.
#pragma once
#include "engine/drawing/camera.h"

namespace dance {

class OrthoCamera : public Component {
  PLAIN_CLASS(OrthoCamera, Component)
 public:
  void Update() override;
};

}  // namespace dance
