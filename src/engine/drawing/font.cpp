#include "engine/drawing/font.h"

#include <ft2build.h>
#include <unicode/utf8.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <fstream>

#include "engine/log.h"

namespace dance {

// ---- the sheet

bool GlyphSheet::place(int width, int height, int& x, int& y) {
  if (x_ + width + 1 > width_) {
    x_ = 1;
    y_ += std::exchange(rowHeight_, 0) + 1;
  }
  if (width + 2 > width_ || y_ + height + 1 > height_) return false;
  x = x_;
  y = y_;
  x_ += width + 1;
  rowHeight_ = std::max(rowHeight_, height);
  return true;
}

void GlyphSheet::write(int x, int y, int width, int height, const std::uint8_t* from, int pitch) {
  for (int row = 0; row < height; ++row) std::copy_n(from + row * pitch, width, shapes_.data() + (y + row) * width_ + x);
  changedFrom_ = changedTo_ ? std::min(changedFrom_, y) : y;
  changedTo_ = std::max(changedTo_, y + height);
}

void GlyphSheet::restart() {
  constexpr int largest = 4096;
  width_ = height_ = std::min(2 * width_, largest);
  shapes_.assign(std::size_t(width_) * std::size_t(height_), 0);
  x_ = y_ = 1;
  rowHeight_ = changedTo_ = 0;
  made_ = false;
}

void GlyphSheet::upload() {
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  const int from = std::exchange(changedFrom_, 0), to = std::exchange(changedTo_, 0);
  if (std::exchange(made_, true)) {
    if (to) glTexSubImage2D(GL_TEXTURE_2D, 0, 0, from, width_, to - from, GL_RED, GL_UNSIGNED_BYTE, shapes_.data() + from * width_);
    return;
  }
  glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width_, height_, 0, GL_RED, GL_UNSIGNED_BYTE, shapes_.data());
  for (const auto channel : {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B}) glTexParameteri(GL_TEXTURE_2D, channel, GL_ONE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
}

// ---- the font

struct Font::Face {
  Bytes file;
  FT_Face face = nullptr;

  explicit Face(Bytes bytes) : file(std::move(bytes)) {
    static FT_Library library = [] {
      FT_Library made = nullptr;
      FT_Init_FreeType(&made);
      return made;
    }();
    if (FT_New_Memory_Face(library, file.data(), FT_Long(file.size()), 0, &face)) throw std::invalid_argument("this is no font file");
  }
  ~Face() { FT_Done_Face(face); }
};

Font::Font(Bytes file) : face_(std::make_unique<Face>(std::move(file))) {}
Font::~Font() = default;

Shared<Font> Font::get_standard() {
  static auto& font = *new Shared<Font>([]() -> Shared<Font> {
    constexpr auto path = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";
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

const Font::Glyph& Font::glyph(char32_t character, int pixels) {
  const std::pair key(pixels, character);
  if (const auto it = glyphs_.find(key); it != glyphs_.end()) return it->second;
  FT_Set_Pixel_Sizes(face_->face, 0, FT_UInt(std::clamp(pixels, 1, 512)));
  FT_Load_Char(face_->face, character, FT_LOAD_RENDER);
  const auto& slot = *face_->face->glyph;
  const int width = int(slot.bitmap.width), height = int(slot.bitmap.rows);
  int x, y;
  if (!sheet_->place(width, height, x, y)) {
    sheet_->restart();
    glyphs_.clear();
    ++version_;
    if (!sheet_->place(width, height, x, y)) throw std::length_error("a character does not fit on the largest sheet");
  }
  sheet_->write(x, y, width, height, slot.bitmap.buffer, slot.bitmap.pitch);
  const float w = float(sheet_->get_width()), h = float(sheet_->get_height());
  return glyphs_[key] = {{float(x) / w, float(y + height) / h, float(width) / w, -float(height) / h},
                         {float(slot.bitmap_left), float(slot.bitmap_top), float(width), -float(height)},
                         float(slot.advance.x) / 64};
}

float Font::widthOf(std::u32string_view line, int pixels) {
  float width = 0;
  for (const char32_t c : line) width += glyph(c, pixels).advance;
  return width;
}

std::vector<std::u32string> Font::breakLines(std::string_view text, const Layout& layout) {
  std::vector<std::u32string> lines(1);
  float width = 0;
  std::size_t breakAt = 0;  // in the last line: where it may end
  for (std::int32_t i = 0, end = std::int32_t(text.size()); i < end;) {
    UChar32 c;
    U8_NEXT_OR_FFFD(text.data(), i, end, c);
    if (c == '\n') {
      lines.emplace_back();
      width = 0, breakAt = 0;
    }
    if (c < ' ') continue;
    width += glyph(char32_t(c), layout.pixels).advance;
    const bool chinese = c >= 0x2e80;  // may be broken anywhere, other writing after its spaces
    if (layout.width > 0 && width > layout.width && c != ' ' && !lines.back().empty()) {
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
  const float width = *std::max_element(widths.begin(), widths.end()), box = std::max(width, layout.width);
  const float step = std::round(float(layout.pixels) * 1.3f);
  // A sheet that fills up on the way begins anew. It doubles each time, so that is over after a few rounds.
  for (int round = 0, before = -1; before != version_ && round < 5; ++round) {
    before = version_;
    mesh.vertices.clear(), mesh.uv.clear(), mesh.triangles.clear();
    // Capitals stand around the middle. Whole pixels keep letters sharp.
    float y = std::round(step * (float(lines.size()) / 2 - 0.5f) - float(layout.pixels) * 0.36f);
    for (std::size_t i = 0; i < lines.size(); ++i, y -= step) {
      const float free = box - widths[i];
      float x = std::round(-box / 2 + (layout.alignment == TextAlignment::Left ? 0 : layout.alignment == TextAlignment::Right ? free : free / 2));
      for (const char32_t c : lines[i]) {
        const Glyph& g = glyph(c, layout.pixels);
        const int first = int(mesh.vertices.size());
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
