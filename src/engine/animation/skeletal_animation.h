// The data of a flat figure with a skeleton: how long its movements are, and its pictures. Nothing plays such figures; scripts
// only ask about them.
#pragma once
#include "engine/component.h"
#include "engine/drawing/material.h"

namespace dance {

class SkeletalAnimation : public Component {
  PLAIN_CLASS(SkeletalAnimation, Component)
 public:
  std::vector<float> durations;  // in seconds
  std::vector<Shared<Material>> materials;
};

}  // namespace dance
