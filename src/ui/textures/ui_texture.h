// Shows one picture: a photo, an avatar, an item's icon. In a scene file:
//
//   {"class": "UITexture", "mainTexture": "@photo.jpg", "uvRect": [0, 0, 1, 1], "UseCenterCircle": true}
//
// Without a material, it makes its own. The shader for its shape comes from the shader cache, which the scripts fill.
#pragma once
#include "widgets/widget.h"

namespace dance {

class UITexture : public Widget {
  CLASS(UITexture, Widget)
 public:
  UITexture() { HOTFIX_NEW(); }

  Vector4 get_CircleRadius();
  void set_CircleRadius(Vector4 value);
  bool get_UseCircleCorner();
  void set_UseCircleCorner(bool value);
  bool get_UseCenterCircle();
  void set_UseCenterCircle(bool value);
  /// 1 for round corners, 2 for a circle, 0 for neither.
  int GetUseCircleStyle();
  std::string GetShaderName();
  void ApplyCircleShader();
  void ApplyCircleRadius();

  /// The part of the picture that is shown.
  Rect get_uvRect();
  void set_uvRect(Rect value);
  Shared<Shader> get_shader();
  void set_shader(Shared<Shader> value);
  bool get_hasDynamicMaterial();
  bool get_keepMaterial() override;
  Shared<Material> get_material() override;
  void set_material(Shared<Material> value) override;
  Shared<Texture> get_mainTexture() override;
  void set_mainTexture(Shared<Texture> value) override;
  /// A picture whose alpha replaces that of the main texture.
  Shared<Texture> get_mainTextureAlpha();
  void set_mainTextureAlpha(Shared<Texture> value);

  void MakePixelPerfect() override;
  void OnFill(Points verts, TexturePoints uvs, Colors cols) override;
  /// Has the scripts' icon display load the icon and show it here.
  void SetIcon(std::string iconName);
  void OnDestroy() override;

  LuaTableRef iconShow;  // the scripts' display of this widget's icon

 protected:
  Rect mRect{0, 0, 1, 1};

 private:
  /// Makes the private material and has it show the texture.
  void createMaterial(Shared<Shader> shader, Shared<Texture> texture);
  void dropMaterial();
  void applyAlpha(const Shared<Texture>& otherwise);

  Shared<Shader> mShader;
  Vector4 mCircleRadius{22, 80, 0, 0};
  bool mUseCircleCorner = false, mUseCenterCircle = false;
  Shared<Material> mDynamicMat;
  bool mCreatingMat = false;
  Shared<Texture> mMainTextureAlpha;
};

}  // namespace dance
