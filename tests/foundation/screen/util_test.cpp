/*
 * Checks the screen helpers in Util: rectangles, the place of an object on a flat map, blending of
 * pictures, and reading text from the documents folder. The expected places rest on the 1280 by
 * 720 screen that the fixture sets in systemFacts.
 */
#include "foundation/screen/util.h"

#include <fstream>

#include "engine/engine.h"
#include "engine/system_facts.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

struct ScreenUtil : testing::Test {
  void SetUp() override { systemFacts.screenWidth = 1280, systemFacts.screenHeight = 720; }
  void TearDown() override {
    Engine::clear();
    systemFacts = {};
    // Util keeps the documents path in a static, which must not outlive the test's temporary
    // folder.
    Util::strDocumentPath.reset();
  }
};

TEST_F(ScreenUtil, PlaceRectanglesOnTheScreen) {
  EXPECT_EQ(Util::ResetRectFitScreen({470, 310, 20, 20}, 1, 1), Rect(470, 310, 20, 20));
  // At scale 2 the rectangle's middle, (480, 320), lands on the middle of the screen, (640, 360).
  // A scale of 1 leaves the rectangle as it is.
  EXPECT_EQ(Util::ResetRectFitScreen({470, 310, 20, 20}, 2, 2), Rect(620, 340, 40, 40));
  // Grows by a quarter about its middle: 8 becomes 10, so x moves back by 1.
  EXPECT_EQ(Util::GetScaledRect({10, 10, 8, 16}), Rect(9, 8, 10, 20));
  // Where rectangles overlap, the later one wins. The right edge is outside, so x = 12 misses the
  // second one below.
  EXPECT_EQ(Util::HitTest({5, 5}, {{0, 0, 10, 10}, {2, 2, 10, 10}, {6, 6, 1, 1}}), 1);
  EXPECT_EQ(Util::HitTest({12, 5}, {{0, 0, 10, 10}, {2, 2, 10, 10}}), -1);
  // Rectangles that only touch count as intersecting.
  EXPECT_TRUE(Util::IsRectIntersect({0, 0, 2, 2}, {2, 1, 2, 2}));
  EXPECT_FALSE(Util::IsRectIntersect({0, 0, 2, 2}, {0, 3, 2, 2}));
  // Without an overlap the width turns negative: from 3 to 2 is -1.
  EXPECT_EQ(Util::RectIntersect({0, 0, 2, 2}, {3, 1, 2, 2}), Rect(3, 1, -1, 1));
}

TEST_F(ScreenUtil, ShowWhereAPlaneLies) {
  auto &table = SceneObject::create("Table"), &cup = SceneObject::create("Cup", &table);
  table.get_transform()->set_localPosition({1, 9, 2});
  cup.get_transform()->set_localPosition({2, 9, -1});
  // The positions add up to x = 3 and z = 1, and the height of 9 plays no part. One unit is 36
  // pixels, counted from the middle of the screen, with x running to the left; half the size is
  // taken off to centre the result.
  EXPECT_EQ(Util::Map3DPlaneTo2D(&cup, &table, 10, 20), Rect(640 - 3 * 36 - 5, 360 + 36 - 10, 10, 20));
  EXPECT_EQ(Util::Map3DPlaneTo2D(nullptr, &table, 10, 20), Rect());
}

TEST_F(ScreenUtil, LayPicturesOverEachOther) {
  const auto ground = make<Picture>(2, 2), cover = make<Picture>(2, 1);
  ground->SetPixels(0, 0, 2, 2, std::vector<Color>(4, {0, 0, 1, 1}));
  cover->SetPixels(0, 0, 2, 1, {{1, 0, 0, 0}, {1, 0, 0, 0.4f}});
  const auto pixels = make<List<Color>>(ground->GetPixels(0, 0, 2, 2));
  const auto over = make<List<Color>>(cover->GetPixels(0, 0, 2, 1));
  const auto before = pixels->items;
  Util::BlendARGB(over, 0, 0, 2, 1, 2, pixels, 2, 0, 2, 2, 2);  // beside the picture
  EXPECT_EQ(pixels->items, before);
  // Sums of such values would overflow an int, so the clipping has to cope with them.
  Util::BlendARGB(over, -7, 0, 2'000'000'000, 9, 2, pixels, -1, -2'000'000'000, 9, 2'000'000'000, 2);
  EXPECT_EQ(pixels->items, before) << "nothing beyond either picture is read or written";

  // Shifted left by one, the cover leaves only its second pixel on the ground, at index 1 * 2 + 0
  // = 2. Its alpha of 0.4 gives 0.4 red and keeps 0.6 of the blue.
  Util::BlendARGB(over, 0, 0, 2, 1, 2, pixels, -1, 1, 2, 2, 2);
  EXPECT_EQ(pixels->items[2], Color(0.4f, 0, 0.6f, 1));
  EXPECT_EQ(pixels->items[3], before[3]);

  // A null picture is passed over, but it still takes up its entry in the list of places.
  const auto blended = Util::BlendTexture({nullptr, cover}, ground, {{}, {-1, 1}});
  EXPECT_EQ(blended->get_width(), 2);
  EXPECT_EQ(ground->GetPixel(0, 1), Color(0, 0, 1, 1)) << "the first picture stays as it was";
}

TEST_F(ScreenUtil, ReadTheDocumentsFolder) {
  const TempFolder folder;
  // The documents folder is looked for beside game.app, two levels above Data.
  systemFacts.dataPath = folder / "game.app/Data";
  std::filesystem::create_directory(folder / "Documents");
  // The byte order mark and the carriage return must not end up in the lines, and the last line
  // break adds no empty line.
  std::ofstream(folder / "Documents/settings") << "\xEF\xBB\xBFone\r\ntwo\n";
  EXPECT_EQ(Util::LoadTextLinesFromFile(Util::GetiPhoneDocumentsPath() + "settings"),
            (std::vector<std::string>{"one", "two"}));
  EXPECT_TRUE(Util::LoadConfigFile("settings"));
  EXPECT_FALSE(Util::LoadConfigFile("others"));
}

}  // namespace
}  // namespace dance
