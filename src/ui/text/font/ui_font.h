// The font of labels. A table lists its characters as rectangles of a texture, which belongs to a material or is a sprite of an
// atlas. A font can also name a replacement: another font that is used instead. It wraps, measures and prints texts with their
// markup (see tags/markup.h). In a scene file:
//
//   {"class": "UIFont", "mAtlas": "@/Atlases/Numbers:Atlas", "mFont": {"class": "BMFont", ...}}
//
// Labels share fonts. Right before each use, a label sets what differs between labels: build size and style, spacing and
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
  /// How emoticons are shown: as plain text, in their own colours, or tinted with the text's colour.
  NESTED_ENUM(UIFont, SymbolStyle, None, Uncolored, Colored)
  NESTED_ENUM(UIFont, Alignment, Left, Center, Right)

  UIFont() { HOTFIX_NEW(); }

  // ---- what labels set

  int get_fontBuildSize();
  void set_fontBuildSize(int value);
  /// The style of a dynamic font's characters. RebuildFontTexture sets it, too.
  FontStyle fontBuildStyle = FontStyle::Normal;
  /// The size at which the characters are drawn for the display, in its pixels. Texts measure the same whatever it is. With
  /// `unseen` the characters are measured, but not drawn.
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
  /// The part of the material's texture that has the characters.
  Rect get_uvRect();
  /// How large a pixel of the atlas is on the screen.
  float get_pixelSize();
  /// The height of a character in pixels. Maximum widths, printed sizes and vertices are in this unit.
  int get_charSize();
  int get_size();
  /// The font that is used instead of this one, or null.
  Handle<UIFont> get_replacement();
  void set_replacement(Handle<UIFont> value);
  bool References(UIFont* font);
  static bool CheckIfRelated(UIFont* a, UIFont* b);
  /// Refreshes all labels that use the font.
  void MarkAsDirty();

  /// Has a dynamic font draw the characters of the text. Other fonts already have theirs.
  virtual void RebuildFontTexture(std::u16string szText, int nFontSize, FontStyle nFontStyle);
  /// Whether emoticons are missing from its texture, so that it only leaves room for them.
  virtual bool useExtEmotionAtlas();
  virtual bool isDynFont();
  virtual Shared<BMGlyph> GetGlyph(int index, int size);
  /// Grows when a dynamic font had to clear its texture to make room. From then on it only draws the characters of visible
  /// labels.
  virtual int sheets();

  // ---- texts

  std::u16string WrapText(const std::u16string& text, float maxWidth, int maxLineCount, bool encoding = false,
                          SymbolStyle symbolStyle = SymbolStyle::None, bool clip = false);
  /// The number of lines from the last WrapText.
  int get_lineCount();
  /// Closes the tags whose ends were cut off, so that the rest of a link can still be clicked.
  static void closeTags(std::u16string& text);
  std::u16string GetEndOfLineThatFits(const std::u16string& text, float maxWidth, bool encoding, SymbolStyle symbolStyle);
  Vector2 CalculatePrintedSize(const std::u16string& text, bool encoding, SymbolStyle symbolStyle);
  Vector2 CalculatePixelSize(const std::u16string& text, bool encoding, SymbolStyle symbolStyle);
  Vector2 CalculatePixelSize(const std::u16string& text, int textSpace, bool encoding, SymbolStyle symbolStyle);
  /// Adds the text to the lists, and the pictures and links inside it to `widgets`. The line width is only used for the
  /// alignment.
  void Print(const std::u16string& text, Color color, Points verts, TexturePoints uvs, Colors cols,
             LabelExtWidgets widgets, bool encoding, SymbolStyle symbolStyle, Alignment alignment,
             int lineWidth);
  /// Aligns one line: its vertices begin at `indexOffset`, and the pen ended at `x`.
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

  /// A copy of the list of running labels: the list itself may change while callers go through it.
  static std::vector<Handle<UILabel>> labels();

 private:
  /// The font at the end of the chain of replacements, or this font when it has none. Breaks a ring that a scene file has made.
  UIFont& last();
  /// Calls `call` with that last font, which gets this font's build size and style.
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
