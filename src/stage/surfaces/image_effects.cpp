/*
 * Draws a picture over what a camera shows, and carries a scene's settings to the places where
 * they take effect. ImageEffectsSetting writes the fog into the shared `fog` and copies the
 * overlay's values into a ScreenOverlayCS on the chosen camera, which it adds when needed. From
 * then on ScreenOverlayCS works by itself: after drawing it checks its shader and material, and
 * then covers the texture with them. Changed settings reach it only when they are applied again.
 */
#include "stage/surfaces/image_effects.h"

#include "engine/drawing/camera.h"
#include "engine/drawing/renderer.h"
#include "engine/layers.h"
#include "foundation/calls/script_calls.h"
#include "foundation/scene/shader_cache.h"

namespace dance {

// ---- a camera's overlay

static constexpr const char* overlayName = "Hidden/BlendModesOverlayOnly";

void ScreenOverlayCS::Start() {
  HOTFIX(Start);
  overlayShader = ShaderCache::FindShader(overlayName);
}

bool ScreenOverlayCS::CheckResources() {
  HOTFIX(CheckResources);
  // A second attempt, for the case that Start has not run yet or found no shader.
  if (!overlayShader) overlayShader = ShaderCache::FindShader(overlayName);
  if (!overlayShader) {
    engine_log::warning(owner().path() + ": the image effect ScreenOverlayCS is switched off, its shader is missing");
    set_enabled(false);
    return false;
  }
  // The material is kept from frame to frame, and made again only if somebody has exchanged the
  // shader.
  if (!overlayMaterial || overlayMaterial->shader != overlayShader) overlayMaterial = make<Material>(overlayShader);
  return true;
}

void ScreenOverlayCS::AfterDrawing() {
  HOTFIX(AfterDrawing);
  // The texture is tested first, so an overlay without a picture does not look for its shader and
  // is not switched off for lacking it.
  if (!texture || !CheckResources() || !overlayMaterial) return;
  overlayMaterial->SetVector("_UV_Transform", UV_Transform);
  overlayMaterial->SetFloat("_ColorIntensity", ColorIntensity);
  overlayMaterial->SetFloat("_AlphaIntensity", AlphaIntensity);
  overlayMaterial->SetTexture("_Overlay", texture);
  Renderer::cover(*texture, *overlayMaterial);
}

// ---- a scene's settings

void ImageEffectsSetting::ApplyFog() {
  HOTFIX(ApplyFog);
  bool low = false;
  ScriptCalls::CSCallLuaAs<bool>("GetPerformance", "IsLowPerformance", false, low);
  fog.on = m_EnableFog && !low;
  // Without m_EnableFog the colour, mode and distances stay as they were. On a slow device they
  // are still written, but the fog remains off.
  if (m_EnableFog) fog = {fog.on, m_FogColor, m_FogMode, m_FogDensity, m_FogStartDistance, m_FogEndDistance};
}

void ImageEffectsSetting::ApplyOverlay() {
  HOTFIX(ApplyOverlay);
  Camera* camera = Camera::get_main();
  constexpr struct {
    std::string_view layer, camera;
  } interface[] = {{"UI3DLayer", "/UI Root (2D)/UICamera3D"}, {"UI2DLayer", "/UI Root (2D)/UICamera"}};
  // An object on neither layer keeps the main camera, and so does one whose interface camera is
  // not found by its path.
  for (auto& each : interface)
    if (owner().get_layer() == layerByName(each.layer))
      if (const auto* object = SceneObject::find(each.camera)) camera = object->component<Camera>();
  if (!camera) return;

  auto* overlay = camera->owner().component<ScreenOverlayCS>();
  // A component is added only to show something. Settings without an overlay merely switch off one
  // that is already there.
  if (!overlay && m_EnableOverlay) overlay = &camera->owner().add<ScreenOverlayCS>();
  if (!overlay) return;
  // This also switches on again an overlay that had switched itself off, so its shader gets
  // another chance.
  overlay->set_enabled(m_EnableOverlay);
  if (!m_EnableOverlay) return;
  overlay->ColorIntensity = m_ColorIntensity;
  overlay->AlphaIntensity = m_AlphaIntensity;
  overlay->texture = m_OverlayTexture;
}

void ImageEffectsSetting::OnEnable() {
  HOTFIX(OnEnable);
  ApplyFog();
  ApplyOverlay();
}

void ImageEffectsSetting::OnDisable() {
  HOTFIX(OnDisable);
  fog.on = false;
  const auto* camera = Camera::get_main();
  if (auto* overlay = camera ? camera->owner().component<ScreenOverlayCS>() : nullptr) overlay->set_enabled(false);
}

MEMBERS(ScreenOverlayCS) {
  return {FIELD(ColorIntensity), FIELD(AlphaIntensity), FIELD(texture), FIELD(UV_Transform), FIELD(overlayShader),
          FIELD(overlayMaterial), METHOD(CheckResources), HIDDEN(Start), HIDDEN(AfterDrawing), HOST_CONSTRUCTOR};
}
MEMBERS(ImageEffectsSetting) {
  return {FIELD(m_EnableFog), FIELD(m_FogColor), FIELD(m_FogMode), FIELD(m_FogDensity), FIELD(m_FogStartDistance),
          FIELD(m_FogEndDistance), FIELD(m_EnableOverlay), FIELD(m_ColorIntensity), FIELD(m_AlphaIntensity),
          FIELD(m_OverlayTexture), METHOD(ApplyFog), METHOD(ApplyOverlay), HIDDEN(OnEnable), HIDDEN(OnDisable),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
