/*
 * Draws characters with FreeType onto a growing sheet and lays out texts as meshes of textured
 * rectangles. A text goes through breakLines and lay, which ask glyph() for each character;
 * known() measures and caches it, and the sheet then provides a place for its shape. When there is
 * none, makeRoom enlarges or empties the sheet, corrects the cached coordinates and raises
 * version_, which makes earlier layouts outdated. The sheet keeps its shapes in memory and passes
 * on to the driver what has changed.
 */
#include "engine/drawing/font.h"

#include <ft2build.h>
#include <unicode/utf8.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_SYNTHESIS_H

#include <algorithm>
#include <fstream>

#include "engine/clock.h"
#include "engine/log.h"

namespace dance {

// ---- the sheet

bool GlyphSheet::place(int width, int height, int& x, int& y) {
  // Keeps the last two columns empty; blank() points into them.
  const int right = width_ - 2;
  if (x_ + width > right) fillFrom(left_, y_ + rowHeight_);
  // Still too wide means that the shape doesn't fit into this part of the sheet at all. The extra
  // 1 leaves an empty row at the bottom.
  if (x_ + width > right || y_ + height + 1 > height_) return false;
  x = x_;
  y = y_;
  // A gap of one pixel keeps neighbouring shapes from showing at the edges when the texture is
  // filtered.
  x_ += width + 1;
  rowHeight_ = std::max(rowHeight_, height);
  return true;
}

void GlyphSheet::write(int x, int y, int width, int height, const std::uint8_t* from, int pitch) {
  for (int row = 0; row < height; ++row) std::copy_n(from + row * pitch, width, shapes_.data() + (y + row) * width_ + x);
  // A changedTo_ of 0 means that no rows are waiting. Otherwise the range is widened to cover
  // both: rows 10 to 20 and 40 to 50 become 10 to 50.
  changedFrom_ = changedTo_ ? std::min(changedFrom_, y) : y;
  changedTo_ = std::max(changedTo_, y + height);
}

bool GlyphSheet::grow() {
  // Height and width double in turn: 512 x 512, 512 x 1024, 1024 x 1024 and so on, up to 4096 x
  // 4096.
  if (height_ <= width_) {
    if (height_ >= largest) return false;
    // Rows lie one after another in memory, so a higher sheet only needs more bytes at the end.
    // New shapes go into the lower half.
    fillFrom(0, height_);
    height_ *= 2;
    shapes_.resize(shapes_.size() * 2);
  } else {
    // New shapes go into the right half, from the top. Each old row has to be copied, since rows
    // now begin twice as far apart.
    fillFrom(width_, 0);
    Bytes wider(shapes_.size() * 2);
    for (std::size_t row = 0, width = std::size_t(width_); row < std::size_t(height_); ++row)
      std::copy_n(shapes_.data() + row * width, width, wider.data() + row * width * 2);
    width_ *= 2;
    shapes_ = std::move(wider);
  }
  // glTexSubImage2D can't change a texture's size, so the next upload has to allocate it again.
  made_ = false;
  return true;
}

void GlyphSheet::clear() {
  std::ranges::fill(shapes_, 0);
  fillFrom(0, 0);
  made_ = false;
}

void GlyphSheet::upload() {
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  // The waiting rows are forgotten in either case, as a full upload contains them too.
  const int from = std::exchange(changedFrom_, 0), to = std::exchange(changedTo_, 0);
  if (std::exchange(made_, true)) {
    if (to)
      glTexSubImage2D(GL_TEXTURE_2D, 0, 0, from, width_, to - from, GL_RED, GL_UNSIGNED_BYTE, shapes_.data() + from * width_);
    return;
  }
  glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width_, height_, 0, GL_RED, GL_UNSIGNED_BYTE, shapes_.data());
  // The only stored channel is red. Shaders read it as alpha, with white as the colour, so that a
  // tint colours the text.
  for (const auto channel : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B})
    glTexParameteri(GL_TEXTURE_2D, channel, GL_ONE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
}

// ---- the font

struct Font::Face {
  // FreeType reads from these bytes for as long as the face exists and makes no copy. They have to
  // outlive it.
  Bytes file;
  FT_Face face = nullptr;

  explicit Face(Bytes bytes) : file(std::move(bytes)) {
    static FT_Library library = [] {
      FT_Library made = nullptr;
      FT_Init_FreeType(&made);
      return made;
    }();
    if (FT_New_Memory_Face(library, file.data(), FT_Long(file.size()), 0, &face))
      throw std::invalid_argument("this is no font file");
  }
  ~Face() { FT_Done_Face(face); }

