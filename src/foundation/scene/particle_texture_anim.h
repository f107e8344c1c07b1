// Shows one frame of a sprite sheet on the object's material. Frames are counted from left to right, from the top row down.
#pragma once
#include "engine/component.h"
#include "engine/drawing/material.h"

namespace dance {

class ParticleTextureAnim : public Component {
  PLAIN_CLASS(ParticleTextureAnim, Component)
 public:
  int xCount = 0, yCount = 0;  // columns and rows of the sheet
  int maxCount = 0;            // after this many frames the first one follows again; 0 for no limit

  void Start() override;
  void SetTextureIndex(int index);

 private:
  Shared<Material> m_Material;
};

}  // namespace dance
