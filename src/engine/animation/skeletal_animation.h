// What a flat figure with a skeleton is made of: how long its movements are, and its pictures. There is no player for such
// figures, only answers to the questions about them.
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
