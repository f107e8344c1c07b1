// Turns an object around another one's upward axis, or on the spot.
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
