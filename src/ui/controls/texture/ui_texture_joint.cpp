/*
 * Forwards geometry updates and the request for the panel matrix to UITexture, after a HOTFIX
 * point in each method, and registers both methods and the base call of UpdateGeometry.
 */
#include "ui/controls/texture/ui_texture_joint.h"

namespace dance {

bool UITextureJoint::UpdateGeometry(Matrix worldToPanel, bool parentMoved, bool generateNormals) {
  HOTFIX(UpdateGeometry, worldToPanel, parentMoved, generateNormals);
  return UITexture::UpdateGeometry(worldToPanel, parentMoved, generateNormals);
}
Matrix UITextureJoint::GetLocalToPanelMatrix() {
  HOTFIX(GetLocalToPanelMatrix);
  return UITexture::toPanel();
}

MEMBERS(UITextureJoint) {
  return {METHOD(UpdateGeometry), BASE_CALL(UpdateGeometry), METHOD(GetLocalToPanelMatrix), HOST_CONSTRUCTOR};
}

}  // namespace dance
