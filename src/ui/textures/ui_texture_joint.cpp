/*
 * Works out the matrix from the picture to its panel from their two transforms, while
 * UpdateGeometry passes its arguments on to UITexture unchanged.
 */
#include "ui/textures/ui_texture_joint.h"

#include "widgets/panel.h"

namespace dance {

bool UITextureJoint::UpdateGeometry(Matrix worldToPanel, bool parentMoved, bool generateNormals) {
  HOTFIX(UpdateGeometry, worldToPanel, parentMoved, generateNormals);
  return UITexture::UpdateGeometry(worldToPanel, parentMoved, generateNormals);
}
Matrix UITextureJoint::GetLocalToPanelMatrix() {
  HOTFIX(GetLocalToPanelMatrix);
  const auto* panel = get_panel();
  // Without a panel there is nothing to relate to, so the matrix to the world serves instead.
  if (!panel) return get_transform()->worldMatrix();
  return get_transform()->matrixBelow(*panel->get_transform());
}

MEMBERS(UITextureJoint) {
  return {METHOD(UpdateGeometry), BASE_CALL(UpdateGeometry), METHOD(GetLocalToPanelMatrix), HOST_CONSTRUCTOR};
}

}  // namespace dance
