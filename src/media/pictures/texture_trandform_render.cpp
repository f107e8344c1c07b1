/*
 * Redraws a texture at another size, optionally cropped, moved and turned, and returns the pixels
 * as a new picture. The transforming methods set the corners and angle, then DoRender renders the
 * camera into an off-screen target and reads that back. The drawing itself happens in
 * AfterDrawing, in the middle of that render, so the two share the source through source_, which
 * is set only meanwhile.
 */
#include "media/pictures/texture_trandform_render.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/binding/operation.h"
#include "engine/drawing/renderer.h"
#include "luahost/facades/engine_ex.h"

namespace dance {

Shared<Picture> TextureTrandformRender::DoRender(Shared<Texture> texSrc, int destWidth, int destHeight) {
  HOTFIX(DoRender, texSrc, destWidth, destHeight);
  if (!texSrc || !m_RenderCamera || !ColorMaterial) return nullptr;
  if (std::min(destWidth, destHeight) < 1 || std::max(destWidth, destHeight) > Texture::largestSide) return nullptr;
  const auto result = make<Picture>();  // needs no clearing, as ReadTarget overwrites every pixel
  result->Resize(destWidth, destHeight, PictureFormat::RGB24, Bytes(4 * std::size_t(destWidth) * std::size_t(destHeight)));
  // The target is kept between calls and made anew only when the size differs.
  if (!target_ || target_->get_width() != destWidth || target_->get_height() != destHeight)
    target_ = make<RenderTarget>(destWidth, destHeight, false);
  ColorMaterial->texture = source_ = texSrc;
  m_RenderCamera->target = target_;
  m_RenderCamera->Render();
  source_ = nullptr;
  // Checked again, because scripts can run during the render and may have destroyed the camera.
  if (m_RenderCamera) {
    m_RenderCamera->target = nullptr;
    m_RenderCamera->set_enabled(false);
  }

  const Handle<RenderTarget> before = RenderTarget::get_active();
  RenderTarget::set_active(target_);
  result->ReadTarget(0, 0, destWidth, destHeight);
  RenderTarget::set_active(before);
  result->Apply();
  return result;
}

void TextureTrandformRender::AfterDrawing() {
  HOTFIX(AfterDrawing);
  if (luaOnPostRender) return luaOnPostRender(scriptEnv);
  if (!source_ || !ColorMaterial) return;
  const glm::vec2 one = m_Pos0, other = m_Pos1, size = other - one;
  // Corners that mirror each other around 0 take the middle from m_Offset. Others give it
  // themselves: (0, 0) and (1, 1) have the middle 0.5, less 0.5 is 0, and the size 1, so the
  // source fills the target.
  const bool fromMiddle = one == -other;
  const glm::vec2 middle = fromMiddle ? glm::vec2(m_Offset) : (one + other) / 2.f - 0.5f;
  const auto moved = glm::translate(glm::mat4(1), glm::vec3(middle, 0));
  const auto turned = glm::rotate(moved, glm::radians(m_Rotate), glm::vec3(0, 0, 1));
  // The product works from right to left: the source is scaled, then turned around its own middle,
  // then moved.
  Renderer::cover(*source_, *ColorMaterial, glm::scale(turned, glm::vec3(size, 1)));
}

Shared<Picture> TextureTrandformRender::TransformTexture2D(Shared<Texture> texSrc, int destWidth, int destHeight) {
  HOTFIX(TransformTexture2D, texSrc, destWidth, destHeight);
  m_Rotate = 0;
  m_Pos0 = {0, 0}, m_Pos1 = {1, 1};
  return DoRender(texSrc, destWidth, destHeight);
}

Shared<Picture> TextureTrandformRender::TransformTexture2DStretch(Shared<Texture> texSrc, Vector2 vTextureSize,
                                                                  Vector4 clipRange, bool isRotate, float fRotate,
                                                                  int destWidth, int destHeight) {
  HOTFIX(TransformTexture2DStretch, texSrc, vTextureSize, clipRange, isRotate, fRotate, destWidth, destHeight);
  if (clipRange.z == 0 || clipRange.w == 0) return nullptr;  // an empty rectangle
  // Half the texture's size as a share of the clip rectangle: 200 by 100 in a clip of 100 by 100
  // gives 1 and 0.5, so the corners are (-1, -0.5) and (1, 0.5), and the source is drawn twice as
  // wide as the target. isRotate swaps the two shares; the angle comes from fRotate.
  const float across = 0.5f * vTextureSize.x / clipRange.z, up = 0.5f * vTextureSize.y / clipRange.w;
  m_Pos1 = isRotate ? Vector2(up, across) : Vector2(across, up);
  m_Pos0 = {-m_Pos1.x, -m_Pos1.y};
  m_Offset = {-clipRange.x / clipRange.z, -clipRange.y / clipRange.w};
  m_Rotate = fRotate;
  return DoRender(texSrc, destWidth, destHeight);
}

void TextureTrandformRender::InitLuaFunc() {
  HOTFIX(InitLuaFunc);
  Super::InitLuaFunc();
  bind(luaOnPostRender, "OnPostRender");
}
void TextureTrandformRender::Dispose() {
  HOTFIX(Dispose);
  Super::Dispose();
  luaOnPostRender = {};
}

MEMBERS(TextureTrandformRender) {
  return {METHOD(DoRender), METHOD(TransformTexture2D), METHOD(TransformTexture2DStretch), FIELD(m_RenderCamera),
          FIELD(ColorMaterial), HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HIDDEN(InitLuaFunc), BASE_CALL(InitLuaFunc),
          HIDDEN(Dispose), BASE_CALL(Dispose), HIDDEN(AfterDrawing), HIDDEN_FIELD(m_Pos0), HIDDEN_FIELD(m_Pos1),
          HIDDEN_FIELD(m_Offset), HIDDEN_FIELD(m_Rotate), HOST_CONSTRUCTOR};
}
static const Extension ofEngine(classOf<EngineEx>(), [] {
  using Self = TextureTrandformRender;
  // Scripts can also reach DoRender as CSDoRender on EngineEx.
  return MemberList{OPERATION(CSDoRender, &Self::DoRender)};
});

}  // namespace dance
