/*
 * Fits particle effects to the interface and records starting positions for alignment.
 * UIParticleClip gathers in Start the materials that have the clip property; its Update projects
 * the panel's window onto the screen and passes the result to them when it has changed.
 * UIParticleAlign restarts a particle system whenever the object's scale changes noticeably.
 * UIComponentAlign only stores the first position and panel window in Awake.
 */
#include "ui/layout/place/particle_layout.h"

#include "engine/drawing/particles/particle_system.h"
#include "foundation/log/client_log.h"
#include "foundation/text/number_text.h"
#include "ui/layout/root/ui_auto_align_root.h"
#include "ui/layout/root/ui_root.h"
#include "ui/tools/global_script_instance_mgr.h"
#include "ui/tools/interface_assets.h"

namespace dance {

void UIParticleClip::Start() {
  HOTFIX(Start);
  m_Panel = owner().componentAbove<Panel>();
  if (m_Panel) m_PanelTrans = m_Panel->get_transform(), m_PanelParent = m_PanelTrans->get_parent();
  const auto take = [this](const Shared<Material>& material) {
    // Materials without the property are left out; if none remains, Start switches the component
    // off.
    if (material && material->HasProperty(m_ClipVarName)) m_listMaterials.push_back(material);
  };
  // The list refers to the renderers' own materials, so a range set in Update affects whatever
  // else uses them.
  for (auto* renderer : owner().componentsBelow<Renderer>()) {
    take(renderer->sharedMaterial);
    if (renderer->classInfo().is(classOf<MeshRenderer>()))
      std::ranges::for_each(static_cast<MeshRenderer*>(renderer)->partMaterials, take);
  }
  if (auto* layout = GlobalScriptInstanceMgr::Instance->get__UIAutoAlignRoot())
    m_fUIRootHeight = float(layout->GetRootHeight()), m_fUIRootWidth = float(layout->GetRootWidth());
  if (m_listMaterials.empty()) set_enabled(false);
}

Vector4 UIParticleClip::visiblePart() const {
  const auto* camera = InterfaceAssets::FindCameraForLayer(owner().get_layer());
  // Without a camera for this layer the whole screen counts as visible.
  if (!camera) return {-1, -1, 1, 1};
  const Vector4 window = m_Panel->clipRange;
  const Vector3 at = m_PanelTrans->get_localPosition();
  const Transform& space = m_PanelParent ? *m_PanelParent : *m_PanelTrans;
  const glm::vec4 middle =
      camera->toClip() * glm::vec4(glm::vec3(space.TransformPoint({window.x + at.x, window.y + at.y, at.z})), 1);
  // Dividing by w gives the window's centre in screen coordinates from -1 to 1.
  const glm::vec2 seen = glm::vec2(middle) / middle.w;
  // The size of the display in units of the design. It is only the design's own size if both have the same shape.
  const Vector2 whole = UIRoot::mRoots.empty() ? Vector2(m_fUIRootWidth, m_fUIRootHeight) : UIRoot::ScreenSize;
  // The screen is 2 units wide, so window size over whole size is already the half width: 512 of
  // 1024 gives 0.5 to each side of the centre. The lower limit of 1 prevents a division by zero.
  const glm::vec2 half(window.z / std::max(whole.x, 1.f), window.w / std::max(whole.y, 1.f));
  return {seen.x - half.x, seen.y - half.y, seen.x + half.x, seen.y + half.y};
}
void UIParticleClip::Update() {
  HOTFIX(Update);
  // visiblePart follows both handles without a check of its own, so they are tested here.
  if (m_listMaterials.empty() || !m_Panel || !m_PanelTrans || m_Panel->clipping == PanelClipping::None) return;
  m_ClipRange = visiblePart();
  const glm::vec4 moved = glm::vec4(m_ClipRange) - glm::vec4(m_LastSetRange);
  // Changes below about 0.00001 are skipped. Written as a negation, the test also skips a range
  // that is not a number, so that it never reaches the materials.
  if (!(glm::dot(moved, moved) >= 1e-10f)) return;
  m_LastSetRange = m_ClipRange;
  for (const auto& material : m_listMaterials)
    if (material) material->SetVector(m_ClipVarName, m_ClipRange);
}

void UIParticleAlign::Start() {
  HOTFIX(Start);
  // Read only while unknown: Update overwrites startSize with the scaled size, and reading that
  // back would apply the scale twice.
  if (auto* particles = owner().component<ParticleSystem>(); particles && m_StartSize < 0) m_StartSize = particles->startSize;
}
void UIParticleAlign::Update() {
  HOTFIX(Update);
  const float scale = get_transform()->get_lossyScale().x;
  // The initial -1 lets a first scale such as 1 through. Later changes under 0.01 are ignored,
  // since each accepted one restarts the effect.
  if (!(std::abs(scale - m_ScaleSize) >= 0.01f)) return;
  m_ScaleSize = scale;
  auto* particles = owner().component<ParticleSystem>();
  if (!particles || !(m_StartSize > 0)) return;
  // Particles already in the air have the old size, so they are removed before the restart. A
  // first size of 2 at scale 0.5 gives 1.
  particles->Clear();
  particles->startSize = m_StartSize * m_ScaleSize;
  particles->Play();
  ClientLog::Instance->LogWarning("UIParticleAlign!!!   " + Number(particles->startSize).toText());
}

void UIComponentAlign::Awake() {
  HOTFIX(Awake);
  OldObjectPos = get_transform()->get_localPosition();
  if (!Panel) return;
  // clipRange holds the window's centre in x and y and its size in z and w.
  OldPanelSize = {Panel->clipRange.z, Panel->clipRange.w};
  OldPanelCenter = {Panel->clipRange.x, Panel->clipRange.y};
}

MEMBERS(UIParticleClip) {
  return {HIDDEN_FIELD(m_Panel), HIDDEN_FIELD(m_PanelTrans), HIDDEN_FIELD(m_PanelParent), HIDDEN_FIELD(m_listMaterials),
          HIDDEN_FIELD(m_ClipRange), HIDDEN_FIELD(m_LastSetRange), HIDDEN_FIELD(m_fUIRootHeight), HIDDEN_FIELD(m_fUIRootWidth),
          HIDDEN(Start), HIDDEN(Update), HOST_CONSTRUCTOR};
}
MEMBERS(UIParticleAlign) {
  return {CARRIED_FIELD(m_StartSize), HIDDEN_FIELD(m_ScaleSize), HIDDEN(Start), HIDDEN(Update), HOST_CONSTRUCTOR};
}
MEMBERS(UIComponentAlign) {
  return {FIELD(Sprite), FIELD(Label), FIELD(Panel), HIDDEN_FIELD(OldObjectPos), HIDDEN_FIELD(OldPanelSize),
          HIDDEN_FIELD(OldPanelCenter), HIDDEN(Awake), HIDDEN(LateUpdate), HOST_CONSTRUCTOR};
}

}  // namespace dance
