// A picture deep in an animated tree, such as one that hangs on a joint. It calculates its own matrix to the panel.
#pragma once
#include "ui/textures/ui_texture.h"

namespace dance {

class UITextureJoint : public UITexture {
  CLASS(UITextureJoint, UITexture)
 public:
  UITextureJoint() { HOTFIX_NEW(); }
  bool UpdateGeometry(Matrix worldToPanel, bool parentMoved, bool generateNormals) override;
  Matrix GetLocalToPanelMatrix();

 protected:
  Matrix toPanel() override { return GetLocalToPanelMatrix(); }
};

}  // namespace dance
