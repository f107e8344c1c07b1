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

  /// With the geometry of the last operation. Null without a source, a camera or a material, and for a size that no picture
  /// has.
  Shared<Picture> DoRender(Shared<Texture> texSrc, int destWidth, int destHeight);
  /// All of the source.
  Shared<Picture> TransformTexture2D(Shared<Texture> texSrc, int destWidth, int destHeight);
  /// What of a shown picture lies in a rectangle: `vTextureSize` is the size at which it is shown, `clipRange` the rectangle's
  /// centre and size, seen from the picture's centre.
  Shared<Picture> TransformTexture2DStretch(Shared<Texture> texSrc, Vector2 vTextureSize, Vector4 clipRange, bool isRotate,
                                            float fRotate, int destWidth, int destHeight);

  void AfterDrawing() override;

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "TextureTrandformRender"; }
  void InitLuaFunc() override;
  void Dispose() override;

 private:
  // Opposite corners of the picture, in widths and heights of the result. Those that lie opposite each other about 0 are seen
  // from the result's middle and take the offset, others from its lower left corner.
  Vector2 m_Pos0, m_Pos1, m_Offset;
  float m_Rotate = 0;  // degrees, to the left

  LuaFuncParamLuaTable1 luaOnPostRender;
  Shared<Texture> source_;        // while it is drawn
  Shared<RenderTarget> target_;   // of the last result; the next one often has its size
};

}  // namespace dance
