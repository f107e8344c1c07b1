/*
 * Keeps one render target for the whole scene and hands it to those who draw it and those who show
 * it. A ScreenToObject makes it right before its own renderer is drawn, puts it into that
 * renderer's material and passes it to the main camera's ScreenToTexture. Each UseScreenTexture
 * compares the shared target with the one it showed last, and so notices a new or removed one by
 * itself. Disabling or destroying a ScreenToObject removes the target for all of them.
 */
#include "stage/surfaces/screen_texture.h"

#include <bit>

#include "engine/drawing/camera.h"
#include "engine/scene_object.h"

namespace dance {

namespace {

bool shows(const Renderer* renderer) { return renderer && renderer->sharedMaterial && renderer->get_enabled(); }

/// Shows the texture on every surface that has the renderer's material.
void show(const Renderer* renderer, const Shared<RenderTarget>& texture) {
  // A material without this property is left alone.
  if (renderer && renderer->sharedMaterial && renderer->sharedMaterial->HasProperty("_MainTex"))
    renderer->sharedMaterial->SetTexture("_MainTex", texture);
}

}  // namespace

void ScreenToTexture::SetParam(SceneObject* Obj, Shared<RenderTarget> Tex, float Time1, float Time2) {
  HOTFIX(SetParam, Obj, Tex, Time1, Time2);
  TargetObject = Obj;
  TargetTexture = std::move(Tex);
  UpdateTime = Time1;
  UpdateTime2 = Time2;
  // With a Time1 of 2 this is 1.9, just short of a full interval.
  fFrameTime = Time1 - 0.1f;
}

Shared<RenderTarget> ScreenToObject::GetRenderTexture() {
  HOTFIX_STATIC(GetRenderTexture);
  return m_RenderTarget;
}

void ScreenToObject::CreateRenderTarget() {
  HOTFIX(CreateRenderTarget);
  // This runs before each drawing, so it has to be cheap when nothing has changed. It works
  // because the rounded size is written back below: 300 becomes 512 once, and 512 equals the old
  // size from then on.
  if (m_RenderTarget && m_OldRenderTargetSize == m_TextureSize) return;
  // Clamping comes first, as a negative number would turn into a huge unsigned one. Zero and less
  // give 1.
  m_TextureSize = int(std::bit_ceil(unsigned(std::clamp(m_TextureSize, 1, Texture::largestSide))));
  SceneObject::destroyAtOnce(m_RenderTarget);
  m_RenderTarget = make<RenderTarget>(m_TextureSize, m_TextureSize);
  m_RenderTarget->name = "__SceneTexture" + std::to_string(HandleTable::placeOf(*this));
  m_OldRenderTargetSize = m_TextureSize;
  tell(m_RenderTarget);
  show(TheRender, m_RenderTarget);
}

void ScreenToObject::DestroyRenderTarget() {
  HOTFIX(DestroyRenderTarget);
  // The shared field is emptied before the target is destroyed, so GetRenderTexture no longer
  // hands it out.
  SceneObject::destroyAtOnce(std::exchange(m_RenderTarget, nullptr));
  tell(nullptr);
}

// Without a texture the target object is cleared too. If there is no main camera, or it has no
// ScreenToTexture, nobody is told.
void ScreenToObject::tell(Shared<RenderTarget> texture) {
  const auto* camera = Camera::get_main();
  if (auto* filled = camera ? camera->owner().component<ScreenToTexture>() : nullptr)
    filled->SetParam(texture ? &owner() : nullptr, texture, m_UpdateTime1, m_UpdateTime2);
}

void ScreenToObject::Start() {
  HOTFIX(Start);
  TheRender = owner().component<Renderer>();
}
void ScreenToObject::BeforeDrawn() {
  HOTFIX(BeforeDrawn);
  // A renderer that is off or has no material does not cause a picture to be made.
  if (shows(TheRender)) CreateRenderTarget();
}
void ScreenToObject::OnDisable() {
  HOTFIX(OnDisable);
  DestroyRenderTarget();
}
void ScreenToObject::OnDestroy() {
  HOTFIX(OnDestroy);
  DestroyRenderTarget();
}

void UseScreenTexture::Start() {
  HOTFIX(Start);
  TheRender = owner().component<Renderer>();
}
void UseScreenTexture::BeforeDrawn() {
  HOTFIX(BeforeDrawn);
  const auto texture = ScreenToObject::GetRenderTexture();
  // The material is touched only when the picture has changed, which includes its removal. A
  // change missed while the renderer is off is made up for later, as m_RenderTarget still holds
  // the old one.
  if (!shows(TheRender) || texture == m_RenderTarget) return;
  m_RenderTarget = texture;
  show(TheRender, texture);
}

MEMBERS(ScreenToTexture) {
  return {FIELD(TargetObject), FIELD(TargetTexture), FIELD(UpdateTime), FIELD(UpdateTime2), FIELD(fFrameTime), FIELD(iChange),
          METHOD(SetParam), HOST_CONSTRUCTOR};
}
MEMBERS(ScreenToObject) {
  return {FIELD(m_TextureSize), FIELD(m_UpdateTime1), FIELD(m_UpdateTime2), FIELD(TheRender), METHOD(GetRenderTexture),
          METHOD(CreateRenderTarget), METHOD(DestroyRenderTarget), HIDDEN(Start), HIDDEN(BeforeDrawn), HIDDEN(OnDisable),
          HIDDEN(OnDestroy), HIDDEN_FIELD(m_RenderTarget), HIDDEN_FIELD(m_OldRenderTargetSize), HOST_CONSTRUCTOR};
}
MEMBERS(UseScreenTexture) {
  return {FIELD(m_RenderTarget), FIELD(TheRender), HIDDEN(Start), HIDDEN(BeforeDrawn), HOST_CONSTRUCTOR};
}

}  // namespace dance
