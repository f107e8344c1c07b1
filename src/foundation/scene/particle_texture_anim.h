// Shows one frame of a sheet of pictures on the object's material. Frames run to the right, then down from the top row.
#pragma once
#include "engine/component.h"
#include "engine/drawing/material.h"

namespace dance {

class ParticleTextureAnim : public Component {
  PLAIN_CLASS(ParticleTextureAnim, Component)
 public:
  int xCount = 0, yCount = 0;  // frames side by side, and rows
  int maxCount = 0;            // after so many the first one follows; 0 for no limit

  void Start() override;
  void SetTextureIndex(int index);

 private:
  Shared<Material> m_Material;
};

}  // namespace dance
