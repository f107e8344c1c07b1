// Labels with a real typeface.
#include "ui/text/font/ui_dyn_font.h"

#include <fstream>

#include "engine/engine.h"
#include "engine/scene_file.h"
#include "script.h"
#include "small_screen.h"
#include "ui/layout/root/ui_root.h"
#include "ui/text/label/ui_label.h"
#include "widgets/panel.h"

namespace dance {
namespace {

// Builds a scene with one dynamic font for each test. Most tests show labels with it, run a frame
// and count the pixels lit in the window; the others ask the font through scripts.
class UIDynFonts : public testing::Test {
 protected:
  void SetUp() override {
    openSmallScreen();
    // The screen size is static and one test changes it, so each test begins by resetting it.
    UIRoot::ScreenSize = {};
    lua("package.preload['Lua.Loader.LuaClassMgr'] = function() LuaClassMgr = {GetDataLoader = function() "
        "return {GetTexEmotionList = function() return list end} end} end");
    setGlobal("face", Font::get_standard());
    // The typeface must be registered before the scene is built, because the font component there
    // refers to it by the name added.
    lua("WidgetTools.AddExtraFont('added', face)");
    buildScene("fonts", R"({"objects": [
      {"name": "Sheet", "components": [{"class": "Atlas", "material": {"class": "Material"}}]},
      {"name": "Font", "components": [{"class": "UIDynFont", "mDynFontName": "added", "mDummyAtlas": "@/Sheet:Atlas"}]}]})",
               [](auto&) { return Bytes(); });
    font = SceneObject::find("/Font")->component<UIDynFont>();
    setGlobal("font", font);
  }
  void TearDown() override {
    // The script globals refer to objects of the scene, so the scripts are closed while those
    // objects still exist.
    vm::close();
    Engine::clear();
  }
  /// Shows the text with its upper left corner at the centre.
  UILabel& show(const char16_t* text, FontStyle style = FontStyle::Normal) {
    auto& label = SceneObject::create("Label").add<UILabel>();
    label.set_font(font);
    label.set_fontSize(60);
    label.set_fontStyle(style);
    label.set_pivot(WidgetPivot::TopLeft);
    label.set_text(text);
    return label;
  }
  /// The lit pixels of the text: how many there are, and their edges, counted from the text's corner.
  struct Lit {
    // The edges start beyond any pixel, so the first lit one sets all four. With nothing lit,
    // count stays 0 and right stays below left.
    int count = 0, left = 999, right = -1, top = 999, bottom = -1;
  };
  // Looks only at the quarter to the right of and below the centre, 160 by 90 pixels. The row
  // toRow itself is not included, and it may not exceed 90, or the picture would be read below its
  // lowest row.
  static Lit lit(int fromRow = 0, int toRow = 90) {
    Lit all;
    const auto picture = window::picture();
    for (int y = fromRow; y < toRow; ++y)
      for (int x = 0; x < 160; ++x) {
        // Rows of the picture count upwards and those of the text downwards, so row 0 is pixel row
        // 89. Faint pixels at the rim of a letter, under half brightness, are not counted.
        if (picture->GetPixel(160 + x, 89 - y).r < 0.5f) continue;
        ++all.count;
        all.left = std::min(all.left, x), all.right = std::max(all.right, x);
        all.top = std::min(all.top, y), all.bottom = std::max(all.bottom, y);
      }
    return all;
  }
  UIDynFont* font;
};

TEST_F(UIDynFonts, DrawUprightLettersInFourStyles) {
  Lit whole[4];
  for (const FontStyle style :
       {FontStyle::Normal, FontStyle::Bold, FontStyle::Italic, FontStyle::BoldAndItalic}) {
    auto& label = show(u"L", style);
    Engine::runFrame(0.016);
    // The style's number is the index into whole, which the comparisons after the loop rely on.
    // The top is the first five rows and the foot the last three. In an upright L the foot is the
    // wide bar and the top just the stem; upside down it would be the other way round.
    const Lit all = whole[int(style)] = lit(), top = lit(all.top, all.top + 5),
              foot = lit(all.bottom - 2, all.bottom + 1);
    EXPECT_NEAR(all.bottom - all.top, 44, 4);
    EXPECT_GT(foot.right - foot.left, 2 * (top.right - top.left)) << "stands on its foot";
    const bool slanted = int(style) & int(FontStyle::Italic);
    EXPECT_EQ(top.left > foot.left + 5, slanted);
    // Without this the next style would be drawn over this one and both would be counted.
    SceneObject::destroyAtOnce(&label.owner());
  }
  EXPECT_GT(whole[1].count, whole[0].count * 1.2);
  EXPECT_GT(whole[3].count, whole[2].count * 1.2);
}

