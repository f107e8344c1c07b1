/*
 * Draws a texture in part by leaving the geometry to PartFill and fillPart. The setters store
 * direction, amount and inversion through change, and OnFill combines them with the rectangle and
 * colour that come from the base classes.
 */
#include "ui/textures/ui_filled_texture.h"

namespace dance {

UIFilledTexture::FillDirection UIFilledTexture::get_fillDirection() {
  HOTFIX(get_fillDirection);
  return mFillDirection;
}
void UIFilledTexture::set_fillDirection(FillDirection value) {
  HOTFIX(set_fillDirection, value);
  // The two enums are cast into each other here and in OnFill, so a direction must have the same
  // number in both.
  change(mFillDirection, FillDirection(known(FillMethod(value))));
}
float UIFilledTexture::get_fillAmount() {
  HOTFIX(get_fillAmount);
  return mFillAmount;
}
void UIFilledTexture::set_fillAmount(float value) {
  HOTFIX(set_fillAmount, value);
  change(mFillAmount, shown(value));
}
bool UIFilledTexture::get_invert() {
  HOTFIX(get_invert);
  return mInvert;
}
void UIFilledTexture::set_invert(bool value) {
  HOTFIX(set_invert, value);
  change(mInvert, value);
}

bool UIFilledTexture::AdjustRadial(TexturePoints xy, TexturePoints uv, float fill, bool invert) {
  HOTFIX(AdjustRadial, xy, uv, fill, invert);
  // The qualified name is needed here and in the next two methods: a plain call would find this
  // override and recurse without end.
  return PartFill::AdjustRadial(xy, uv, fill, invert);
}
bool UIFilledTexture::AdjustRadialInv(TexturePoints xy, TexturePoints uv, float fill, bool invert) {
  HOTFIX(AdjustRadialInv, xy, uv, fill, invert);
  return PartFill::AdjustRadialInv(xy, uv, fill, invert);
}
void UIFilledTexture::Rotate(TexturePoints e, int offset) {
  HOTFIX(Rotate, e, offset);
  PartFill::Rotate(e, offset);
}
void UIFilledTexture::OnFill(Points verts, TexturePoints uvs, Colors cols) {
  HOTFIX(OnFill, verts, uvs, cols);
  // Takes the place of UITexture's full quad, which isn't drawn as well. mRect is passed on, so
  // uvRect still counts.
  fillPart({FillMethod(mFillDirection), mFillAmount, mInvert, mRect, mColor}, verts, uvs, cols);
}

MEMBERS(UIFilledTexture) {
  return {PROPERTY(fillDirection), PROPERTY(fillAmount), PROPERTY(invert), METHOD(AdjustRadial), METHOD(AdjustRadialInv),
          METHOD(Rotate), METHOD(OnFill), BASE_CALL(OnFill), DESIGNED_FIELD(mFillDirection), DESIGNED_FIELD(mFillAmount),
          DESIGNED_FIELD(mInvert), HOST_CONSTRUCTOR};
}

}  // namespace dance
