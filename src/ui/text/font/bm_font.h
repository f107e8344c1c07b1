// The characters of a font as rectangles in a texture, and the emoticons: sequences of characters in whose place a picture is
// shown. In a scene file, for a texture of 64 by 32 pixels:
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

  /// Its places in the texture and beside the pen. Where the display has other pixels than the text counts, there is a finer
  /// drawing for it.
  struct Drawn {
    Rect texels, shape;
  };
  Drawn drawn() const;
  std::optional<Drawn> fine;
  bool waits = false;  // it has a size, but isn't in the texture yet

  /// How much nearer it stands to the character before it.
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

  /// Without a glyph it is of no use.
  bool get_isValid();
  int get_charSize();
  void set_charSize(int value);
  int get_baseOffset();
  void set_baseOffset(int value);
  int get_texWidth();
  void set_texWidth(int value);
  int get_texHeight();
  void set_texHeight(int value);
  /// Which sprite of the font's atlas the texture is.
  std::string get_spriteName();
  void set_spriteName(std::string value);
  int symbolCount() const { return int(mSymbols.size()); }
  const std::vector<Shared<BMGlyph>>& glyphs() const { return mSaved; }

  Shared<BMGlyph> GetGlyph(int index, bool createIfMissing = false);
  Shared<BMSymbol> GetSymbol(std::u16string sequence, bool createIfMissing = false);
  /// The first symbol that stands at the position; of the text, only so much counts.
  Shared<BMSymbol> MatchSymbol(const std::u16string& text, int offset, int textLength);
  /// Takes the emoticons over, the first time.
  void InitSymbolByTxt(Shared<List<Shared<ExpressionSymbol>>> symbols);
  void ClearSymbol();
  /// Drops the glyphs; symbols stay.
  void Clear();

 private:
  std::vector<Shared<BMGlyph>> mGlyphs;  // an older form of mSaved: each at the place of its character
  int mSize = 0, mBase = 0, mWidth = 0, mHeight = 0;
  std::string mSpriteName;
  std::vector<Shared<BMGlyph>> mSaved;
  std::vector<Shared<BMSymbol>> mSymbols;
  bool m_bSymbolsInited = false;
  CharacterTable<Shared<BMGlyph>> byCharacter_;  // made of mSaved when it is first needed
  bool listed_ = false;
};

}  // namespace dance
