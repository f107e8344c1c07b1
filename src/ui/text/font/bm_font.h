// The characters of a font as rectangles in a texture, and its emoticons: sequences of characters that are shown as a picture.
// In a scene file, for a texture of 64 by 32 pixels:
//
//   {"class": "BMFont", "charSize": 16, "texWidth": 64, "texHeight": 32, "mSaved": [
//     {"class": "BMGlyph", "index": 65, "x": 1, "y": 1, "width": 9, "height": 12, "advance": 10}]}
//
// Rectangles are in pixels from the texture's upper left corner.
#pragma once
#include "engine/binding/utf16.h"
#include "engine/drawing/character_table.h"
#include "engine/drawing/font.h"

namespace dance {

class BMGlyph : public Record {
  CLASS(BMGlyph, Record)
 public:
  struct Kerning {
    PLAIN_CLASS(Kerning, void)
   public:
    int previousChar = 0, amount = 0;
    bool operator==(const Kerning&) const = default;
  };

  BMGlyph() { HOTFIX_NEW(); }
  int index = 0;  // the character
  int x = 0, y = 0, width = 0, height = 0;
  int offsetX = 0, offsetY = 0;  // from the pen, to the right and down
  int advance = 0;
  int channel = 0;       // 1 blue, 2 green, 4 red, 8 alpha; 0 or 15 for all
  bool flipped = false;  // lies on its side in the texture
  std::vector<Kerning> kerning;

  /// Where the glyph is in the texture, and where it is drawn, measured from the pen. `fine` is set when the display shows the
  /// text at another size than it is measured at.
  struct Drawn {
    Rect texels, shape;
  };
  Drawn drawn() const;
  std::optional<Drawn> fine;
  bool waits = false;  // the glyph has a size, but isn't in the texture yet

  /// By how much the glyph is shifted when it follows `previousChar`; below 0, it moves closer.
  int GetKerning(int previousChar);
};

class BMSymbol : public Record {
  CLASS(BMSymbol, Record)
 public:
  BMSymbol() { HOTFIX_NEW(); }
  std::u16string sequence;
  int x = 0, y = 0, width = 0, height = 0;
  int get_length();
};

/// An emoticon as the scripts' data describe it.
class ExpressionSymbol : public Record {
  CLASS(ExpressionSymbol, Record)
 public:
  ExpressionSymbol() { HOTFIX_NEW(); }
  std::u16string szExpression;
  int iShowWidth = 0, iShowHeight = 0;
};

class BMFont : public Record {
  CLASS(BMFont, Record)
 public:
  BMFont() { HOTFIX_NEW(); }

  /// Whether it has any glyphs.
  bool get_isValid();
  int get_charSize();
  void set_charSize(int value);
  int get_baseOffset();
  void set_baseOffset(int value);
  int get_texWidth();
  void set_texWidth(int value);
  int get_texHeight();
  void set_texHeight(int value);
  /// The sprite of the font's atlas that holds the characters.
  std::string get_spriteName();
  void set_spriteName(std::string value);
  int symbolCount() const { return int(mSymbols.size()); }
  const std::vector<Shared<BMGlyph>>& glyphs() const { return mSaved; }

  Shared<BMGlyph> GetGlyph(int index, bool createIfMissing = false);
  Shared<BMSymbol> GetSymbol(std::u16string sequence, bool createIfMissing = false);
  /// The first symbol that matches at the position, or null. Only the first `textLength` units of the text count.
  Shared<BMSymbol> MatchSymbol(const std::u16string& text, int offset, int textLength);
  /// Takes its symbols from the first list that it is given. Later calls do nothing.
  void InitSymbolByTxt(Shared<List<Shared<ExpressionSymbol>>> symbols);
  void ClearSymbol();
  /// Drops the glyphs; symbols stay.
  void Clear();

 private:
  std::vector<Shared<BMGlyph>> mGlyphs;  // an older form of mSaved: the index of each glyph is its character
  int mSize = 0, mBase = 0, mWidth = 0, mHeight = 0;
  std::string mSpriteName;
  std::vector<Shared<BMGlyph>> mSaved;
  std::vector<Shared<BMSymbol>> mSymbols;
  bool m_bSymbolsInited = false;
  CharacterTable<Shared<BMGlyph>> byCharacter_;  // built from mSaved when it is first needed
  bool listed_ = false;
};

}  // namespace dance