TEST_F(UIDynFonts, AreAsSharpAsTheDisplay) {
  /// Returns the letter's pixels, beginning in its upper left corner.
  const auto drawn = [] {
    Engine::runFrame(0.016);
    const Lit all = lit();
    const auto picture = window::picture();
    std::string shades;
    // Only the box around the letter is compared, in steps of a sixteenth, so where it stands does
    // not matter but each shade of its edges does.
    for (int y = all.top; y <= all.bottom; ++y)
      for (int x = all.left; x <= all.right; ++x) shades += char(picture->GetPixel(160 + x, 89 - y).r * 16);
    return shades;
  };
  auto& label = show(u"R");
  const std::string large = drawn();
  // Two empty pictures would be equal too, so the comparisons below need a letter that was really
  // drawn.
  ASSERT_GT(large.size(), 1000u);

  // The window has 320 by 180 pixels. Size 30 under a root scaled by 2 covers the same 60 pixels
  // as the first letter, and matches it only if the font draws its glyph at 60 instead of
  // stretching one of 30.
  UIRoot::ScreenSize = {160, 90};  // two pixels to the unit
  auto& root = SceneObject::create("Root");
  root.get_transform()->set_localScale({2, 2, 2});
  label.owner().setParent(&root, false);
  label.set_fontSize(30);
  // Scaled by 2 this is 0.6 of a pixel, so the letter must still come out on whole pixels to have
  // the same shades.
  label.get_transform()->set_localPosition({0.3f, -0.3f, 0});
  const float width = label.get_textRelativeSize().x;
  EXPECT_TRUE(drawn() == large);
  UIRoot::ScreenSize = {};
  EXPECT_FALSE(drawn() == large);
  EXPECT_EQ(label.get_textRelativeSize().x, width) << "texts measure the same on every display";
}

TEST_F(UIDynFonts, StayRightWhenTheSheetGrows) {
  show(u"Lx");
  Engine::runFrame(0.016);
  const Lit before = lit();
  const int width = font->get_texWidth(), height = font->get_texHeight();
  std::u16string many;
  // These are 3000 different Chinese characters, far more than the sheet held for the two letters.
  for (char16_t c = 0x4e00; c < 0x4e00 + 3000; ++c) many += c;
  font->RebuildFontTexture(many, 50, FontStyle::Normal);
  EXPECT_GT(font->get_texWidth() * font->get_texHeight(), width * height);
  Engine::runFrame(0.016);
  // The label was laid out for the smaller sheet. If it kept its old texture coordinates, it would
  // show other parts of the larger one.
  EXPECT_EQ(lit().count, before.count);
}

TEST_F(UIDynFonts, KeepATableForEachSize) {
  setGlobal("other", &SceneObject::create("Other").add<UIFont>());
  // The cases run in order on the same font and build on each other. Building B at size 20 also
  // brings 0 (48) and the underscore (95), but no glyph for the line break and nothing at size 24.
  // The last case takes the typeface away, so it has to stay last.
  const struct {
    const char *code, *answer;
  } cases[] = {
      {"return font:GetGlyph(66, 20)", "nil"},
      {"font:RebuildFontTexture('B\\n', 20, 0) local g = font:GetGlyph(66, 20) return g.index, g.height, "
       "g.advance > 8, g.offsetY",
       "66 14 true 4"},
      {"return font:GetGlyph(66, 24), font:GetGlyph(48, 20) ~= nil, font:GetGlyph(95, 20) ~= nil, "
       "font:GetGlyph(10, 20)",
       "nil true true nil"},
      {"font.fontBuildSize = 20 return font.size, font:CalculatePixelSize('B', false, 0).y", "20 20.0"},
      {"other.replacement = font other.fontBuildSize = 24 other:RebuildFontTexture('B', 24, 0) "
       "return other:CalculatePixelSize('B', false, 0).x == font:GetGlyph(66, 24).advance, font.size",
       "true 20"},
      {"Host.replace(Host.UIDynFont, 'BMFontLegacyCheck', function() end) pcall(font.GetGlyph, font, 66, 30)"
       " Host.replace(Host.UIDynFont, 'BMFontLegacyCheck', nil) font:RebuildFontTexture('B', 30, 0)"
       " return font:GetGlyph(66, 30).index", "66"},
      {"font:RebuildFontTexture('\\u{1F600}\\u{FE0F}', 20, 0) return font:GetGlyph(0x1F600, 20).width > 5, font:GetGlyph(0xFE0F, 20)",
       "true nil"},  // a box, as the typeface has no such emoji
      {"font.dynFontName = 'none' return font.dynFont, font:GetGlyph(66, 20)", "nil nil"},
  };
  for (auto& each : cases) EXPECT_EQ(lua(each.code), each.answer) << each.code;
}

