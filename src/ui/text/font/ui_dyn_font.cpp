/*
 * Draws the characters of a typeface onto a sheet on demand, and keeps tables of where each one
 * is. RebuildFontTexture is the way in: it makes sure that typeface and atlas are there, sets the
 * style, and adds the characters that the table for this size, style and display size lacks.
 * GetGlyph only looks characters up, so they have to be requested first. When the sheet changes, a
 * callback places all known glyphs again and has the labels refilled. mFont holds the sheet's
 * size, which scales the positions in all tables, and the emoticons.
 */
#include "ui/text/font/ui_dyn_font.h"

#include <unicode/uchar.h>
#include <unicode/utf16.h>

#include "engine/guard_call.h"
#include "foundation/calls/script_calls.h"
#include "foundation/log/client_log.h"
#include "ui/text/label/ui_label.h"
#include "ui/tools/font_tools.h"

namespace dance {

namespace {
/// Whether a character that the typeface lacks, such as an emoji from a phone's keyboard, is shown as a box: it may be all that
/// a message says.
bool leavesBox(UChar32 character) {
  // Unassigned code points are taken out of the mask, so an emoji newer than ICU's data still gets
  // a box. Controls, lone surrogates, private use characters and spaces get none, nor do ignorable
  // ones such as variation selectors.
  constexpr auto unseen = (U_GC_C_MASK & ~U_GC_CN_MASK) | U_GC_Z_MASK;
  return !(U_GET_GC_MASK(character) & unseen) && !u_hasBinaryProperty(character, UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}
}  // namespace

// ---- the typeface and its sheet

Shared<Font> UIDynFont::get_dynFont() {
  HOTFIX(get_dynFont);
  return mDynFont;
}
std::string UIDynFont::get_dynFontName() {
  HOTFIX(get_dynFontName);
  return mDynFontName;
}
void UIDynFont::set_dynFontName(std::string value) {
  HOTFIX(set_dynFontName, value);
  if (mDynFontName == value) return;
  mDynFontName = std::move(value);
  // The old typeface has to go first: DynFontLegacyCheck only looks for the new name while there
  // is none.
  use(nullptr);
  if (const auto material = get_material()) material->texture = nullptr;
  mFont->Clear();
  DynFontLegacyCheck();
  // RebuildFont returns before it adds this glyph when the typeface isn't found, and Clear has
  // just emptied the table.
  mFont->GetGlyph('A', true);
}
Handle<Atlas> UIDynFont::get_dummyAtlas() {
  HOTFIX(get_dummyAtlas);
  return mDummyAtlas;
}
void UIDynFont::set_dummyAtlas(Handle<Atlas> value) {
  HOTFIX(set_dummyAtlas, value);
  if (mDummyAtlas == value) return;
  mDummyAtlas = value;
  RebuildAtlas();
}

void UIDynFont::Start() {
  HOTFIX(Start);
  RebuildFont();
}
void UIDynFont::OnDestroy() {
  HOTFIX(OnDestroy);
  // Takes the callback off the typeface, which may live on in other hands and would otherwise call
  // a destroyed font.
  use(nullptr);
}

// Every change of typeface goes through here, so that the callback sits on the current one only.
// The tables and the list of missing characters describe one typeface and are emptied with it.
void UIDynFont::use(Shared<Font> font) {
  const auto changed = Callback<void()>::to<&UIDynFont::RebuildFontTextureCallBack>(this);
  if (mDynFont) mDynFont->sheetChanged.remove(changed);
  mDynFont = std::move(font);
  mapBMFont.clear();
  missing_.clear();
  if (mDynFont) mDynFont->sheetChanged.add(changed);
}

void UIDynFont::RebuildFont() {
  HOTFIX(RebuildFont);
  if (!mDynFont) use(FontTools::FindTTFFont(mDynFontName));
  if (!mDynFont) return ClientLog::Instance->LogEx("Dyn Font: " + mDynFontName + " Not Found.");
  mFont->GetGlyph('A', true);  // the table only counts as valid with a glyph in it
  RebuildAtlas();
  // A font given as its own replacement means none. set_replacement turns it into null but still
  // marks the font as dirty, which refreshes its labels.
  set_replacement(this);
}

void UIDynFont::RebuildAtlas() {
  HOTFIX(RebuildAtlas);
  if (!mDummyAtlas) return ClientLog::Instance->LogEx("Dyn Font Need Dummy Atlas");
  if (!mDynFont) use(FontTools::FindTTFFont(mDynFontName));
  if (const auto material = mDummyAtlas->get_material(); material && mDynFont)
    material->texture = &mDynFont->sheet();
  constexpr std::string_view name = "DynFont";
  // The sprite's name shows that the atlas has been set up. Without it the whole list of sprites
  // is replaced by this one, so an atlas given here loses the sprites it had.
  if (!mDummyAtlas->GetSprite(name)) {
    const auto sprite = make<AtlasSprite>();
    sprite->name = name;
    mDummyAtlas->inPixels = false;
    mDummyAtlas->sprites = {sprite};
    mDummyAtlas->MarkAsChanged();
  }
  set_atlas(mDummyAtlas);
}

void UIDynFont::DynFontLegacyCheck() {
  HOTFIX(DynFontLegacyCheck);
  // Repairs only what is missing, since this runs before each request: the typeface together with
  // the atlas, or the atlas alone.
  if (!mDynFont) {
    RebuildFont();
  } else if (!get_atlas()) {
    RebuildAtlas();
    if (get_atlas()) set_replacement(this);
  }
  if (!mDynFont) return;
  const Texture& sheet = mDynFont->sheet();
  // place() turns fractions of the sheet into pixels with the size kept in mFont, so the two have
  // to match before glyphs are placed.
  if (sheet.get_width() != mFont->get_texWidth() || sheet.get_height() != mFont->get_texHeight())
    ResetDynFontTextWidth(sheet.get_width(), sheet.get_height());
}

void UIDynFont::ResetDynFontTextWidth(int width, int height) {
  HOTFIX(ResetDynFontTextWidth, width, height);
  mFont->set_texWidth(width);
  mFont->set_texHeight(height);
}

void UIDynFont::RebuildFontTextureCallBack() {
  HOTFIX(RebuildFontTextureCallBack);
  const Texture& sheet = mDynFont->sheet();
  // The size must be set before the loop, because place() reads it: a glyph at uv.x 0.25 begins at
  // pixel 128 of a sheet 512 wide, but at 256 of one 1024 wide.
  ResetDynFontTextWidth(sheet.get_width(), sheet.get_height());
  for (auto& [kind, table] : mapBMFont)
    for (auto& glyph : table->glyphs()) place(*glyph, kind);
  RebuildAllLabel();
}
void UIDynFont::RebuildAllLabel() {
  HOTFIX(RebuildAllLabel);
  for (auto& label : labels())
    if (label) label->MarkAsChanged();
}

// ---- characters

void UIDynFont::BMFontLegacyCheck(int fontSize) {
  HOTFIX(BMFontLegacyCheck, fontSize);
  // Adds an empty entry for a new kind, which is then filled through the reference.
  auto& table = mapBMFont[kind(fontSize)];
  if (table) return;
  table = make<BMFont>();
  table->set_charSize(fontSize);
}
Shared<BMFont> UIDynFont::GetSizeBMFont(int nFontSize) {
  HOTFIX(GetSizeBMFont, nFontSize);
  // The key also takes the font's current style and display size. Size 20 with shownSize 0 is
  // shown at 20, while shownSize 30 leads to another table for the same size.
  const auto wanted = kind(nFontSize);
  if (const auto known = mapBMFont.find(wanted); known != mapBMFont.end()) return known->second;
  BMFontLegacyCheck(nFontSize);
  const auto made = mapBMFont.find(wanted);
  return made == mapBMFont.end() ? nullptr : made->second;  // a script that replaces BMFontLegacyCheck may have made none
}

// The fallback relies on the order of the map: by size, then style, then display size. Tables of
// one size are therefore neighbours, and the loop ends at the first of another size.
Shared<BMGlyph> UIDynFont::GetGlyph(int index, int size) {
  HOTFIX(GetGlyph, index, size);
  if (const auto glyph = GetSizeBMFont(size)->GetGlyph(index)) return glyph;
  // Texts may be measured before their characters have been requested. Then the same characters in another style will do.
  for (auto it = mapBMFont.lower_bound({size, FontStyle::Normal, 0});
       it != mapBMFont.end() && it->first.size == size; ++it)
    if (const auto glyph = it->second->GetGlyph(index)) return glyph;
  return nullptr;
}

void UIDynFont::RebuildFontTexture(std::u16string szText, int nFontSize, FontStyle nFontStyle) {
  HOTFIX(RebuildFontTexture, szText, nFontSize, nFontStyle);
  if (szText.empty()) return;
  // Comes before the checks on the typeface, so emoticons are loaded even for a font without a
  // name.
  ResetEmotions();
  if (mDynFontName.empty()) return;
  DynFontLegacyCheck();
  if (!mDynFont) return;
  // Must be set before BMFontLegacyCheck, since kind() takes the style from here and not from the
  // parameter.
  fontBuildStyle = nFontStyle;
  BMFontLegacyCheck(nFontSize);
  // Line breaks and tabs become a plain digit, so they are neither logged as missing nor given
  // glyphs of their own.
  for (char16_t& unit : szText)
    if (unit == '\r' || unit == '\n' || unit == '\t') unit = '0';
  mFontRebuildText = std::move(szText);
  // The underscore gets a glyph in the table even when the text has none.
  RebuildFontGlyph(mFontRebuildText + u'_', nFontSize, nFontStyle);
}

void UIDynFont::RebuildFontGlyph(const std::u16string& szText, int nFontSize, FontStyle nFontStyle) {
  HOTFIX(RebuildFontGlyph, szText, nFontSize, nFontStyle);
  const auto table = GetSizeBMFont(nFontSize);
  const Kind kind = this->kind(nFontSize);
  for (int i = 0, end = int(szText.size()); i < end;) {
    UChar32 character;
    U16_NEXT(szText.data(), i, end, character);
    // A glyph that waits has measures but no picture on the sheet. It is passed over only in a
    // table that is never shown; in others it is drawn now.
    if (const auto known = table->GetGlyph(character); known && !(known->waits && kind.isSeen())) continue;
    const bool isThere = mDynFont->has(char32_t(character));
    // insert() reports true only for a new entry, so each character is logged once per typeface.
    if (!isThere && missing_.insert(character).second) ClientLog::Instance->LogWarning("DynFont + not found!");
    if (!isThere && !leavesBox(character)) continue;
    // Drawing comes before place(), which reads back where the character is on the sheet.
    if (kind.isSeen()) mDynFont->glyph(char32_t(character), kind.pixels(), kind.style);  // may move others on the sheet
    place(*table->GetGlyph(character, true), kind);
  }
}

void UIDynFont::place(BMGlyph& glyph, const Kind& kind) const {
  const auto character = char32_t(glyph.index);
  // Offsets and advance come from the text's own size, so that lines break alike on every display.
  // Only the picture is taken at the display's size.
  const Font::Glyph own = mDynFont->measured(character, kind.size, kind.style);
  const auto [uv, shape, advance, drawn] = mDynFont->measured(character, kind.pixels(), kind.style);
  const float width = float(mFont->get_texWidth()), height = float(mFont->get_texHeight());
  glyph.x = int(uv.x * width);
  // The sheet's fractions count upwards and the glyph's pixels downwards: uv.y 0.75 on a sheet 512
  // high gives 512 - 384 = 128.
  glyph.y = int(height) - int(uv.y * height);
  glyph.width = int(uv.width * width);
  glyph.height = int(std::abs(uv.height) * height);
  glyph.offsetX = int(std::round(own.shape.x));
  const float top = float(kind.size) - 2;
  // At size 20 the top is 18, so a shape that reaches up to 15 starts 3 pixels down.
  glyph.offsetY = int(std::round(top - own.shape.y));
  glyph.advance = int(own.advance);
  glyph.waits = !drawn;
  glyph.fine.reset();
  // Whole pixels are enough when the character is drawn at exactly the text's size; otherwise the
  // exact rectangles are kept too.
  if (drawn && kind.shown == float(kind.size)) return;
  // Size 20 shown at 30 gives 2/3, so a shape 15 display pixels wide takes up 10 in the text. An
  // unseen kind is measured at the text's size already, and dividing by its infinite size would
  // give 0.
  const float part = kind.isSeen() ? float(kind.size) / kind.shown : 1;  // a pixel of the display, in the text's pixels
  glyph.fine = {{uv.x * width, height - uv.y * height, uv.width * width, -uv.height * height},
                {shape.x * part, top - shape.y * part, shape.width * part, -shape.height * part}};
}

// ---- emoticons

void UIDynFont::ResetEmotions() {
  HOTFIX(ResetEmotions);
  // The list is static, so all dynamic fonts share it. While it is null, each call asks the
  // scripts again.
  if (!m_ExpressionSymbol) guardCall([&] { m_ExpressionSymbol = askForEmotions(); });  // texts can do without emoticons
  mFont->InitSymbolByTxt(m_ExpressionSymbol);
}

/// Gets the list of emoticons from the scripts: text, width, height, text, width, height ...
Shared<List<Shared<ExpressionSymbol>>> UIDynFont::askForEmotions() {
  const auto results = ScriptCalls::CSCallLua("GetDataLoader", "GetTexEmotionList", false);
  const auto* values = results && !results->empty() ? results->front().exactly<LuaTableRef>() : nullptr;
  const int count = values ? values->Length() : 0;
  // Entries come in threes, so a list of 7 values is refused as a whole.
  if (!count || count % 3) return nullptr;
  auto list = make<List<Shared<ExpressionSymbol>>>();
  // Lua counts from 1: with 6 values, i is 1 and then 4, and the last value read is number 6.
  for (int i = 1; i < count; i += 3) {
    const auto symbol = make<ExpressionSymbol>();
    symbol->szExpression = values->Get<Any>(i).as<std::u16string>();
    symbol->iShowWidth = values->Get<Any>(i + 1).as<int>();
    symbol->iShowHeight = values->Get<Any>(i + 2).as<int>();
    list->Add(symbol);
  }
  return list;
}

int UIDynFont::GetEmotionCount() {
  HOTFIX(GetEmotionCount);
  return mFont->symbolCount();
}

bool UIDynFont::useExtEmotionAtlas() {
  HOTFIX(useExtEmotionAtlas);
  return true;
}
bool UIDynFont::isDynFont() {
  HOTFIX(isDynFont);
  return true;
}

MEMBERS(UIDynFont::ExpressionSymbol) { return {FIELD(szExpression), FIELD(iShowWidth), FIELD(iShowHeight), CONSTRUCTOR()}; }
MEMBERS(UIDynFont) {
  return {READONLY(dynFont), PROPERTY(dynFontName), PROPERTY(dummyAtlas), METHOD(ResetEmotions), METHOD(GetEmotionCount),
          METHOD(RebuildFontTexture), METHOD(useExtEmotionAtlas), METHOD(isDynFont), METHOD(GetGlyph),
          BASE_CALL(RebuildFontTexture), BASE_CALL(useExtEmotionAtlas), BASE_CALL(isDynFont), BASE_CALL(GetGlyph),
          HIDDEN(Start), HIDDEN(OnDestroy), HIDDEN(RebuildFont), HIDDEN(RebuildAtlas), HIDDEN(DynFontLegacyCheck),
          HIDDEN(BMFontLegacyCheck), HIDDEN(GetSizeBMFont), HIDDEN(RebuildFontGlyph), HIDDEN(RebuildFontTextureCallBack),
          HIDDEN(ResetDynFontTextWidth), HIDDEN(RebuildAllLabel), DESIGNED_FIELD(mDynFontName), DESIGNED_FIELD(mDummyAtlas),
          HIDDEN_FIELD(mDynFont), HIDDEN_FIELD(mFontRebuildText), HIDDEN_FIELD(m_ExpressionSymbol), HOST_CONSTRUCTOR};
}

}  // namespace dance
