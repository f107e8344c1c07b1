/*
 * Draws sprites and clipped lists onto a small screen and reads the outcome back. SetUp makes an
 * atlas of four colours; the drawing tests place sprites from it, run a frame so that changes
 * reach the screen, and let at turn single pixels into letters. The tests of tables and of content
 * in a window compare positions and numbers instead.
 */
#include "engine/engine.h"
#include "heard_log.h"
#include "script.h"
#include "small_screen.h"
#include "widgets/panel.h"
#include "widgets/sprites/sprite.h"
#include "widgets/table_layout.h"

namespace dance {
namespace {

class Panels : public testing::Test {
 protected:
  void SetUp() override {
    openSmallScreen();
    // Red, green, blue and white, 2 pixels each.
    atlas = &SceneObject::create("Atlas").add<Atlas>();
    auto picture = make<Picture>(8, 2);
    const Color colors[] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {1, 1, 1}};
    // Without smoothing, 2 pixels can be enlarged to 40 with no mixed colours at the borders,
    // which at could not name.
    picture->smooth = false;
    for (int x = 0; x < 8; ++x) picture->SetPixel(x, 0, colors[x / 2]), picture->SetPixel(x, 1, colors[x / 2]);
    atlas->set_material(make<Material>());
    atlas->get_material()->texture = picture;
    int x = 0;
    for (const char* name : {"red", "green", "blue", "white"}) {
      auto sprite = make<AtlasSprite>();
      sprite->name = name;
      sprite->outer = {float(x), 0, 2, 2};
      x += 2;
      atlas->sprites.push_back(sprite);
    }
  }
  void TearDown() override { Engine::clear(); }

  Sprite& sprite(const char* name, Vector3 place, Vector2 size, SceneObject* parent) {
    auto& object = SceneObject::create(name, parent);
    object.get_transform()->set_localPosition(place);
    object.get_transform()->set_localScale({size.x, size.y, 1});
    auto& made = object.add<Sprite>();
    made.set_atlas(atlas);
    made.set_spriteName(name);
    return made;
  }
  /// Returns the colours at places on the screen, as letters: r, g, b, w, or - where nothing is drawn.
  static std::string at(std::initializer_list<Vector2> places) {
    const auto picture = window::picture();
    std::string seen;
    for (const Vector2 p : places) {
      // Places count from the middle of the screen and pixels from the picture's corner, hence the
      // added 160 and 90.
      const Color c = picture->GetPixel(int(p.x) + 160, int(p.y) + 90);
      // Red sets 1, green 2 and blue 4, and the sum is the place in the string: blue alone gives
      // 4, b, the three together 7, w, and none 0, a dash.
      const int bits = (c.r > 0.9f) | (c.g > 0.9f) << 1 | (c.b > 0.9f) << 2;
      seen += "-rg?b??w"[bits];
    }
    return seen;
  }
  static void frame() { Engine::runFrame(0.016); }

