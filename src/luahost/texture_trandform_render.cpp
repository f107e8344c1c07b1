/*
 * Has the camera render the source through the material into a temporary target, then reads those
 * pixels back into a new picture.
 */
#include "luahost/texture_trandform_render.h"

namespace dance {

std::string TextureTrandformRender::GetLuaScript() {
  HOTFIX(GetLuaScript);
  return "TextureTrandformRender";
}

Shared<Picture> TextureTrandformRender::DoRender(Shared<Texture> texSrc, int destWidth, int destHeight) {
  HOTFIX(DoRender, texSrc, destWidth, destHeight);
  if (!texSrc || !m_RenderCamera || !ColorMaterial) return nullptr;
  const auto result = make<Picture>(destWidth, destHeight, PictureFormat::RGB24);
  const auto target = make<RenderTarget>(destWidth, destHeight);
  ColorMaterial->texture = texSrc;
  m_RenderCamera->target = target;
  m_RenderCamera->Render();
  // The target belongs to this call, so the camera must not keep it.
  m_RenderCamera->target = nullptr;
  m_RenderCamera->set_enabled(false);

  // ReadTarget reads the active target. Ours is active for that step alone, then the earlier one
  // returns.
  const Handle<RenderTarget> before = RenderTarget::get_active();
  RenderTarget::set_active(target);
  result->ReadTarget(0, 0, destWidth, destHeight);
  RenderTarget::set_active(before);
  result->Apply();
  return result;
}

MEMBERS(TextureTrandformRender) {
  return {METHOD(DoRender), HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), FIELD(m_RenderCamera), FIELD(ColorMaterial),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
