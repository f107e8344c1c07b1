// Draws a player's avatar into a texture for the screen. Scripts do the drawing. This class only holds their settings, and
// the place where the avatar's camera was at first.
#pragma once
#include "engine/drawing/camera.h"
#include "engine/drawing/texture.h"
#include "luahost/script_class.h"

namespace dance {

class UI3DPlayerRenderer : public LuaBehaviourUpdate {
  CLASS(UI3DPlayerRenderer, LuaBehaviourUpdate)
 public:
  /// The instance that scripts have set, or else an idle one that is created here.
  static UI3DPlayerRenderer* get_instance();
  /// The same, but doesn't create an idle one: null if there is no instance.
  static UI3DPlayerRenderer* registered();

  Vector3 get_Player3DCameraInitPos() { HOTFIX(get_Player3DCameraInitPos); return m_InitPos; }
  Quaternion get_Player3DCameraInitRot() { HOTFIX(get_Player3DCameraInitRot); return m_InitRot; }
  Vector3 get_Player3DCameraInitSca() { HOTFIX(get_Player3DCameraInitSca); return m_InitSca; }
  Transform* get_Player3DCameraTrans() {
    HOTFIX(get_Player3DCameraTrans);
    return Player3DCamera ? Player3DCamera->get_transform() : nullptr;
  }

 private:
  inline static Handle<UI3DPlayerRenderer> m_Instance;
  Handle<Camera> BackCamera, Player3DCamera;
  int TextureWidth = 512, TextureHeight = 512;
  Vector3 m_InitPos, m_InitSca;
  Quaternion m_InitRot;
  Shared<RenderTarget> m_RenderTarget;
};

}  // namespace dance
