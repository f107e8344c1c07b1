/*
 * Shows a texture as a quad, with a material that the widget makes itself when it has none. Most
 * of the work meets in get_material, which builds the material on first use from the shader and
 * mTex. The shape flags choose a shader by name, and set_shader then writes radius and alpha
 * texture again, since both are properties of the material. mDynamicMat is the material made here,
 * which dropMaterial destroys. SetIcon leaves the picture to Lua and keeps the returned display
 * until OnDestroy.
 */
#include "ui/textures/ui_texture.h"

#include "engine/scene_object.h"
#include "foundation/global_function.h"

namespace dance {

namespace {
// Both are optional in a shader: HasProperty is asked before either is written.
constexpr std::string_view radiusName = "_CircleRadius", alphaName = "_MainTexAlpha";
}

Vector4 UITexture::get_CircleRadius() {
  HOTFIX(get_CircleRadius);
  return mCircleRadius;
}
void UITexture::set_CircleRadius(Vector4 value) {
  HOTFIX(set_CircleRadius, value);
  mCircleRadius = value;
  ApplyCircleRadius();
}
bool UITexture::get_UseCircleCorner() {
  HOTFIX(get_UseCircleCorner);
  return mUseCircleCorner;
}
void UITexture::set_UseCircleCorner(bool value) {
  HOTFIX(set_UseCircleCorner, value);
  mUseCircleCorner = value;
  ApplyCircleShader();
}
bool UITexture::get_UseCenterCircle() {
  HOTFIX(get_UseCenterCircle);
  return mUseCenterCircle;
}
void UITexture::set_UseCenterCircle(bool value) {
  HOTFIX(set_UseCenterCircle, value);
  mUseCenterCircle = value;
  ApplyCircleShader();
}

int UITexture::GetUseCircleStyle() {
  HOTFIX(GetUseCircleStyle);
  // Round corners win if both flags are set: the result is then 1, not 2.
  return mUseCircleCorner ? 1 : mUseCenterCircle ? 2 : 0;
}
std::string UITexture::GetShaderName() {
  HOTFIX(GetShaderName);
  const int style = GetUseCircleStyle();
  return style ? GlobalFunction::GetUITextureShader(false, style) : "Unlit/Texture";
}
void UITexture::ApplyCircleShader() {
  HOTFIX(ApplyCircleShader);
  set_shader(GlobalFunction::FindShader(GetShaderName()));
}
void UITexture::ApplyCircleRadius() {
  HOTFIX(ApplyCircleRadius);
  // get_material may build the material right here. If there is neither a material nor a texture,
  // the radius waits in mCircleRadius until a material is made.
  if (const auto material = get_material(); material && material->HasProperty(radiusName))
    material->SetVector(radiusName, mCircleRadius);
}

Rect UITexture::get_uvRect() {
  HOTFIX(get_uvRect);
  return mRect;
}
void UITexture::set_uvRect(Rect value) {
  HOTFIX(set_uvRect, value);
  change(mRect, value);
}

Shared<Shader> UITexture::get_shader() {
  HOTFIX(get_shader);
  // An existing material decides before the shape flags do, so a widget with a foreign material
  // reports that material's shader.
  if (!mShader)
    if (const auto material = get_material()) mShader = material->shader;
  if (!mShader) mShader = GlobalFunction::FindShader(GetShaderName());
  return mShader;
}
void UITexture::set_shader(Shared<Shader> value) {
  HOTFIX(set_shader, value);
  if (mShader == value) return;
  mShader = value;
  // The new shader may have properties that the old one lacked, so radius and alpha texture are
  // written again, after the shader is in place.
  if (const auto material = get_material())
    material->shader = value, ApplyCircleRadius(), applyAlpha(get_mainTexture());
}

// ---- the material

bool UITexture::get_hasDynamicMaterial() {
  HOTFIX(get_hasDynamicMaterial);
  return bool(mDynamicMat);
}
bool UITexture::get_keepMaterial() {
  HOTFIX(get_keepMaterial);
  return true;
}

void UITexture::createMaterial(Shared<Shader> shader, Shared<Texture> texture) {
  mDynamicMat = make<Material>(std::move(shader));
  mDynamicMat->texture = std::move(texture);
}
// mMat isn't cleared here, so a caller that goes on using the widget has to set another material,
// as set_material does.
void UITexture::dropMaterial() {
  SceneObject::destroy(mDynamicMat.get());
  mDynamicMat = nullptr;
  ownMaterial_ = false;
}

void UITexture::applyAlpha(const Shared<Texture>& otherwise) {
  // Reads mMat directly, because get_material calls this while it is still building. Without a
  // separate alpha picture, the texture passed in supplies the alpha.
  if (mMat && mMat->HasProperty(alphaName))
    mMat->SetTexture(alphaName, mMainTextureAlpha ? mMainTextureAlpha : otherwise);
}

Shared<Material> UITexture::get_material() {
  HOTFIX(get_material);
  // The flag is set in the same step that tests it, so a nested call during the building returns
  // mMat as it is and makes no second material. It is tested last: without a texture, or with a
  // material, it stays untouched.
  if (!mMat && mTex && !std::exchange(mCreatingMat, true)) {
    if (!mShader) mShader = GlobalFunction::FindShader(GetShaderName());
    createMaterial(mShader, mTex);
    // Goes straight to the base class, because this class's own set_material would come back to
    // get_material through ApplyCircleRadius.
    Widget::set_material(mDynamicMat);
    ownMaterial_ = true;
    if (mMat->HasProperty(radiusName)) mMat->SetVector(radiusName, mCircleRadius);
    applyAlpha(mTex);
    mCreatingMat = false;
  }
  return mMat;
}

void UITexture::set_material(Shared<Material> value) {
  HOTFIX(set_material, value);
  // Setting the widget's own material again keeps it. Any other value, null included, destroys it.
  if (mDynamicMat && mDynamicMat != value) dropMaterial();
  Widget::set_material(value);
  ApplyCircleRadius();
}

Shared<Texture> UITexture::get_mainTexture() {
  HOTFIX(get_mainTexture);
  return Widget::get_mainTexture();
}
void UITexture::set_mainTexture(Shared<Texture> value) {
  HOTFIX(set_mainTexture, value);
  // Without a texture get_material makes nothing, so the first picture gets its material here. The
  // material starts with the old mTex, and the base class receives the new value below.
  if (!get_material()) {
    createMaterial(get_shader(), mTex);
    set_material(mDynamicMat);
    ownMaterial_ = true;
  }
  Widget::set_mainTexture(value);
  // A separate alpha picture stays when the main texture changes. Only without one does the new
  // texture supply the alpha.
  applyAlpha(value);
}

Shared<Texture> UITexture::get_mainTextureAlpha() {
  HOTFIX(get_mainTextureAlpha);
  return mMainTextureAlpha;
}
void UITexture::set_mainTextureAlpha(Shared<Texture> value) {
  HOTFIX(set_mainTextureAlpha, value);
  mMainTextureAlpha = value;
  if (get_material()) applyAlpha(get_mainTexture());
}

// ---- the picture

void UITexture::MakePixelPerfect() {
  HOTFIX(MakePixelPerfect);
  // The scale is the size of the shown part in pixels: a texture of 512 by 256 with a uvRect of
  // width 0.5 and height 1 gives 256 by 256.
  if (const auto texture = get_mainTexture())
    get_transform()->set_localScale(
        {float(texture->get_width()) * mRect.width, float(texture->get_height()) * mRect.height, 1});
  Widget::MakePixelPerfect();
}

void UITexture::OnFill(Points verts, TexturePoints uvs, Colors cols) {
  HOTFIX(OnFill, verts, uvs, cols);
  // The quad is one unit wide and high, with y from -1 to 0. Its real size comes from the
  // transform's scale.
  addQuad(verts, uvs, cols, {0, -1, 1, 1}, mRect, mColor);
}

void UITexture::SetIcon(std::string iconName) {
  HOTFIX(SetIcon, iconName);
  try {
    // The earlier display, empty at first, is passed along. Only a table as the first result
    // replaces it.
    const auto results = GlobalFunction::CSCallLua("GetLuaMgrInstance", "SetBaseIconDisplay", true, {iconShow, this, iconName});
    if (results && !results->empty())
      if (const auto* display = results->front().exactly<LuaTableRef>()) iconShow = *display;
  } catch (const std::exception& failure) {
    engine_log::exception(failure, "icon " + iconName);  // the widget keeps its picture
  }
}

void UITexture::OnDestroy() {
  HOTFIX(OnDestroy);
  // Destroys only the material made here; one that was set from outside is left alone. The scripts
  // are told to delete the icon only if SetIcon got a display from them.
  dropMaterial();
  if (iconShow) GlobalFunction::CSCallLua("GetLuaMgrInstance", "DeleteBaseIcon", true, {iconShow});
}

MEMBERS(UITexture) {
  return {PROPERTY(CircleRadius), PROPERTY(UseCircleCorner), PROPERTY(UseCenterCircle), METHOD(GetUseCircleStyle),
          METHOD(GetShaderName), METHOD(ApplyCircleShader), METHOD(ApplyCircleRadius), PROPERTY(uvRect), PROPERTY(shader),
          READONLY(hasDynamicMaterial), READONLY(keepMaterial), PROPERTY(material), PROPERTY(mainTexture),
          PROPERTY(mainTextureAlpha), METHOD(MakePixelPerfect), METHOD(OnFill), METHOD(SetIcon), HIDDEN(OnDestroy),
          BASE_CALL(get_material), BASE_CALL(set_material), BASE_CALL(get_mainTexture), BASE_CALL(set_mainTexture),
          BASE_CALL(MakePixelPerfect), BASE_CALL(get_keepMaterial), FIELD(iconShow), DESIGNED_FIELD(mRect),
          DESIGNED_FIELD(mShader), DESIGNED_FIELD(mCircleRadius), DESIGNED_FIELD(mUseCircleCorner),
          DESIGNED_FIELD(mUseCenterCircle), DESIGNED_FIELD(mMainTextureAlpha), HIDDEN_FIELD(mDynamicMat),
          HIDDEN_FIELD(mCreatingMat), HOST_CONSTRUCTOR};
}

}  // namespace dance
