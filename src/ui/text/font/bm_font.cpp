/*
 * Holds glyphs by character and emoticons by sequence. Glyphs come from one of two saved lists,
 * and the first GetGlyph merges them into mSaved and builds the lookup table; for a font in the
 * older form, glyphs() is empty until then. Emoticons stay in a plain list whose order decides
 * which one matches.
 */
#include "ui/text/font/bm_font.h"

namespace dance {

int BMGlyph::GetKerning(int previousChar) {
  HOTFIX(GetKerning, previousChar);
  for (auto& pair : kerning)
    if (pair.previousChar == previousChar) return pair.amount;
  return 0;
}

// Without `fine`, the glyph is drawn at the size it has in the texture: x 1, y 1, 9 by 12 with no
// offset gives texels (1, 1, 9, 12) and shape (0, 0, 9, 12).
BMGlyph::Drawn BMGlyph::drawn() const {
  if (fine) return *fine;
  const float wide = float(width), high = float(height);
  return {{float(x), float(y), wide, high}, {float(offsetX), float(offsetY), wide, high}};
}

int BMSymbol::get_length() {
  HOTFIX(get_length);
  // Counts UTF-16 units, so a character outside the basic plane counts as two.
  return int(sequence.size());
}

bool BMFont::get_isValid() {
  HOTFIX(get_isValid);
  // Checks both lists, since the older one is only converted in GetGlyph.
  return !mSaved.empty() || !mGlyphs.empty();
}

#define VALUE(type, name, field)        \
  type BMFont::get_##name() {           \
    HOTFIX(get_##name);                 \
    return field;                       \
  }                                     \
  void BMFont::set_##name(type value) { \
    HOTFIX(set_##name, value);          \
    field = value;                      \
  }
VALUE(int, charSize, mSize)
VALUE(int, baseOffset, mBase)
VALUE(int, texWidth, mWidth)
VALUE(int, texHeight, mHeight)
VALUE(std::string, spriteName, mSpriteName)
#undef VALUE

Shared<BMGlyph> BMFont::GetGlyph(int index, bool createIfMissing) {
  HOTFIX(GetGlyph, index, createIfMissing);
  if (!std::exchange(listed_, true)) {
    // In the older form the position is the character: the glyph at place 65 gets index 65. If
    // mSaved has entries, the older list is dropped unread.
    if (mSaved.empty())
      for (std::size_t i = 0; i < mGlyphs.size(); ++i)
        if (mGlyphs[i]) mGlyphs[i]->index = int(i), mSaved.push_back(mGlyphs[i]);
    mGlyphs.clear();
    for (auto& glyph : mSaved)
      if (glyph) byCharacter_[char32_t(glyph->index)] = glyph;
  }
  if (auto* known = byCharacter_.find(char32_t(index))) return *known;
  if (!createIfMissing) return nullptr;
  const auto made = make<BMGlyph>();
  made->index = index;
  // A new glyph goes into both the list and the table, as the table isn't built a second time.
  mSaved.push_back(made);
  return byCharacter_[char32_t(index)] = made;
}

// ---- emoticons

Shared<BMSymbol> BMFont::GetSymbol(std::u16string sequence, bool createIfMissing) {
  HOTFIX(GetSymbol, sequence, createIfMissing);
  for (auto& symbol : mSymbols)
    if (symbol && symbol->sequence == sequence) return symbol;
  if (!createIfMissing) return nullptr;
  const auto made = make<BMSymbol>();
  made->sequence = std::move(sequence);
  // Added last, so symbols that were there before win in MatchSymbol.
  mSymbols.push_back(made);
  return made;
}

Shared<BMSymbol> BMFont::MatchSymbol(const std::u16string& text, int offset, int textLength) {
  HOTFIX(MatchSymbol, text, offset, textLength);
  // A negative length counts as 0, and one beyond the text's end as the whole text.
  const auto counted = std::u16string_view(text).substr(0, std::size_t(std::max(textLength, 0)));
  if (offset < 0 || std::size_t(offset) >= counted.size()) return nullptr;
  const auto rest = counted.substr(std::size_t(offset));
  // The first match in the list wins, not the longest: with ":)" before ":))", the text ":))"
  // gives ":)". An empty sequence would match everywhere and is passed over.
  for (auto& symbol : mSymbols)
    if (symbol && !symbol->sequence.empty() && rest.starts_with(symbol->sequence)) return symbol;
  return nullptr;
}

void BMFont::InitSymbolByTxt(Shared<List<Shared<ExpressionSymbol>>> symbols) {
  HOTFIX(InitSymbolByTxt, symbols);
  // A null list returns before the flag is set, so a later call can still bring the symbols.
  // ClearSymbol leaves the flag alone, so the list isn't taken again after it.
  if (!symbols || std::exchange(m_bSymbolsInited, true)) return;
  ClearSymbol();
  for (auto& each : symbols->items) {
    if (!each || each->szExpression.empty()) continue;
    const auto symbol = make<BMSymbol>();
    symbol->sequence = each->szExpression;
    symbol->width = each->iShowWidth;
    symbol->height = each->iShowHeight;
    mSymbols.push_back(symbol);
  }
}

void BMFont::ClearSymbol() {
  HOTFIX(ClearSymbol);
  mSymbols.clear();
}

void BMFont::Clear() {
  HOTFIX(Clear);
  mGlyphs.clear();
  mSaved.clear();
  // The table must go together with the lists, or GetGlyph would still find the dropped glyphs.
  byCharacter_ = {};
}

MEMBERS(BMGlyph::Kerning) { return {FIELD(previousChar), FIELD(amount), CONSTRUCTOR()}; }
MEMBERS(BMGlyph) {
  return {FIELD(index), FIELD(x), FIELD(y), FIELD(width), FIELD(height), FIELD(offsetX), FIELD(offsetY), FIELD(advance),
          FIELD(channel), FIELD(flipped), FIELD(kerning), METHOD(GetKerning), CONSTRUCTOR()};
}
MEMBERS(BMSymbol) {
  return {FIELD(sequence), FIELD(x), FIELD(y), FIELD(width), FIELD(height), READONLY(length), CONSTRUCTOR()};
}
MEMBERS(BMFont) {
  return {READONLY(isValid), PROPERTY(charSize), PROPERTY(baseOffset), PROPERTY(texWidth), PROPERTY(texHeight),
          PROPERTY(spriteName), METHOD(GetGlyph, false), METHOD(GetSymbol, false), METHOD(MatchSymbol), METHOD(InitSymbolByTxt),
          METHOD(ClearSymbol), METHOD(Clear), DESIGNED_FIELD(mGlyphs), DESIGNED_FIELD(mSize), DESIGNED_FIELD(mBase),
          DESIGNED_FIELD(mWidth), DESIGNED_FIELD(mHeight), DESIGNED_FIELD(mSpriteName), DESIGNED_FIELD(mSaved),
          DESIGNED_FIELD(mSymbols), HIDDEN_FIELD(m_bSymbolsInited), CONSTRUCTOR()};
}

}  // namespace dance
