// Typefaces. Characters are drawn into a sheet when they are first asked for.
#pragma once
#include <memory>

#include "engine/drawing/character_table.h"
#include "engine/drawing/mesh.h"
#include "engine/drawing/texture.h"

namespace dance {

ENUM(TextAlignment, Left, Center, Right);
ENUM(FontStyle, Normal, Bold, Italic, BoldAndItalic);

/// All characters asked for so far, as one texture with their shapes in its alpha. Its last two columns stay
/// free: what lies there shows nothing.
class GlyphSheet : public Texture {
  PLAIN_CLASS(GlyphSheet, Texture)
 public:
  static constexpr int largest = 4096;
  GlyphSheet() : Texture(512, 512), shapes_(512 * 512) { repeats = false; }
  /// A free place for a shape, or false when the sheet is full.
  bool place(int width, int height, int& x, int& y);
  void write(int x, int y, int width, int height, const std::uint8_t* from, int pitch);
  /// Makes room beside or below the shapes, which stay where they are. False when it is as large as can be.
  bool grow();
  /// Starts again, without any shape.
  void clear();

 private:
  void upload() override;
  /// Shapes are put into rows, from here to the sheet's end.
  void fillFrom(int x, int y) { left_ = x, x_ = x + 1, y_ = y + 1, rowHeight_ = 0; }

  Bytes shapes_;
  int left_ = 0, x_ = 1, y_ = 1, rowHeight_ = 0;
  bool made_ = false;
  int changedFrom_ = 0, changedTo_ = 0;  // rows
};

class Font : public Object {
  PLAIN_CLASS(Font, Object)
 public:
  explicit Font(Bytes file);
  ~Font() override;
  /// The one with every character the client's own texts need.
  static Shared<Font> get_standard();

  struct Glyph {
    Rect uv;     // on the sheet; the shape's top row is the lower one. Shows nothing while it isn't drawn
    Rect shape;  // in pixels from the pen's place on the base line: left, top, width, height downwards
    float advance;
    bool drawn;
  };
  /// Draws it, while there is room on the sheet.
  Glyph glyph(char32_t character, int pixels, FontStyle style = FontStyle::Normal);
  /// As it is now, drawn or not: its size is known in any case.
  Glyph measured(char32_t character, int pixels, FontStyle style) { return known(character, pixels, style); }
  /// Others are drawn as an empty box.
  bool has(char32_t character) const;
  Texture& sheet() { return *sheet_; }
  /// Grows when the sheet changes its size: what was laid out before has to be laid out again.
  int version() const { return version_; }
  /// Grows when the sheet was full and began anew, without any character. That happens once in a while: what
  /// doesn't fit even so is left out.
  int sheets() const { return sheets_; }
  Event<void()> sheetChanged;

  struct Layout {
    int pixels = 24;
    float width = 0;  // lines that are longer are broken; 0 for no limit
    TextAlignment alignment = TextAlignment::Center;
  };
  /// The text as a mesh around the origin, one unit to the pixel. Answers its size.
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
  double sheetSince_ = -std::numeric_limits<double>::infinity();  // in real seconds
};

}  // namespace dance