TEST_F(UIDynFonts, TakeEmoticonsFromTheScripts) {
  // The list is flat, with a symbol and two numbers for each emoticon, so four entries are one
  // emoticon and a torn second one. Clearing m_ExpressionSymbol makes the font ask for the list
  // again.
  lua("Host.replace(Host.UIDynFont, 'Start', nil) Host.UIDynFont.m_ExpressionSymbol = nil list = {'/:)', 30, "
      "20, '/:('}");
  const char* ask = "font:RebuildFontTexture('a', 20, 0) return font:GetEmotionCount()";
  EXPECT_EQ(lua(ask), "0") << "the list is cut off";
  // Nothing is cleared here, so this also shows that the torn list was not kept. The first number
  // after a symbol is its width, 40 in the check that follows.
  EXPECT_EQ(lua(std::string("list = {'/:)', 30, 20, '/:(', 40, 20} ") + ask), "2");
  EXPECT_EQ(lua("font.fontBuildSize = 20 return font:CalculatePixelSize('/:(', true, 1).x"), "40.0");
}

TEST_F(UIDynFonts, StayWithTheirTextWhileScriptsWriteOthers) {
  // While the font writes the sad emoticon, this function changes the text of the other label,
  // which makes the same font work for a label of another style in between.
  lua("Host.replace(Host.UIDynFont, 'Start', nil) Host.UIDynFont.m_ExpressionSymbol = nil"
      " list = {'/:)', 30, 20, '/:(', 30, 20}"
      " UILabelExtLua = {SymbolToEmotionData = function(symbol) if symbol == '/:(' then other.text = 'b' end end}");
  auto& other = show(u"L");
  // This moves the other label to the left of the centre, where lit() does not look.
  other.get_transform()->set_localPosition({-100, 0, 0});
  setGlobal("other", &other);
  auto& label = show(u"/:)L", FontStyle::Bold);
  Engine::runFrame(0.016);
  const int before = lit().count;
  label.set_text(u"/:(L");
  Engine::runFrame(0.016);
  EXPECT_EQ(other.shownText(), u"b");
  // Bold letters light over a fifth more pixels than normal ones, so the count would drop if the
  // other label's style were left behind in the font.
  EXPECT_EQ(lit().count, before);
}

/// A list of rows with more different characters than a sheet holds, each row as high as the window.
TEST_F(UIDynFonts, DrawWhatIsInViewWhenTheSheetIsFull) {
  std::ifstream file("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", std::ios::binary);
  const auto own = make<Font>(Bytes(std::istreambuf_iterator(file), {}));
  setGlobal("own", own);
  lua("WidgetTools.AddExtraFont('own', own)");
  font->set_dynFontName("own");
  // 640 characters of about 180 by 180 pixels need some 20 million pixels.
  constexpr int rows = 16, each = 40, size = 180;
  const auto row = [&](int i) -> UILabel& {
    std::u16string text;
    // Each row starts 40 codes after the one before, so no two rows share a character and none can
    // be drawn from another's glyphs.
    for (int c = 0; c < each; ++c) text += char16_t(0x5000 + i * each + c);
    auto& label = show(text.c_str());
    label.set_fontSize(size);
    // The rows are 200 apart and the window shows only 90 below the centre, so just one row is in
    // view at a time.
    label.get_transform()->set_localPosition({0, -200.f * float(i), 0});
    return label;
  };
  const auto count = [&] {
    Engine::runFrame(0.016);
    return lit().count;
  };
  auto& first = row(0).owner();
  const int alone = count();
  ASSERT_GT(alone, 500);
  // Row 0 is created again below with the same text. Were this one still there, the counts could
  // not be compared.
  SceneObject::destroyAtOnce(&first);

  auto& window = SceneObject::create("Window").add<Panel>();
  window.clipping = PanelClipping::HardClip;
  window.clipRange = {0, 0, 320, 180};
  // Counts down from 15 to 0, so the one row in view is created after all the hidden ones.
  for (int i = rows; i--;) row(i).owner().setParent(&window.owner(), false);
  Engine::runFrame(0.016);
  EXPECT_EQ(own->sheets(), 1);
  EXPECT_EQ(count(), alone);
  const auto scroll = [&](float y) {
    window.get_transform()->set_localPosition({0, y, 0});
    // The clip range moves against the panel and so stays in place in the window while the rows
    // slide past. At 200 * 15 = 3000 the last row stands where the first one was.
    window.clipRange.y = -y;
    return count();
  };
  EXPECT_GT(scroll(200 * (rows - 1)), 500) << "what comes into view is drawn";
  EXPECT_EQ(scroll(0), alone);
  for (int i = 0; i < 10; ++i) Engine::runFrame(1);
  EXPECT_EQ(own->sheets(), 1) << "there is room for what is seen";
}

}  // namespace
}  // namespace dance
