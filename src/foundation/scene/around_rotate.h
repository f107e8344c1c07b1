// Turns an object: around the upward line through another one, or on the spot.
#pragma once
#include "engine/transform.h"

namespace dance {

class AroundRotate : public Component {
  PLAIN_CLASS(AroundRotate, Component)
 public:
  Handle<Transform> axis;
  float rotateSpeed = 2;  // degrees per second
  void Update() override;
};

}  // namespace dance
