// What lies over a whole scene: its fog, and a picture that tints what a camera has drawn. In a scene file:
//
//   {"class": "ImageEffectsSetting", "m_EnableFog": true, "m_FogColor": [0.1, 0.1, 0.3, 1], "m_FogEndDistance": 60}
//   {"class": "ImageEffectsSetting", "m_EnableOverlay": true, "m_OverlayTexture": "@sunset.png"}
//
// The picture belongs to the main camera, or if the component's object is on an interface layer, to that layer's camera.
#pragma once
#include "engine/drawing/fog.h"
#include "engine/drawing/material.h"
#include "engine/scene_object.h"

namespace dance {

/// Belongs on a camera's object. It switches itself off when its shader is missing.
class ScreenOverlayCS : public Component {
  CLASS(ScreenOverlayCS, Component)
 public:
  ScreenOverlayCS() { HOTFIX_NEW(); }
  float ColorIntensity = 0.05f, AlphaIntensity = 0.7f;
  Shared<Texture> texture;
  Vector4 UV_Transform{1, 0, 0, 1};  // turns and scales the picture: a matrix of two rows
  Shared<Shader> overlayShader;
  Shared<Material> overlayMaterial;

  bool CheckResources();

  void Start() override;
  void AfterDrawing() override;
};

/// Takes effect when it is enabled, and when scripts apply it.
class ImageEffectsSetting : public Component {
  CLASS(ImageEffectsSetting, Component)
 public:
  ImageEffectsSetting() { HOTFIX_NEW(); }
  bool m_EnableFog = false;
  Color m_FogColor{0.5f, 0.5f, 0.5f, 1};
  FogMode m_FogMode = FogMode::Linear;
  float m_FogDensity = 1;
  float m_FogStartDistance = 5, m_FogEndDistance = 10;
  bool m_EnableOverlay = false;
  float m_ColorIntensity = 0.05f, m_AlphaIntensity = 0.7f;
  Shared<Texture> m_OverlayTexture;

  void ApplyFog();
  void ApplyOverlay();

  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace dance
