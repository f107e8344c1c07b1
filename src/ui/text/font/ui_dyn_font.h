// A font whose characters are drawn when a label first shows them, at any size and in four styles. In a scene file:
//
//   {"class": "UIDynFont", "mDynFontName": "msyh", "mDummyAtlas": "@/Fonts/Sheet:Atlas"}
//
// The atlas provides the material, which shows the sheet of all characters drawn so far (see engine/drawing/font.h). When the
// sheet changes, all labels are filled again. Scripts decide which emoticons there are; the font only leaves room for them.
#pragma once
#include <map>
#include <set>

#include "ui/text/font/ui_font.h"

namespace dance {

class UIDynFont : public UIFont {
  CLASS(UIDynFont, UIFont)
 public:
  using ExpressionSymbol = dance::ExpressionSymbol;

  UIDynFont() { HOTFIX_NEW(); }

  Shared<Font> get_dynFont();
  std::string get_dynFontName();
  void set_dynFontName(std::string value);
  Handle<Atlas> get_dummyAtlas();
  void set_dummyAtlas(Handle<Atlas> value);
  /// Loads the scripts' emoticons, as soon as there are any.
  void ResetEmotions();
  int GetEmotionCount();

  void RebuildFontTexture(std::u16string szText, int nFontSize, FontStyle nFontStyle) override;
  bool useExtEmotionAtlas() override;
  bool isDynFont() override;
  Shared<BMGlyph> GetGlyph(int index, int size) override;
  int sheets() override { return mDynFont ? mDynFont->sheets() : 0; }

  void Start() override;
  void OnDestroy() override;

 private:
  void RebuildFont();
  void RebuildAtlas();
  void DynFontLegacyCheck();
  void BMFontLegacyCheck(int fontSize);
  /// The table for characters of that size, in the current style and for the current size on the display.
  Shared<BMFont> GetSizeBMFont(int nFontSize);
  void RebuildFontGlyph(const std::u16string& szText, int nFontSize, FontStyle nFontStyle);
  void RebuildFontTextureCallBack();
  void ResetDynFontTextWidth(int width, int height);
  void RebuildAllLabel();
  void use(Shared<Font> font);
  /// What the characters of one table have in common.
  struct Kind {
    int size;
    FontStyle style;
    float shown;  // the size on the display
    bool isSeen() const { return shown != unseen; }
    int pixels() const { return isSeen() ? int(std::lround(shown)) : size; }
    auto operator<=>(const Kind&) const = default;
  };
  Kind kind(int size) const { return {size, fontBuildStyle, shownSize > 0 ? shownSize : float(size)}; }
  /// Updates the glyph's measures, and where it is on the sheet.
  void place(BMGlyph& glyph, const Kind& kind) const;
  static Shared<List<Shared<ExpressionSymbol>>> askForEmotions();

  std::string mDynFontName;
  Handle<Atlas> mDummyAtlas;
  Shared<Font> mDynFont;
  std::u16string mFontRebuildText;
  std::map<Kind, Shared<BMFont>> mapBMFont;
  std::set<int> missing_;  // characters that the typeface lacks, each of which has been logged
  inline static Shared<List<Shared<ExpressionSymbol>>> m_ExpressionSymbol;
};

}  // namespace dance
