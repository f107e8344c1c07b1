/*
 * Lays out text and draws glyphs into a font's sheet, checking where lines break and how the sheet
 * fills. The layout test reads its results from the size that lay returns and from the mesh it
 * writes. The other two make a font of their own from a file at a fixed system path, so they need
 * it installed. They fill the sheet through glyph, first until it grows, then until it is full.
 */
#include "engine/drawing/font.h"

#include <fstream>
#include <set>

#include "engine/clock.h"
#include "script.h"

namespace dance {
namespace {

TEST(Font, BreaksLinesBetweenWordsAndChineseAnywhere) {
  const auto font = Font::get_standard();
  const auto mesh = make<Mesh>();
  // A letter is a square of two triangles, so six indices; spaces and line breaks add none.
  const auto letters = [&] { return mesh->triangles.size() / 6; };
  const auto size = [&](const char* text, float width) { return font->lay(text, {.pixels = 20, .width = width}, *mesh); };
  const float line = size("x", 0).y, word = size("word", 0).x, character = size("舞", 0).x;
  EXPECT_NEAR(character, 20, 1);
  const struct {
    const char* text;
    float width;
    float lines;
    std::size_t letters;
  } cases[] = {
      {"", 0, 1, 0},          {"one\ntwo", 0, 2, 6},        {"word word", word + 2, 2, 8}, {"wordword", word + 2, 2, 8}, {"word word", 1000, 1, 8},
      {"舞蹈舞蹈舞", 45, 3, 5}, {"a word", word + 2, 2, 5}, {"Xin hãy thoát ra", 0, 1, 13},
  };
  // Five characters of about 20 pixels in a width of 45 go two to a line, which makes 3 lines.
  // "wordword" has no space to break at and is cut inside the word.
  for (auto& c : cases) {
    const Vector2 got = size(c.text, c.width);
    EXPECT_EQ(got.y, c.lines * line) << c.text;
    EXPECT_EQ(letters(), c.letters) << c.text;
    if (c.width > 0) {
      EXPECT_LE(got.x, c.width) << c.text;
    }
  }
}

TEST(Font, SheetGrowsAndKeepsItsShapes) {
  std::ifstream file("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", std::ios::binary);
  const auto font = make<Font>(Bytes(std::istreambuf_iterator(file), {}));
  int told = 0;
  font->sheetChanged.add([&] { ++told; });
  // Multiplied by the size of the sheet, the shares in uv become texels. Those must stay the same
  // when the sheet grows, although the shares themselves change.
  const auto texels = [&](char32_t c, FontStyle style) {
    const Rect uv = font->glyph(c, 48, style).uv;
    const auto width = float(font->sheet().get_width()), height = float(font->sheet().get_height());
    EXPECT_LE((uv.x + uv.width) * width, width - 2);
    return std::tuple(uv.x * width, uv.y * height, uv.width * width, uv.height * height);
  };
  const auto places = [&] {
    std::vector<std::tuple<float, float, float, float>> all;
    for (const FontStyle style : {FontStyle::Normal, FontStyle::Bold, FontStyle::Italic, FontStyle::BoldAndItalic})
      for (char32_t c = 0x4e00; c < 0x4e00 + 30; ++c) all.push_back(texels(c, style));
    return all;
  };
  const auto before = places();
  EXPECT_EQ(std::set(before.begin(), before.end()).size(), before.size());
  const int version = font->version();
  told = 0;
  for (char32_t c = 0x5000; c < 0x5000 + 700; ++c) font->glyph(c, 48);
  EXPECT_GT(told, 0);
  EXPECT_GT(font->version(), version);
  EXPECT_EQ(places(), before);
}

TEST(Font, AFullSheetBeginsAnewOnceInAWhile) {
  std::ifstream file("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", std::ios::binary);
  const auto font = make<Font>(Bytes(std::istreambuf_iterator(file), {}));
  const auto draw = [&](int from) {
    int drawn = 0;
    for (int c = from; c < from + 300; ++c) drawn += font->glyph(char32_t(0x4e00 + c), 400).drawn;
    return drawn;
  };
  draw(0);
  EXPECT_EQ(font->sheets(), 1);
  const int left = 300 - draw(300);
  EXPECT_GT(left, 100) << "what doesn't fit is left out";
  const Font::Glyph out = font->glyph(0x4e00 + 599, 400);
  EXPECT_FALSE(out.drawn);
  EXPECT_GT(out.advance, 300) << "but has its size";
  EXPECT_EQ(font->sheets(), 1);
  // Passing time is what allows a full sheet to start over, so the glyph refused above now fits.
  gameClock.realTime += 60;
  EXPECT_TRUE(font->glyph(0x4e00 + 599, 400).drawn);
  EXPECT_EQ(font->sheets(), 2);
}

}  // namespace
}  // namespace dance
