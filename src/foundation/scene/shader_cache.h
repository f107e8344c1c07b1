// Shaders by name, which the game's scripts register when they start, and materials made with them.
#pragma once
#include "engine/binding/map.h"
#include "engine/drawing/material.h"

namespace dance {

struct ShaderCache {
  CLASS(ShaderCache, void)
 public:
  /// Null for a name that was never registered.
  static Shared<Shader> FindShader(std::string szShaderName);
  static void CashShader(std::string szShaderName, Shared<Shader> shader);
  static std::string GetUITextureShader(bool hasAlphaTexture, int circleStyle);
  static std::string GetUIRenderTextureShader();
  /// Copies a material, or makes one with a shader; null for anything else.
  static Shared<Material> CreateMaterial(Object* object);

 private:
  inline static const auto mapAllShader = make<Map>();
};

}  // namespace dance
