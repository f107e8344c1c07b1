/*
 * Keeps shaders in one static map under their names, chooses shader names from drawing options,
 * and makes materials. The choosing functions return only a name, which leads to a shader through
 * FindShader once CashShader has stored one under it.
 */
#include "foundation/scene/shader_cache.h"

namespace dance {

Shared<Shader> ShaderCache::FindShader(std::string szShaderName) {
  HOTFIX_STATIC(FindShader, szShaderName);
  return mapAllShader->find(szShaderName).object<Shader>();
}

void ShaderCache::CashShader(std::string szShaderName, Shared<Shader> shader) {
  HOTFIX_STATIC(CashShader, szShaderName, shader);
  // An empty name or a null shader is dropped silently, and the map stays as it was.
  if (!szShaderName.empty() && shader) mapAllShader->set_Item(szShaderName, shader);
}

std::string ShaderCache::GetUITextureShader(bool hasAlphaTexture, int circleStyle) {
  HOTFIX_STATIC(GetUITextureShader, hasAlphaTexture, circleStyle);
  // The circle style decides first, so hasAlphaTexture counts only for styles other than 1 and 2.
  if (circleStyle == 2) return "Unlit/Transparent Colored Center Circle";
  if (circleStyle == 1) return "Unlit/Transparent Colored Circle";
  return hasAlphaTexture ? "Unlit/Transparent Colored2" : "Unlit/Transparent Colored";
}

std::string ShaderCache::GetUIRenderTextureShader() {
  HOTFIX_STATIC(GetUIRenderTextureShader);
  return "Unlit/Transparent Colored (RenderTexture)";
}

Shared<Material> ShaderCache::CreateMaterial(Object* object) {
  HOTFIX_STATIC(CreateMaterial, object);
  // The class must match exactly, which also makes the static_cast valid. An object of a derived
  // class ends at null.
  if (object && &object->classInfo() == &classOf<Material>()) return static_cast<Material*>(object)->Copy();
  if (object && &object->classInfo() == &classOf<Shader>())
    return make<Material>(Shared<Shader>(static_cast<Shader*>(object)));
  return nullptr;
}

MemberList ShaderCache::members() {
  return {METHOD(FindShader), METHOD(CashShader), METHOD(GetUITextureShader),
          METHOD(GetUIRenderTextureShader), METHOD(CreateMaterial),
          HIDDEN_FIELD(mapAllShader)};
}

}  // namespace dance