  Atlas* atlas;
};

TEST_F(Panels, NameASpriteThatIsMissingOnce) {
  const HeardLog log;
  // Two objects share one path and one missing name, and MarkAsChanged makes the atlas count as
  // new: still a single line is logged.
  for (int x : {0, 20}) sprite("blu", {float(x), 0, 0}, {10, 10}, &SceneObject::create("Root"));
  frame();
  atlas->MarkAsChanged();
  frame();
  EXPECT_EQ(log.lines, "/Root/blu: the atlas Atlas has no sprite blu\n");
}

TEST_F(Panels, DrawFartherThenLowerThenEarlierWidgetsFirst) {
  auto& root = SceneObject::create("Root");
  auto& red = sprite("red", {0, 0, 0}, {40, 40}, &root);
  sprite("green", {0, 0, 0}, {40, 40}, &root);
  frame();
  EXPECT_EQ(at({{0, 0}}), "g") << "the later one of equals";
  red.set_depth(1);
  frame();
  EXPECT_EQ(at({{0, 0}}), "r") << "the higher one";
  auto& blue = sprite("blue", {0, 0, -1}, {40, 40}, &root);
  frame();
  EXPECT_EQ(at({{0, 0}}), "b") << "the nearer one, whatever its depth";
  blue.get_transform()->set_localPosition({100, 0, -1});
  // With this pivot blue spans 100 to 140 and 0 down to -40, so 102,-2 and 138,-38 lie in it and
  // 98,-2 and 102,2 just outside.
  blue.set_pivot(WidgetPivot::TopLeft);
  frame();
  EXPECT_EQ(at({{0, 0}, {102, -2}, {98, -2}, {102, 2}, {138, -38}}), "rb--b");
  red.set_alpha(0);
  frame();
  EXPECT_EQ(at({{0, 0}}), "g");
  root.SetActive(false);
  frame();
  EXPECT_EQ(at({{0, 0}, {102, -2}}), "--");
}

TEST_F(Panels, ScrollBehindTheirClipRectangle) {
  auto& root = SceneObject::create("Root");
  auto& panel = SceneObject::create("List", &root).add<Panel>();
  panel.clipping = PanelClipping::HardClip;
  panel.clipRange = {0, 0, 100, 60};
  const char* names[] = {"red", "green", "blue", "white"};
  for (int i = 0; i < 8; ++i) sprite(names[i % 4], {0, -40.f * float(i)}, {200, 40}, &panel.owner());
  frame();
  // The window reaches from -50 to 50 and from -30 to 30. Green begins at -20, so it shows at -25
  // but is cut off at -35; at 28 there is no row, since red ends at 20.
  EXPECT_EQ(at({{0, 0}, {0, -25}, {0, -35}, {45, 0}, {55, 0}, {0, 28}}), "rg-r--");
  panel.get_transform()->set_localPosition({0, 120});
  // The list went up by 120 and its clip rectangle goes down by as much, which keeps the window in
  // place on the screen and brings the fourth row, white, to its middle.
  panel.clipRange.y = -120;
  frame();
  EXPECT_EQ(at({{0, 0}, {0, -25}, {0, 25}, {0, 35}}), "wrb-");
  panel.SavePlace();
  panel.get_transform()->set_localPosition({0, 0});
  panel.clipRange = {0, 0, 0, 0};
  frame();
  EXPECT_EQ(at({{0, 0}}), "-") << "nothing shows through a closed window";
  panel.RestorePlace();
  frame();
  EXPECT_EQ(at({{0, 0}}), "w");
  // The row changes, leaves for another panel, and is destroyed.
  auto& row = *panel.owner().children()[3];
  row.component<Sprite>()->set_spriteName("red");
  frame();
  EXPECT_EQ(at({{0, 0}}), "r");
  // Under root the clip rectangle of the list no longer applies, so the row shows at -100, and its
  // old place stays empty.
  row.setParent(&root);
  row.get_transform()->set_localPosition({-100, 0});
  frame();
  EXPECT_EQ(at({{0, 0}, {-100, 0}}), "-r");
  SceneObject::destroy(&row);
  frame();
  frame();
  EXPECT_EQ(at({{-100, 0}}), "-");
}

TEST_F(Panels, KeepFreeWhatWasCutOffAroundAPicture) {
  atlas->sprites[0]->paddingLeft = 1;  // as wide as the picture itself
  auto& red = sprite("red", {}, {}, nullptr);
  red.MakePixelPerfect();
  // The picture is 2 wide and the padding adds as much again, hence 4. At a width of 80 the left
  // half, -40 to 0, stays empty.
  EXPECT_EQ(red.get_transform()->get_localScale(), Vector3(4, 2, 1));
  red.get_transform()->set_localScale({80, 40, 1});
  frame();
  EXPECT_EQ(at({{-5, 0}, {5, 0}, {35, 0}}), "-rr");
}

TEST_F(Panels, RepeatAPictureThatItsMaterialMoves) {
  sprite("blue", {}, {40, 40}, nullptr);
  // Blue takes the part from 0.5 to 0.75 of the atlas; moved by 0.5 it runs from 1 to 1.25, which
  // wraps round to red at 0 to 0.25.
  atlas->get_material()->offset = {0.5f, 0};
  frame();
  EXPECT_EQ(at({{-10, 0}, {10, 0}}), "rr") << "beyond its right edge it begins again";
}

TEST_F(Panels, TablesGiveEachRowAndColumnTheRoomItNeeds) {
  auto& object = SceneObject::create("Table");
  auto& table = object.add<TableLayout>();
  table.columns = 2;
  table.padding = {2, 1};
  sprite("red", {0, 0, 5}, {40, 20}, &object);
  sprite("green", {}, {99, 99}, &object).owner().SetActive(false);
  auto& blue = sprite("blue", {}, {20, 10}, &object);
  sprite("white", {}, {10, 30}, &object).set_pivot(WidgetPivot::TopLeft);
  const auto places = [&] {
    std::string all;
    for (auto* child : object.children()) {
      const Vector3 at = child->get_transform()->get_localPosition();
      if (child->get_activeSelf())
        all += std::to_string(int(at.x)) + "," + std::to_string(int(at.y)) + "," + std::to_string(int(at.z)) + " ";
    }
    return all;
  };
  object.SetActive(false);
  table.Reposition();
  object.SetActive(true);
  frame();
  // Padding lies on both sides: the first column is 40 + 2 * 2 = 44 wide, so red's centre sits at
  // 2 + 20 = 22 and blue's at 44 + 2 + 10 = 56. Cells hang from the top of their row; the first is
  // 22 high, so white begins at 2,-23. The hidden green takes no cell, and z is left alone.
  EXPECT_EQ(places(), "22,-11,5 56,-6,0 2,-23,0 ");
  blue.get_transform()->set_localScale({20, 40, 1});
  table.columns = 0;
  table.Reposition();
  // Zero columns means a single row, so white moves on to 44 + 24 + 2 = 70.
  EXPECT_EQ(places(), "22,-11,5 56,-21,0 70,-1,0 ");
  SceneObject::destroy(&blue.owner());
  table.Reposition();
  frame();
  EXPECT_EQ(places(), "22,-11,5 46,-1,0 ") << "what goes leaves no gap";
  SceneObject::destroy(object.children()[0]);
  // Reposition isn't called this time: the table has to close the gap by itself within two frames.
  for (int i = 0; i < 2; ++i) frame();
  EXPECT_EQ(places(), "2,-1,0 ");
}

TEST_F(Panels, TellHowContentLiesInTheirWindow) {
  auto& panel = SceneObject::create("List").add<Panel>();
  setGlobal("panel", &panel);
  // The cases build on one panel, whose window spans -40 to 60 and -30 to 30, edges included.
  // Content from -50 is pushed 10 to the right, or 15 once a softness of 5 moves the window's
  // start to -35. Content larger than the window moves just to close a gap, from -30 back to -40.
  // EdgeGaps gives content edge minus window edge for left, top, right and bottom: on the left -45
  // + 35 = -10.
  const struct {
    const char *code, *answer;
  } cases[] = {
      {"panel.clipRange = Vector4(10, 0, 100, 60) return panel:IsVisible(Vector3(900, 0, 0))", "true"},
      {"panel.clipping = 1 return panel:IsVisible(Vector3(60, 30, 0)), panel:IsVisible(Vector3(61, 0, 0))", "true false"},
      {"local o = panel:ConstrainOffset(Vector2(-50, 0), Vector2(0, 40)) return o.x, o.y", "10.0 -10.0"},
      {"local o = panel:ConstrainOffset(Vector2(-30, -100), Vector2(200, 40)) return o.x, o.y", "-10.0 0.0"},
      {"panel.clipping = 3 panel.clipSoftness = Vector2(5, 0) local o = panel:ConstrainOffset(Vector2(-50, 0), Vector2(0, 10)) return o.x", "15.0"},
      {"local g = panel:EdgeGaps(Bounds(Vector3(10, 0, 0), Vector3(110, 40, 0))) return g.x, g.y, g.z, g.w", "-10.0 -10.0 10.0 10.0"},
  };
  for (auto& each : cases) EXPECT_EQ(lua(each.code), each.answer) << each.code;
}

}  // namespace
}  // namespace dance