  /// Loads the character's outline, and keeps it for a `draw` that follows.
  bool load(char32_t character, int pixels, FontStyle style) {
    const std::tuple wanted(character, pixels, style);
    if (loaded == wanted) return true;
    // The slot holds one glyph. Forgetting it first means that a failed load isn't mistaken for a
    // finished one.
    loaded.reset();
    FT_Set_Pixel_Sizes(face, 0, FT_UInt(pixels));
    if (FT_Load_Char(face, character, FT_LOAD_NO_BITMAP) || face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return false;
    // The styles work as bits: BoldAndItalic is 3, which contains Bold (1) and Italic (2).
    if (int(style) & int(FontStyle::Bold)) FT_GlyphSlot_Embolden(face->glyph);
    if (int(style) & int(FontStyle::Italic)) FT_GlyphSlot_Oblique(face->glyph);
    loaded = wanted;
    return true;
  }
  const FT_Bitmap* draw(char32_t character, int pixels, FontStyle style) {
    if (!load(character, pixels, style)) return nullptr;
    // Rendering replaces the outline in the slot by a bitmap, so the next load has to start
    // afresh.
    loaded.reset();
    return FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) ? nullptr : &face->glyph->bitmap;
  }

 private:
  std::optional<std::tuple<char32_t, int, FontStyle>> loaded;
};

Font::Font(Bytes file) : face_(std::make_unique<Face>(std::move(file))) {}
Font::~Font() = default;

Shared<Font> Font::get_standard() {
  // Made on the first call and never deleted. If the file is missing, the error is logged once and
  // later calls return null too.
  static auto& font = *new Shared<Font>([]() -> Shared<Font> {
    constexpr auto path = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";
    // Opened at its end, so that tellg gives the size.
    if (std::ifstream file(path, std::ios::binary | std::ios::ate); file) {
      Bytes bytes(std::size_t(file.tellg()));
      file.seekg(0).read(reinterpret_cast<char*>(bytes.data()), std::streamsize(bytes.size()));
      return make<Font>(std::move(bytes));
    }
    engine_log::error("texts can not be drawn, there is no font " + std::string(path));
    return nullptr;
  }());
  return font;
}

Font::Glyph& Font::known(char32_t character, int pixels, FontStyle style) {
  pixels = std::clamp(pixels, 1, 512);
  // The style takes the two lowest bits, so sizes and styles can't collide: 24 pixels in bold has
  // the key 97.
  auto& table = glyphs_[pixels * 4 + (int(style) & 3)];
  if (Glyph* known = table.find(character)) return *known;
  // Stored before loading, as an empty character that counts as drawn. One that can't be loaded
  // therefore isn't tried again.
  Glyph& made = table[character] = {blank(), {}, 0, true};
  if (!face_->load(character, pixels, style)) return made;
  auto& slot = *face_->face->glyph;
  FT_BBox box;  // in 64ths of a pixel
  FT_Outline_Get_CBox(&slot.outline, &box);
  // Rounds outwards to whole pixels: xMin = -10 and xMax = 130 give left = -1, a right edge of 3
  // and width = 4.
  const long left = box.xMin >> 6, top = (box.yMax + 63) >> 6, width = ((box.xMax + 63) >> 6) - left,
             height = top - (box.yMin >> 6);
  constexpr long most = GlyphSheet::largest - 4;
  if (width >= most || height >= most) return made;
  made.shape = {float(left), float(top), float(width), -float(height)};
  made.advance = std::round(float(slot.advance.x) / 64);
  // Characters without a visible shape, such as spaces, need no place on the sheet.
  made.drawn = !width || !height;
  return made;
}

Font::Glyph Font::glyph(char32_t character, int pixels, FontStyle style) {
  Glyph& made = known(character, pixels, style);
  if (made.drawn) return made;
  const int width = int(made.shape.width), height = -int(made.shape.height), before = version_;
  int x, y;
  // If no room can be made, the character keeps its size but shows an empty spot. As it isn't
  // marked as drawn, a later call tries again.
  while (!sheet_->place(width, height, x, y))
    if (!makeRoom()) return made;
  if (const FT_Bitmap* drawn = face_->draw(character, std::clamp(pixels, 1, 512), style))
    sheet_->write(x, y, std::min(width, int(drawn->width)), std::min(height, int(drawn->rows)), drawn->buffer, drawn->pitch);
  // Read after the loop, since the sheet may have grown in it.
  const float w = float(sheet_->get_width()), h = float(sheet_->get_height());
  // Starts at the shape's lowest row and goes back up. A 10 x 20 shape at (1, 1) on a 512 x 512
  // sheet gets v = 21/512 and a height of -20/512.
  made.uv = {float(x) / w, float(y + height) / h, float(width) / w, -float(height) / h};
  made.drawn = true;
  const Glyph answer = made;  // a copy: listeners may ask for more characters, which can move this one
  if (version_ != before) sheetChanged();
  return answer;
}

Rect Font::blank() const { return {1 - 0.5f / float(sheet_->get_width()), 0.5f / float(sheet_->get_height()), 0, 0}; }

