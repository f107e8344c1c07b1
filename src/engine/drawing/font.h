// Fonts. Each character is drawn onto a sheet when it is first needed.
#pragma once
#include <memory>

#include "engine/drawing/character_table.h"
#include "engine/drawing/mesh.h"
#include "engine/drawing/texture.h"

namespace dance {

ENUM(TextAlignment, Left, Center, Right);
ENUM(FontStyle, Normal, Bold, Italic, BoldAndItalic);

/// One texture with the characters that were needed so far. Its alpha channel holds their shapes. Its last two columns stay
/// empty, for characters that show nothing.
class GlyphSheet : public Texture {
  PLAIN_CLASS(GlyphSheet, Texture)
 public:
  static constexpr int largest = 4096;
  GlyphSheet() : Texture(512, 512), shapes_(512 * 512) { repeats = false; }
  /// Finds a free place for a shape. False when the sheet is full.
  bool place(int width, int height, int& x, int& y);
  void write(int x, int y, int width, int height, const std::uint8_t* from, int pitch);
  /// Makes room beside or below the shapes, which stay where they are. False when it can't grow any more.
  bool grow();
  /// Starts again with an empty sheet.
  void clear();

 private:
  void upload() override;
  /// From now on shapes go into the part of the sheet that begins at this point, row by row.
  void fillFrom(int x, int y) { left_ = x, x_ = x + 1, y_ = y + 1, rowHeight_ = 0; }

  Bytes shapes_;
  int left_ = 0, x_ = 1, y_ = 1, rowHeight_ = 0;
  bool made_ = false;
  int changedFrom_ = 0, changedTo_ = 0;  // the rows that upload() has to pass on
};

class Font : public Object {
  PLAIN_CLASS(Font, Object)
 public:
  explicit Font(Bytes file);
  ~Font() override;
  /// The font with every character that the client's own texts need. Null when it isn't installed.
  static Shared<Font> get_standard();

  struct Glyph {
    Rect uv;     // on the sheet, where shapes stand upside down; an empty spot until it is drawn
    Rect shape;  // in pixels from the pen's position on the baseline: left, top, width, and the height as a negative number
    float advance;
    bool drawn;
  };
  /// Returns the character. It is drawn first, if it hasn't been yet and there is room on the sheet.
  Glyph glyph(char32_t character, int pixels, FontStyle style = FontStyle::Normal);
  /// Returns the character without drawing it. Its size is right, but it may have no place on the sheet yet.
  Glyph measured(char32_t character, int pixels, FontStyle style) { return known(character, pixels, style); }
  /// Whether the font has the character. Others are drawn as an empty box.
  bool has(char32_t character) const;
  Texture& sheet() { return *sheet_; }
  /// Increases when the sheet grows or is emptied: texts that were laid out before have to be laid out again.
  int version() const { return version_; }
  /// Increases when a full sheet is emptied. That happens at most once every few seconds; characters that don't fit until then
  /// are left out.
  int sheets() const { return sheets_; }
  Event<void()> sheetChanged;

  struct Layout {
    int pixels = 24;
    float width = 0;  // lines that are longer are broken; 0 for no limit
    TextAlignment alignment = TextAlignment::Center;
  };
  /// Lays the text out as a mesh around the origin, one unit per pixel. Returns its size.
  Vector2 lay(std::string_view text, const Layout& layout, Mesh& mesh);

 private:
  struct Face;
  Glyph& known(char32_t character, int pixels, FontStyle style);
  bool makeRoom();
  /// A place on the sheet that shows nothing.
  Rect blank() const;
  std::vector<std::u32string> breakLines(std::string_view text, const Layout& layout);
  float widthOf(std::u32string_view line, int pixels);
  const std::unique_ptr<Face> face_;
  Shared<GlyphSheet> sheet_ = make<GlyphSheet>();
  std::unordered_map<int, CharacterTable<Glyph>> glyphs_;  // by size and style
  int version_ = 0, sheets_ = 0;
  double sheetSince_ = -std::numeric_limits<double>::infinity();  // when the sheet was last emptied, in real seconds
};

}  // namespace dance
