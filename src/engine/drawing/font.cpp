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
    std::ifstream file(path, std::ios::binary);
    if (file) return make<Font>(Bytes(std::istreambuf_iterator<char>(file), {}));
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

Vector2 Font::lay(std::string_view text, const Layout& layout, Mesh& mesh) {
  struct Line {
    std::vector<std::pair<char32_t, float>> characters;  // with the pen's place
    float width = 0;
  };
  // A sheet that fills up on the way begins anew, which is over after a few rounds: it doubles each time.
  for (int round = 0, before = -1; before != version_ && round < 4; ++round) {
    before = version_;
    std::vector<Line> lines(1);
    std::size_t breakAt = 0;  // in the last line: where it may be broken
    const auto newLine = [&] { lines.emplace_back(), breakAt = 0; };
    for (std::int32_t i = 0, end = std::int32_t(text.size()); i < end;) {
      UChar32 c;
      U8_NEXT_OR_FFFD(text.data(), i, end, c);
      if (c == '\n') {
        newLine();
        continue;
      }
      if (c < ' ') continue;
      const float advance = glyph(char32_t(c), layout.pixels).advance;
      auto& line = lines.back().characters;
      if (layout.width > 0 && !line.empty() && c != ' ' && lines.back().width + advance > layout.width) {
        // Chinese is broken anywhere, other writing after a space where the line has one.
        const std::size_t from = c < 0x2e80 && breakAt ? breakAt : line.size();
        const std::vector moved(line.begin() + std::ptrdiff_t(from), line.end());
        line.resize(from);
        newLine();
        for (auto& [character, pen] : moved) {
          lines.back().characters.emplace_back(character, lines.back().width);
          lines.back().width += glyph(character, layout.pixels).advance;
        }
      }
      lines.back().characters.emplace_back(char32_t(c), lines.back().width);
      lines.back().width += advance;
      if (c == ' ' || c >= 0x2e80) breakAt = lines.back().characters.size();
    }

    const float step = float(layout.pixels) * 1.3f;
    float width = 0;
    for (auto& line : lines) {
      if (!line.characters.empty() && line.characters.back().first == ' ') line.width = line.characters.back().second;
      width = std::max(width, line.width);
    }
    mesh.vertices.clear(), mesh.uv.clear(), mesh.triangles.clear();
    const float box = std::max(width, layout.width);
    float y = step * (float(lines.size()) / 2 - 0.5f) - float(layout.pixels) * 0.36f;  // capitals stand around the middle
    for (auto& line : lines) {
      const float x = layout.alignment == TextAlignment::Left ? -box / 2 : layout.alignment == TextAlignment::Right ? box / 2 - line.width : -line.width / 2;
      for (auto& [character, pen] : line.characters) {
        const Glyph& g = glyph(character, layout.pixels);
        if (g.shape.width <= 0) continue;
        const int first = int(mesh.vertices.size());
        for (const auto& [dx, dy] : {std::pair(0, 0), std::pair(1, 0), std::pair(1, 1), std::pair(0, 1)}) {
          mesh.vertices.push_back({x + pen + g.shape.x + float(dx) * g.shape.width, y + g.shape.y + float(dy) * g.shape.height});
          mesh.uv.push_back({g.uv.x + float(dx) * g.uv.width, g.uv.y + g.uv.height + float(dy) * -g.uv.height});
        }
        for (const int corner : {0, 1, 2, 0, 2, 3}) mesh.triangles.push_back(first + corner);
      }
      y -= step;
    }
    mesh.Apply();
    if (before == version_) return {width, step * float(lines.size())};
  }
  return {};
}

MEMBERS(GlyphSheet) { return {}; }
FACADE(Font) { return {READONLY(standard), CONSTRUCTOR(Bytes)}; }

}  // namespace dance
