// What labels draw their texts with. A font has the characters in a table, as rectangles of a texture, and that texture as a
// material or as a sprite of an atlas; one may also stand for another font. It wraps, measures and prints texts with their
// markup (see tags/markup.h). In a scene file:
//
//   {"class": "UIFont", "mAtlas": "@/Atlases/Numbers:Atlas", "mFont": {"class": "BMFont", ...}}
//
// Labels share fonts: right before each use they set what differs between them, which is build size and style, spacing and
// gradient.
#pragma once
#include "ui/text/font/bm_font.h"
#include "ui/text/tags/label_ext_widget.h"
#include "widgets/sprites/atlas.h"
#include "widgets/widget.h"

namespace dance {

class UILabel;

class UIFont : public Component {
  CLASS(UIFont, Component)
 public:
  /// Emoticons: plain text, in their own colours, or in that of the text.
  NESTED_ENUM(UIFont, SymbolStyle, None, Uncolored, Colored)
  NESTED_ENUM(UIFont, Alignment, Left, Center, Right)

  UIFont() { HOTFIX_NEW(); }

  // ---- what labels set

  int get_fontBuildSize();
  void set_fontBuildSize(int value);
  /// Of a dynamic font's characters. RebuildFontTexture sets it too.
  FontStyle fontBuildStyle = FontStyle::Normal;
  /// How large these are on the display, in its pixels. Texts measure the same whatever it is. Characters of unseen texts are
  /// measured, but not drawn.
  float shownSize = 0;
  static constexpr float unseen = std::numeric_limits<float>::infinity();
  int get_spacingX();
  void set_spacingX(int value);
  int get_spacingY();
  void set_spacingY(int value);
  int get_horizontalSpacing();
  void set_horizontalSpacing(int value);
  int get_verticalSpacing();
  void set_verticalSpacing(int value);
  bool gradient = false;
  Color gradientBottom{1, 1, 1}, gradientTop{1, 1, 1};

  // ---- what it draws with

  Shared<BMFont> get_bmFont();
  int get_texWidth();
  int get_texHeight();
  Handle<Atlas> get_atlas();
  void set_atlas(Handle<Atlas> value);
  Shared<Material> get_material();
  /// Where the characters' texture lies in that of the material.
  Rect get_uvRect();
  /// Of the atlas, on the screen.
  float get_pixelSize();
  /// The height of a character in pixels, which is the unit of widths and positions.
  int get_charSize();
  int get_size();
  /// The font that takes this one's place.
  Handle<UIFont> get_replacement();
  void set_replacement(Handle<UIFont> value);
  bool References(UIFont* font);
  static bool CheckIfRelated(UIFont* a, UIFont* b);
  /// Has all labels that use it begin anew.
  void MarkAsDirty();

  /// Has a dynamic font draw the text's characters; others have theirs.
  virtual void RebuildFontTexture(std::u16string szText, int nFontSize, FontStyle nFontStyle);
  /// Emoticons are no part of its texture: it leaves room for them.
  virtual bool useExtEmotionAtlas();
  virtual bool isDynFont();
  virtual Shared<BMGlyph> GetGlyph(int index, int size);
  /// Grows when a dynamic font had to begin its texture anew. From then on it draws only what is in view.
  virtual int sheets();

  // ---- texts

  std::u16string WrapText(const std::u16string& text, float maxWidth, int maxLineCount, bool encoding = false,
                          SymbolStyle symbolStyle = SymbolStyle::None, bool clip = false);
  /// Of the last wrap.
  int get_lineCount();
  /// Closes the tags whose ends were cut off: what is left of a link still answers.
  static void closeTags(std::u16string& text);
  std::u16string GetEndOfLineThatFits(const std::u16string& text, float maxWidth, bool encoding, SymbolStyle symbolStyle);
  Vector2 CalculatePrintedSize(const std::u16string& text, bool encoding, SymbolStyle symbolStyle);
  Vector2 CalculatePixelSize(const std::u16string& text, bool encoding, SymbolStyle symbolStyle);
  Vector2 CalculatePixelSize(const std::u16string& text, int textSpace, bool encoding, SymbolStyle symbolStyle);
  /// Adds the text to the lists, and to `widgets` what stands inside it. The line width is for the alignment.
  void Print(const std::u16string& text, Color color, Points verts, TexturePoints uvs, Colors cols,
             LabelExtWidgets widgets, bool encoding, SymbolStyle symbolStyle, Alignment alignment,
             int lineWidth);
  /// Moves the line whose vertices begin at the index and whose pen ended at x.
  void Align(Points verts, int indexOffset, Alignment alignment, int x, int lineWidth);

 protected:
  Shared<Material> mMat;
  Rect mUVRect{0, 0, 1, 1};
  Shared<BMFont> mFont = make<BMFont>();
  int mSpacingX = 0, mSpacingY = 0;
  Handle<Atlas> mAtlas;
  Handle<UIFont> mReplacement;
  int mFontBuildSize = 0;
  Shared<AtlasSprite> mSprite;
  bool mSpriteSet = false;
  int mlineCount = 1;
  Colors mColors = make<List<Color>>();

  inline static const std::u16string mPunctuationMark = u"。，、！？；·.,!?;~";

  /// All that are shown, as they stand now.
  static std::vector<Handle<UILabel>> labels();

 private:
  /// The font at the end of the chain of replacements, or this font when it has none. Breaks a ring that a scene file has made.
  UIFont& last();
  /// Has the last font do something at this font's build size and style.
  template <class F>
  auto forward(const F& call);
  Shared<AtlasSprite> sprite();
  int lineLimit(float maxWidth);
  Vector2 measure(const std::u16string& text, int spacing, bool encoding, SymbolStyle symbolStyle);
  void endInEllipsis(std::u16string& text, bool encoding, SymbolStyle symbolStyle);
};

template <class F>
auto UIFont::forward(const F& call) {
  struct Borrowed {
    UIFont& font;
    int size = font.mFontBuildSize;
    float shown = font.shownSize;
    FontStyle style = font.fontBuildStyle;
    ~Borrowed() { font.mFontBuildSize = size, font.shownSize = shown, font.fontBuildStyle = style; }
  } to{last()};
  to.font.mFontBuildSize = mFontBuildSize;
  to.font.shownSize = shownSize;
  to.font.fontBuildStyle = fontBuildStyle;
  return call(to.font);
}

}  // namespace dance