bool Font::makeRoom() {
  constexpr double shortest = 5;  // seconds before a full sheet may be emptied again, as filling it takes longer than a frame
  const float width = float(sheet_->get_width()), height = float(sheet_->get_height());
  const bool grown = sheet_->grow();
  if (!grown) {
    // The first emptying is always allowed, because sheetSince_ starts at minus infinity.
    if (gameClock.realTime - sheetSince_ < shortest) return false;
    sheetSince_ = gameClock.realTime;
    ++sheets_;
    sheet_->clear();
  }
  ++version_;
  // Shapes keep their pixels when the sheet grows, so their fractions shrink: twice the width
  // makes x 0.5. After emptying both factors are 1.
  const float x = width / float(sheet_->get_width()), y = height / float(sheet_->get_height());
  for (auto& [key, table] : glyphs_)
    table.each([&](Glyph& glyph) {
      const bool empty = !glyph.shape.width || !glyph.shape.height;
      // Sizes stay valid after emptying; only the drawing has to be repeated when the character is
      // next needed.
      if (!grown) glyph.drawn = empty;
      glyph.uv = glyph.drawn && !empty ? Rect{glyph.uv.x * x, glyph.uv.y * y, glyph.uv.width * x, glyph.uv.height * y}
                                       : blank();
    });
  return true;
}

bool Font::has(char32_t character) const { return FT_Get_Char_Index(face_->face, character); }

float Font::widthOf(std::u32string_view line, int pixels) {
  float width = 0;
  for (const char32_t c : line) width += glyph(c, pixels).advance;
  return width;
}

std::vector<std::u32string> Font::breakLines(std::string_view text, const Layout& layout) {
  // There is always at least one line, even for an empty text. lay relies on it when it looks for
  // the widest.
  std::vector<std::u32string> lines(1);
  float width = 0;
  std::size_t breakAt = 0;  // where the last line may be broken
  for (std::int32_t i = 0, end = std::int32_t(text.size()); i < end;) {
    UChar32 c;
    U8_NEXT_OR_FFFD(text.data(), i, end, c);
    if (c == '\n') {
      lines.emplace_back();
      width = 0, breakAt = 0;
    }
    if (c < ' ') continue;
    width += glyph(char32_t(c), layout.pixels).advance;
    const bool chinese = c >= 0x2e80;  // may be broken anywhere; other text breaks after its spaces
    // Spaces may stick out beyond the limit. A line without characters accepts any character, so
    // even a tiny width can't cause endless breaks.
    if (layout.width > 0 && width > layout.width && c != ' ' && !lines.back().empty()) {
      // If the l of "hello world" is too much, breakAt is 6 and "wor" moves down with it. Without
      // an earlier break the line ends right before the new character.
      const std::size_t from = !chinese && breakAt ? breakAt : lines.back().size();
      std::u32string rest = lines.back().substr(from);
      lines.back().resize(from);
      while (lines.back().ends_with(U' ')) lines.back().pop_back();
      lines.push_back(std::move(rest));
      width = widthOf(lines.back(), layout.pixels) + glyph(char32_t(c), layout.pixels).advance;
      breakAt = 0;
    }
    lines.back() += char32_t(c);
    if (c == ' ' || chinese) breakAt = lines.back().size();
  }
  return lines;
}

Vector2 Font::lay(std::string_view text, const Layout& layout, Mesh& mesh) {
  const auto lines = breakLines(text, layout);
  std::vector<float> widths;
  for (auto& line : lines) widths.push_back(widthOf(line, layout.pixels));
  // Alignment works within the limit when the text is narrower, and within the widest line
  // otherwise.
  const float width = *std::max_element(widths.begin(), widths.end()), box = std::max(width, layout.width);
  const float step = std::round(float(layout.pixels) * 1.3f);
  // If the sheet grows meanwhile, the characters have moved on it, and the text is laid out again. The sheet doubles each time,
  // so a few rounds are enough.
  for (int round = 0, before = -1; before != version_ && round < 5; ++round) {
    before = version_;
    mesh.vertices.clear(), mesh.uv.clear(), mesh.triangles.clear();
    // Capitals are centred vertically. Whole pixels keep letters sharp.
    float y = std::round(step * (float(lines.size()) / 2 - 0.5f) - float(layout.pixels) * 0.36f);
    for (std::size_t i = 0; i < lines.size(); ++i, y -= step) {
      const float free = box - widths[i];
      float x = std::round(-box / 2 + (layout.alignment == TextAlignment::Left    ? 0
                                       : layout.alignment == TextAlignment::Right ? free
                                                                                  : free / 2));
      for (const char32_t c : lines[i]) {
        const Glyph g = glyph(c, layout.pixels);
        const int first = int(mesh.vertices.size());
        // Clockwise from the top left. The shape's height is negative, so down = 1 lowers the
        // corner; the sheet rectangle begins at the bottom, hence 1 - down.
        for (const auto& [right, down] : {std::pair(0, 0), std::pair(1, 0), std::pair(1, 1), std::pair(0, 1)}) {
          mesh.vertices.push_back({x + g.shape.x + float(right) * g.shape.width, y + g.shape.y + float(down) * g.shape.height});
          mesh.uv.push_back({g.uv.x + float(right) * g.uv.width, g.uv.y + float(1 - down) * g.uv.height});
        }
        if (g.shape.width > 0)
          for (const int corner : {0, 1, 2, 0, 2, 3}) mesh.triangles.push_back(first + corner);
        x += g.advance;
      }
    }
  }
  mesh.Apply();
  return {width, step * float(lines.size())};
}

MEMBERS(GlyphSheet) { return {}; }
FACADE(Font) { return {READONLY(standard), CONSTRUCTOR(Bytes)}; }

}  // namespace dance
