// A coloured light in the scene. The engine's own shaders have a fixed sun and ignore it.
#pragma once
#include "engine/component.h"
#include "engine/math.h"

namespace dance {

class Light : public Component {
  PLAIN_CLASS(Light, Component)
 public:
  Color color{1, 1, 1, 1};
};

}  // namespace dance
