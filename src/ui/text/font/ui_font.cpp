/*
 * Holds what a font draws with, and lets another font stand in for it. Spacing, table, atlas and
 * material are read from the last font in the chain of replacements, which last() finds. Build
 * size, style and display size belong to each font, and forward() lends them to that last font for
 * one call. A new atlas or replacement ends in MarkAsDirty, which forgets the cached sprite and
 * hands related labels their font again.
 */
#include "ui/text/font/ui_font.h"

#include "engine/scene_object.h"
#include "foundation/log/client_log.h"
#include "ui/text/label/ui_label.h"

namespace dance {

// ---- replacements

UIFont& UIFont::last() {
  UIFont* font = this;
  // A chain may have 16 links. The next one is cut, which ends a ring but also shortens a longer
  // chain.
  for (int links = 0; font->mReplacement; font = font->mReplacement)
    if (++links > 16) {
      font->mReplacement = nullptr;
      break;
    }
  return *font;
}

Handle<UIFont> UIFont::get_replacement() {
  HOTFIX(get_replacement);
  return mReplacement;
}
void UIFont::set_replacement(Handle<UIFont> value) {
  HOTFIX(set_replacement, value);
  // The font itself stands for no replacement. This case goes on even if there was none before, so
  // the labels are refreshed anyway.
  if (value.get() == this)
    value = nullptr;
  else if (mReplacement == value)
    return;
  // Called only for its side effect: it breaks a ring among the other fonts, which would keep the
  // loop below from ending.
  if (value) value->last();
  // Keeps the new link from closing a ring. If A is replaced by B and B now gets A, the link from
  // A to B is dropped first.
  for (UIFont* font = value; font; font = font->mReplacement)
    if (font->mReplacement.get() == this) font->mReplacement = nullptr;
  // Labels are refreshed before and after the change, because those that use the old replacement
  // are no longer related once the link is gone.
  if (mReplacement) MarkAsDirty();
  mReplacement = value;
  MarkAsDirty();
}

bool UIFont::References(UIFont* font) {
  HOTFIX(References, font);
  // Breaks a ring first, so that the walk ends. A font also references itself, and null gives
  // false.
  last();
  UIFont* each = font ? this : nullptr;
  while (each && each != font) each = each->mReplacement;
  return each;
}
bool UIFont::CheckIfRelated(UIFont* a, UIFont* b) {
  HOTFIX_STATIC(CheckIfRelated, a, b);
  // One font has to be in the other's chain. Two fonts that merely share a replacement are not
  // related.
  return a && b && (a->References(b) || b->References(a));
}

void UIFont::MarkAsDirty() {
  HOTFIX(MarkAsDirty);
  mSprite = nullptr;
  mSpriteSet = false;
  for (auto& label : labels()) {
    const Handle<UIFont> font = label ? label->get_font() : nullptr;
    if (!CheckIfRelated(this, font)) continue;
    // The label gets null first, so that its own font arrives as a change. The handle is tested
    // again in case the label has gone meanwhile.
    label->set_font(nullptr);
    if (label) label->set_font(font);
  }
}
std::vector<Handle<UILabel>> UIFont::labels() {
  return {UILabel::running().begin(), UILabel::running().end()};
}

void UIFont::RebuildFontTexture(std::u16string szText, int nFontSize, FontStyle nFontStyle) {
  HOTFIX(RebuildFontTexture, szText, nFontSize, nFontStyle);
  // Set before forward(), which lends this style to the last font and afterwards gives that font
  // its own back.
  fontBuildStyle = nFontStyle;
  if (mReplacement) forward([&](UIFont& font) { font.RebuildFontTexture(szText, nFontSize, nFontStyle); });
}
bool UIFont::useExtEmotionAtlas() {
  HOTFIX(useExtEmotionAtlas);
  // The test for a replacement also ends the recursion, since the last font has none.
  return mReplacement && last().useExtEmotionAtlas();
}
bool UIFont::isDynFont() {
  HOTFIX(isDynFont);
  return mReplacement && last().isDynFont();
}
int UIFont::sheets() { return mReplacement ? last().sheets() : 0; }
Shared<BMGlyph> UIFont::GetGlyph(int index, int size) {
  HOTFIX(GetGlyph, index, size);
  const auto table = get_bmFont();
  return table ? table->GetGlyph(index) : nullptr;
}

// ---- what it draws with

// These values are those of the last font in the chain of replacements.
int UIFont::get_spacingX() { HOTFIX(get_spacingX); return last().mSpacingX; }
// Writes to the last font, so all fonts whose chains end there get the new spacing.
void UIFont::set_spacingX(int value) { HOTFIX(set_spacingX, value); last().mSpacingX = value; }
int UIFont::get_spacingY() { HOTFIX(get_spacingY); return last().mSpacingY; }
void UIFont::set_spacingY(int value) { HOTFIX(set_spacingY, value); last().mSpacingY = value; }
int UIFont::get_horizontalSpacing() { HOTFIX(get_horizontalSpacing); return last().mSpacingX; }
void UIFont::set_horizontalSpacing(int value) { HOTFIX(set_horizontalSpacing, value); last().mSpacingX = value; }
int UIFont::get_verticalSpacing() { HOTFIX(get_verticalSpacing); return last().mSpacingY; }
void UIFont::set_verticalSpacing(int value) { HOTFIX(set_verticalSpacing, value); last().mSpacingY = value; }
Shared<BMFont> UIFont::get_bmFont() { HOTFIX(get_bmFont); return last().mFont; }
Handle<Atlas> UIFont::get_atlas() { HOTFIX(get_atlas); return last().mAtlas; }

int UIFont::get_fontBuildSize() {
  HOTFIX(get_fontBuildSize);
  return mFontBuildSize;
}
void UIFont::set_fontBuildSize(int value) {
  HOTFIX(set_fontBuildSize, value);
  mFontBuildSize = value;
}
int UIFont::get_charSize() {
  HOTFIX(get_charSize);
  // The build size only counts for dynamic fonts: with build size 24 and a fixed table of 16, the
  // result is 16.
  if (mFontBuildSize >= 1 && isDynFont()) return mFontBuildSize;
  const auto table = get_bmFont();
  return table ? table->get_charSize() : 0;
}
int UIFont::get_size() {
  HOTFIX(get_size);
  return forward([](UIFont& font) { return font.get_charSize(); });
}

int UIFont::get_texWidth() {
  HOTFIX(get_texWidth);
  const auto table = get_bmFont();
  // Without a table the width is 1 and not 0, so it can still be divided by.
  return table ? table->get_texWidth() : 1;
}
int UIFont::get_texHeight() {
  HOTFIX(get_texHeight);
  const auto table = get_bmFont();
  return table ? table->get_texHeight() : 1;
}

void UIFont::set_atlas(Handle<Atlas> value) {
  HOTFIX(set_atlas, value);
  UIFont& font = last();
  if (font.mAtlas == value) return;
  // A font that loses its atlas keeps the material and the rectangle, and can go on drawing with
  // them. Both are read through mAtlas, so this has to happen before it is overwritten.
  if (!value && font.mAtlas) {
    font.mUVRect = font.get_uvRect();
    font.mMat = font.mAtlas->get_material();
  }
  font.mAtlas = value;
  font.MarkAsDirty();
}
float UIFont::get_pixelSize() {
  HOTFIX(get_pixelSize);
  const auto atlas = get_atlas();
  return atlas ? atlas->pixelSize : 1;
}
Shared<Material> UIFont::get_material() {
  HOTFIX(get_material);
  const auto atlas = get_atlas();
  return atlas ? atlas->get_material() : last().mMat;
}

Shared<AtlasSprite> UIFont::sprite() {
  if (!mAtlas || !mFont || mFont->get_spriteName().empty()) return nullptr;
  // The flag is set with the first search, so a search without result isn't repeated either.
  // MarkAsDirty clears it.
  if (std::exchange(mSpriteSet, true)) return mSprite;
  mSprite = mAtlas->GetSprite(mFont->get_spriteName());
  // The name of the font's own scene object is the second choice.
  if (!mSprite) mSprite = mAtlas->GetSprite(owner().get_name());
  if (!mSprite) {
    ClientLog::Instance->LogError("Can't find the sprite '" + mFont->get_spriteName() + "' in " + mAtlas->owner().path());
    // With an empty name the first check returns null from now on, so the error is logged once and
    // not at each use.
    mFont->set_spriteName("");
  }
  return mSprite;
}
Rect UIFont::get_uvRect() {
  HOTFIX(get_uvRect);
  UIFont& font = last();
  const auto sprite = font.sprite();
  if (!sprite || !font.mAtlas->get_texture()) return font.mUVRect;
  // The paddings are fractions of the sprite's trimmed size and give back the cut margins. With x
  // 0.5, width 0.2 and 0.25 on both sides, the result is x 0.45 and width 0.3.
  const Rect kept = font.mAtlas->toTexture(sprite->outer);
  return {kept.x - sprite->paddingLeft * kept.width, kept.y - sprite->paddingBottom * kept.height,
          kept.width * (1 + sprite->paddingLeft + sprite->paddingRight),
          kept.height * (1 + sprite->paddingTop + sprite->paddingBottom)};
}

// The values after WrapText repeat the defaults of its last three parameters in the header, so
// both places have to change together.
MEMBERS(UIFont) {
  return {PROPERTY(fontBuildSize), FIELD(fontBuildStyle), PROPERTY(spacingX), PROPERTY(spacingY), PROPERTY(horizontalSpacing),
          PROPERTY(verticalSpacing), FIELD(gradient), FIELD(gradientBottom), FIELD(gradientTop), READONLY(bmFont),
          READONLY(texWidth), READONLY(texHeight), PROPERTY(atlas), READONLY(material), READONLY(uvRect), READONLY(pixelSize),
          READONLY(charSize), READONLY(size), PROPERTY(replacement), METHOD(References), METHOD(CheckIfRelated),
          METHOD(MarkAsDirty), METHOD(RebuildFontTexture), METHOD(useExtEmotionAtlas), METHOD(isDynFont), METHOD(GetGlyph),
          METHOD(WrapText, false, SymbolStyle::None, false), READONLY(lineCount), METHOD(GetEndOfLineThatFits),
          METHOD(CalculatePrintedSize), OVERLOAD(CalculatePixelSize, const std::u16string&, bool, SymbolStyle),
          OVERLOAD(CalculatePixelSize, const std::u16string&, int, bool, SymbolStyle), METHOD(Print), METHOD(Align),
          DESIGNED_FIELD(mMat), DESIGNED_FIELD(mUVRect), DESIGNED_FIELD(mFont), DESIGNED_FIELD(mSpacingX),
          DESIGNED_FIELD(mSpacingY), DESIGNED_FIELD(mAtlas), DESIGNED_FIELD(mReplacement), DESIGNED_FIELD(mFontBuildSize),
          HIDDEN_FIELD(mSprite), HIDDEN_FIELD(mSpriteSet), HIDDEN_FIELD(mlineCount), HIDDEN_FIELD(mColors),
          HIDDEN_FIELD(mPunctuationMark), HOST_CONSTRUCTOR};
}

}  // namespace dance
