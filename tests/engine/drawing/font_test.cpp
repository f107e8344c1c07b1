#include "engine/drawing/font.h"

#include <set>

#include "script.h"

namespace dance {
namespace {

TEST(Font, BreaksLinesBetweenWordsAndChineseAnywhere) {
  const auto font = Font::get_standard();
  const auto mesh = make<Mesh>();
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
  for (auto& c : cases) {
    const Vector2 got = size(c.text, c.width);
    EXPECT_EQ(got.y, c.lines * line) << c.text;
    EXPECT_EQ(letters(), c.letters) << c.text;
    if (c.width > 0) {
      EXPECT_LE(got.x, c.width) << c.text;
    }
  }
}

TEST(Font, SheetBeginsAnewWhenItIsFull) {
  const auto font = Font::get_standard();
  const auto mesh = make<Mesh>();
  std::string many;
  for (char32_t c = 0x4e00; c < 0x4e00 + 700; ++c) many += {char(0xe0 | c >> 12), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
  const int before = font->version();
  font->lay(many, {.pixels = 48}, *mesh);
  EXPECT_GT(font->version(), before);
  EXPECT_EQ(mesh->triangles.size(), 700u * 6);
  // Every place on the sheet belongs to one character only.
  std::set<std::pair<float, float>> places;
  for (std::size_t i = 0; i < mesh->uv.size(); i += 4) places.emplace(mesh->uv[i].x, mesh->uv[i].y);
  EXPECT_EQ(places.size(), 700u);
}

}  // namespace
}  // namespace dance
