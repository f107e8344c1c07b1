// Typefaces. Characters are drawn into a sheet when they are first asked for.
#pragma once
#include <map>
#include <memory>

#include "engine/drawing/mesh.h"
#include "engine/drawing/texture.h"

namespace dance {

ENUM(TextAlignment, Left, Center, Right);

/// All characters asked for so far, as one texture with their shapes in its alpha.
class GlyphSheet : public Texture {
  PLAIN_CLASS(GlyphSheet, Texture)
 public:
  GlyphSheet() : Texture(512, 512), shapes_(512 * 512) { repeats = false; }
  /// A free place for a shape, or false when the sheet is full.
  bool place(int width, int height, int& x, int& y);
  void write(int x, int y, int width, int height, const std::uint8_t* from, int pitch);
  /// Starts again, twice as high and wide where that is possible.
  void restart();

 private:
  void upload() override;
  Bytes shapes_;
  int x_ = 1, y_ = 1, rowHeight_ = 0;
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
    Rect uv;     // on the sheet; the shape's top row is the lower one
    Rect shape;  // in pixels from the pen's place on the base line: left, top, width, height downwards
    float advance;
  };
  const Glyph& glyph(char32_t character, int pixels);
  Texture& sheet() { return *sheet_; }
  /// Grows when the sheet was made anew: what was laid out before has to be laid out again.
  int version() const { return version_; }

  struct Layout {
    int pixels = 24;
    float width = 0;  // lines that are longer are broken; 0 for no limit
    TextAlignment alignment = TextAlignment::Center;
  };
  /// The text as a mesh around the origin, one unit to the pixel. Answers its size.
  Vector2 lay(std::string_view text, const Layout& layout, Mesh& mesh);

 private:
  struct Face;
  std::vector<std::u32string> breakLines(std::string_view text, const Layout& layout);
  float widthOf(std::u32string_view line, int pixels);
  const std::unique_ptr<Face> face_;
  Shared<GlyphSheet> sheet_ = make<GlyphSheet>();
  std::map<std::pair<int, char32_t>, Glyph> glyphs_;
  int version_ = 0;
};

}  // namespace dance
