// Draws a picture through a camera and a material of its own, and gives the result as a new picture: photos are cut and
// turned this way.
#pragma once
#include "engine/drawing/camera.h"
#include "engine/drawing/material.h"
#include "luahost/lua_behaviour.h"

namespace dance {

class TextureTrandformRender : public LuaBehaviour {
  CLASS(TextureTrandformRender, LuaBehaviour)
 public:
  TextureTrandformRender() { HOTFIX_NEW(); }
  Handle<Camera> m_RenderCamera;
  Shared<Material> ColorMaterial;

  /// Null without a source, a camera or a material.
  Shared<Picture> DoRender(Shared<Texture> texSrc, int destWidth, int destHeight);

 protected:
  std::string GetLuaScript() override;
};

}  // namespace dance
