// A font whose characters are drawn when a label first shows them, at any size and in four styles. In a scene file:
//
//   {"class": "UIDynFont", "mDynFontName": "msyh", "mDummyAtlas": "@/Fonts/Sheet:Atlas"}
//
// The atlas lends its material, which shows the sheet of all characters drawn so far (see drawing/font.h). When that changes,
// all labels fill again. Which emoticons there are is the scripts' business: the font leaves room for them.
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
  /// Takes the scripts' emoticons over, as soon as they have some.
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
  /// The characters of a size, in the style and for the size on the display that are set.
  Shared<BMFont> GetSizeBMFont(int nFontSize);
  void RebuildFontGlyph(const std::u16string& szText, int nFontSize, FontStyle nFontStyle);
  void RebuildFontTextureCallBack();
  void ResetDynFontTextWidth(int width, int height);
  void RebuildAllLabel();
  void use(Shared<Font> font);
  /// Where the character is on the sheet now.
  struct Kind {
    int size;
    FontStyle style;
    float shown;  // on the display
    bool isSeen() const { return shown != unseen; }
    int pixels() const { return isSeen() ? int(std::lround(shown)) : size; }
    auto operator<=>(const Kind&) const = default;
  };
  Kind kind(int size) const { return {size, fontBuildStyle, shownSize > 0 ? shownSize : float(size)}; }
  void place(BMGlyph& glyph, const Kind& kind) const;
  static Shared<List<Shared<ExpressionSymbol>>> askForEmotions();

  std::string mDynFontName;
  Handle<Atlas> mDummyAtlas;
  Shared<Font> mDynFont;
  std::u16string mFontRebuildText;
  std::map<Kind, Shared<BMFont>> mapBMFont;
  std::set<int> missing_;  // characters that the typeface doesn't have, which was said
  inline static Shared<List<Shared<ExpressionSymbol>>> m_ExpressionSymbol;
};

}  // namespace dance
