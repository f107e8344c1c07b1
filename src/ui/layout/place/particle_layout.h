// Fits particles into the interface: they are clipped where their list ends, and scaled with the interface. In a scene file, on
// an effect inside a scrolling panel:
//
//   {"class": "ParticleSystem", "sharedMaterial": {"class": "Material", "shaderName": "Particles/Clipped", ...}},
//   {"class": "UIParticleClip"}
#pragma once
#include "ui/text/label/ui_label.h"
#include "widgets/panel.h"
#include "widgets/sprites/sprite.h"

namespace dance {

class UIParticleClip : public Component {
  CLASS(UIParticleClip, Component)
 public:
  UIParticleClip() { HOTFIX_NEW(); }
  void Start() override;
  void Update() override;

 private:
  Vector4 visiblePart() const;

  static constexpr const char* m_ClipVarName = "_ClipRange";
  Handle<Panel> m_Panel;
  Handle<Transform> m_PanelTrans, m_PanelParent;
  std::vector<Shared<Material>> m_listMaterials;
  // Left, bottom, right and top; the screen goes from -1 to 1.
  Vector4 m_ClipRange, m_LastSetRange{100, 100, 100, 100};
  float m_fUIRootHeight = 640, m_fUIRootWidth = 1024;
};

class UIParticleAlign : public Component {
  CLASS(UIParticleAlign, Component)
 public:
  UIParticleAlign() { HOTFIX_NEW(); }
  void Start() override;
  void Update() override;

 private:
  float m_StartSize = -1, m_ScaleSize = -1;  // below 0: not known yet
};

/// Remembers where the object and its panel were at first, for the script that aligns them.
class UIComponentAlign : public Component {
  CLASS(UIComponentAlign, Component)
 public:
  UIComponentAlign() { HOTFIX_NEW(); }
  Handle<dance::Sprite> Sprite;
  Handle<UILabel> Label;
  Handle<dance::Panel> Panel;
  void Awake() override;
  void LateUpdate() override { HOTFIX(LateUpdate); }

 private:
  Vector3 OldObjectPos;
  Vector2 OldPanelSize, OldPanelCenter;
};

}  // namespace dance
