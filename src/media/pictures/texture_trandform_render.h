// Draws a picture with its own camera and material, and returns the result as a new picture. This cuts and turns photos.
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

  /// Draws with the corners, offset and rotation that the last call of a function below has set. Null without a source, a
  /// camera or a material, and for an impossible size.
  Shared<Picture> DoRender(Shared<Texture> texSrc, int destWidth, int destHeight);
  /// Returns the whole source in another size.
  Shared<Picture> TransformTexture2D(Shared<Texture> texSrc, int destWidth, int destHeight);
  /// Returns the part of a picture inside a rectangle. `vTextureSize` is the size at which the picture is displayed;
  /// `clipRange` is the rectangle's centre, relative to the picture's, and its size.
  Shared<Picture> TransformTexture2DStretch(Shared<Texture> texSrc, Vector2 vTextureSize, Vector4 clipRange, bool isRotate,
                                            float fRotate, int destWidth, int destHeight);

  void AfterDrawing() override;

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "TextureTrandformRender"; }
  void InitLuaFunc() override;
  void Dispose() override;

 private:
  // Opposite corners of the picture, as fractions of the result's width and height. Corners that mirror each other about 0
  // count from the result's middle and are moved by the offset; others count from its lower left corner.
  Vector2 m_Pos0, m_Pos1, m_Offset;
  float m_Rotate = 0;  // degrees, to the left

  LuaFuncParamLuaTable1 luaOnPostRender;
  Shared<Texture> source_;        // while it is drawn
  Shared<RenderTarget> target_;   // kept, as the next result often has the same size
};

}  // namespace dance
