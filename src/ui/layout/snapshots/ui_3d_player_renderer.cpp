/*
 * Provides the one renderer instance that other code asks for, and registers its script class.
 * get_instance fills m_Instance when it is empty, whereas registered leaves it empty.
 */
#include "ui/layout/snapshots/ui_3d_player_renderer.h"

namespace dance {

UI3DPlayerRenderer* UI3DPlayerRenderer::get_instance() {
  HOTFIX_STATIC(get_instance);
  if (!m_Instance) {
    auto& idle = SceneObject::create("UI3DPlayerRenderer");
    // Switched off before the component is added, so that the component joins an inactive object.
    idle.SetActive(false);
    idle.keepAlive();
    m_Instance = static_cast<UI3DPlayerRenderer*>(idle.add(*ClassRegistry::find("UI3DPlayerRenderer")));
  }
  return m_Instance;
}
UI3DPlayerRenderer* UI3DPlayerRenderer::registered() {
  // If a script has replaced get_instance, its answer counts. Otherwise the handle is read
  // directly, which creates nothing.
  return slot<UI3DPlayerRenderer, "get_instance"> ? get_instance() : m_Instance.get();
}

MemberList UI3DPlayerRenderer::members() {
  return {READONLY(instance), READONLY(Player3DCameraInitPos), READONLY(Player3DCameraInitRot), READONLY(Player3DCameraInitSca),
          READONLY(Player3DCameraTrans), HIDDEN_FIELD(m_Instance), DESIGNED_FIELD(BackCamera), DESIGNED_FIELD(Player3DCamera),
          DESIGNED_FIELD(TextureWidth), DESIGNED_FIELD(TextureHeight), HIDDEN_FIELD(m_InitPos), HIDDEN_FIELD(m_InitRot),
          HIDDEN_FIELD(m_InitSca), HIDDEN_FIELD(m_RenderTarget)};
}

static const ScriptClass playerRenderer{.name = "UI3DPlayerRenderer", .base = extends<UI3DPlayerRenderer>()};

}  // namespace dance
