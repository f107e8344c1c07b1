// Labels as scripts use them, with a font whose letters are as wide as high: 10 pixels with their spacing.
#include "ui/text/label/ui_label.h"

#include "engine/binding/lua_host.h"
#include "engine/drawing/window.h"
#include "engine/engine.h"
#include "script.h"
#include "small_screen.h"
#include "ui/text/font/ui_dyn_font.h"
#include "ui/tools/font_tools.h"
#include "widgets/panel.h"

namespace dance {
namespace {

// Gives each test a font and two labels, `label` and `other` in Lua. The labels have a scale of
// 10, so a letter is one unit wide in relative sizes and 10 pixels in real ones.
class Labels : public testing::Test {
 protected:
  void SetUp() override {
    vm::close();
    LuaHost::Instance();
    // An empty class manager is enough for labels that ask the scripts for nothing. Tests that
    // need answers put in their own.
    lua("package.preload['Lua.Loader.LuaClassMgr'] = function() LuaClassMgr = {} end");
    font = &SceneObject::create("Font").add<UIFont>();
    const auto letters = font->get_bmFont();
    letters->set_charSize(10);
    letters->set_texWidth(16), letters->set_texHeight(16);
    // The backslash and the n are letters of their own here, because some labels show them instead
    // of breaking the line. The star stands in for the characters of passwords.
    for (char32_t letter : std::u32string_view(U" *.abcdef\\n\U0001F600")) {
      const auto glyph = letters->GetGlyph(int(letter), true);
      glyph->width = glyph->height = 9, glyph->advance = 9;
    }
    label = &add();
    setGlobal("label", label), setGlobal("other", &add()), setGlobal("font", font);
    // Line breaks are written as | to keep the answers readable. The outer brackets drop the
    // second result of gsub, the number of replacements.
    lua("L = Host.UILabel function shown() return (label.processedText:gsub('\\n', '|')) end");
  }
  void TearDown() override { Engine::clear(), vm::close(); }
  UILabel& add() {
    auto& made = SceneObject::create("Label").add<UILabel>();
    made.get_transform()->set_localScale({10, 10, 1});
    made.set_font(font);
    return made;
  }

  // Both belong to objects of the scene, so they are valid only until TearDown clears it.
  UIFont* font;
  UILabel* label;
};

TEST_F(Labels, ShowTheirTextWhenItsReplacementFails) {
  // CheckTag works for 'a' and raises an error for 'b', so the failure comes in the middle of
  // setting a text.
  lua("UILabelExtLua = {CheckTag = function() if broken then error('x') end end} label.text = 'a' broken = true");
  EXPECT_EQ(lua("label.text = 'b' return label.text, shown()"), "b b");
}

TEST_F(Labels, WithAnUnknownPivotAreCentred) {
  const auto left = [&](const char* pivot) {
    // The line has room for far more than two letters, so the place of the letters depends on the
    // pivot.
    lua(std::string("label.text, label.lineWidth, label.pivot = 'ab', 100, ") + pivot);
    const auto points = make<List<Vector3>>();
    label->OnFill(points, make<List<Vector2>>(), make<List<Color>>());
    return std::pair(points->items.at(2).x, label->get_pivotOffset());
  };
  const auto centred = left("4");
  for (const char* pivot : {"-2", "9", "2147483647"}) EXPECT_EQ(left(pivot), centred) << pivot;
}

TEST_F(Labels, CopiesTakeAwayWhatStoodInTheirText) {
  label->set_material(make<Material>());
  auto& row = SceneObject::create("Row");
  label->owner().setParent(&row, false);
  setGlobal("link", &SceneObject::create("Link", &row));
  // The factory hands the prepared object to the label as its link. That object is a child of the
  // row, next to the label and not below it.
  lua(R"(
    local factory = {CreateNewLink = function(_, param, made) made(link, 4) end}
    WidgetTemplateMgr = {getInstance = function() return factory end}
    label.text = '<LK:x>ab<->')");
  Engine::runFrame(0.016);
  ASSERT_TRUE(row.child("Link"));
  SceneObject& copy = row.clone(nullptr);
  ASSERT_TRUE(copy.child("Link"));
  // The copied label has to know the copied link as its own. If it still pointed to the
  // original's, the wrong row would lose its link, or the copy would keep one that no text asks
  // for.
  copy.child("Label")->component<UILabel>()->set_text(u"plain");
  Engine::runFrame(0.016);
  EXPECT_FALSE(copy.child("Link"));
  EXPECT_TRUE(row.child("Link")) << "the original keeps its own";
}

TEST_F(Labels, JoinLettersAndTheirAccents) {
  // An e with circumflex and dot below: from two marks, from one mark, and ready made. The marks
  // of the first stand in the opposite of Unicode's canonical order and must still be joined. Only
  // the processed text changes, while get_text gives back what was set.
  for (const char16_t* vietnamese : {u"e\u0302\u0323", u"\u00EA\u0323", u"\u1EC7"}) {  // as phones, desktops and fonts write it
    label->set_text(vietnamese);
    EXPECT_EQ(label->get_processedText(), u"\u1EC7");
    EXPECT_EQ(label->get_text(), vietnamese);
  }
}

// A player who writes as much as a megabyte must not hold up the game of others.
TEST_F(Labels, AreQuickWithWhateverPlayersWrite) {
  label->set_material(make<Material>());
  // Counts how many pictures the label asks for, without making any.
  lua("local factory = {CreateNewSprite = function() made = (made or 0) + 1 end}"
      " WidgetTemplateMgr = {getInstance = function() return factory end}");
  constexpr std::size_t units = 1 << 20;
  // Each unit is repeated until the text is full: lone brackets, links left open, closed or
  // nested, pictures, colours, and accents without a letter.
  for (const std::u16string_view unit :
       {u"<", u"<LK:a>", u"<LK:a>b<->", u"<LK:a><LK:b>c<->", u"<Sp:9:9:F:s:><->", u"[ff0000]", u"\u0301\u0323"}) {
    std::u16string text;
    while (text.size() < units) text += unit;
    const auto since = std::chrono::steady_clock::now();
    label->set_text(text);
    // The frame belongs to the measured time, as labels build links and pictures there and not
    // when the text is set.
    Engine::runFrame(0.016);
    EXPECT_LT(std::chrono::steady_clock::now() - since, std::chrono::seconds(20)) << toUtf8(unit);
    EXPECT_EQ(label->shownText().size(), text.size());
    // The text is kept in full, but what is prepared for drawing is limited.
    EXPECT_LE(label->get_processedText().size(), 100'000u) << toUtf8(unit);
  }
  // The count covers all the texts together. It is nil until the first picture is asked for, and
  // std::stoi would throw on that, so at least one must have been made.
  EXPECT_LE(std::stoi(lua("return made")), 1000);
}

TEST_F(Labels, ShowWhatScriptsTellThem) {
  // The snippets share one label, so their order matters. A width of 50.9 holds five letters of 10
  // pixels, so 'ab cd ef' breaks after 'ab cd'. At a scale of 20 only two fit, and at 0 nothing is
  // broken. Setting nil as text changes nothing, a negative line count becomes 0, and an empty
  // text or a missing font still has a size of 1, so that nobody divides by zero.
  const struct {
    const char *code, *answer;
  } cases[] = {
      {"label.text = 'ab' label.text = nil return label.text, shown()", "ab ab"},
      {"label:CopyLabelSetting(nil, true, true, true) return shown()", "ab"},
      {"label.text = 'a\\\\nb' return shown()", "a|b"},
      {"label.isEncodingN = true label.text = 'a\\\\nb' return shown()", "a\\nb"},
      {"label.isEncodingN = false label.text = 'ab cd ef' label.lineWidth = 50.9 return shown(), "
       "label.lineCount",
       "ab cd|ef 2"},
      {"label.transform.localScale = Vector3(20, 20, 1) return shown()", "ab|cd|ef"},
      {"label.transform.localScale = Vector3(0, 0, 1) return shown()", "ab cd ef"},
      {"label.transform.localScale = Vector3(10, 10, 1) label.maxLineCount = -4 return label.maxLineCount, "
       "shown()",
       "0 ab cd|ef"},
      {"label.lineWidth = 0 label.text = 'abc' local s = label.textRelativeSize return s.x, "
       "label.realTextSize.x",
       "3.0 30.0"},
      {"label.text = '' local s = label.relativeSize return s.x, s.y, label.realTextSize.x", "1.0 1.0 1.0"},

      // A password can't have markup or several lines: the last setting wins.
      {"label.text = 'abc' label.password = true return shown(), label.maxLineCount, label.supportEncoding",
       "*** 1 false"},
      {"label.showLastPasswordChar = true return shown()", "**c"},
      {"label.text = 'a\xF0\x9F\x98\x80' return shown()", "*\xF0\x9F\x98\x80"},
      {"label.text = '' return #shown()", "0"},
      {"label.maxLineCount = 2 label.maxLineCount = 1 return label.password, label.multiLine", "false false"},
      {"label.password = true label.supportEncoding = true return label.password", "false"},
      {"label.password = true label.multiLine = true return label.password, label.maxLineCount", "false 0"},

      {"label.effectStyle = L.Effect.Outline label.spacingX = 3 label.text = 'ab' label:CopyTo(other)"
       " return other.text, other.spacingX, other.effectStyle",
       "ab 3 Outline"},
      {"label:CopyTo(nil) label.text = 'cd' other:CopyLabelSetting(label, false, true, true) return "
       "other.text",
       "ab"},
      {"label.font = nil return label.lineCount, label.relativeSize.x, label.realTextSize.y", "1 1.0 1.0"},
  };
  for (auto& each : cases) EXPECT_EQ(lua(each.code), each.answer) << each.code;
}

TEST_F(Labels, AskTheScriptsForReplacementsAndMessages) {
  // Replaces the fixture's empty class manager. Message 8 is answered with a number and 9 with
  // nil, while the others get a text with the tag '#a' in it, which must be replaced as well.
  lua(R"(
    UILabelExtLua = {CheckTag = function() checks = (checks or 0) + 1 end, GetCheckTagData = function() return {['#a'] = 'bc'} end}
    local loader = {GetMessageTxt = function(_, id) return id == 8 and 100 or id ~= 9 and 'd' .. id .. '#a' or nil end}
    package.preload['Lua.Loader.LuaClassMgr'] = function() LuaClassMgr = {GetDataLoader = function() return loader end} end)");
  // One check is enough for three assignments: neither the same text nor its replaced form is
  // looked at again. A message without an answer, or the id 0, leaves the text as it was.
  const struct {
    const char *code, *answer;
  } cases[] = {
      {"label.text = '#a' label.text = '#a' label.text = 'bc' return label.text, checks", "bc 1"},
      {"label.MsgId = 7 return label.text", "d7bc"},
      {"label.MsgId = 8 return label.text", "100"},
      {"label.text = 'own' return label.text", "own"},
      {"label.MsgId = 9 return label.text", "own"},  // the scripts' answer is nil
      {"label.MsgId = 0 return label.text", "own"},
  };
  for (auto& each : cases) EXPECT_EQ(lua(each.code), each.answer) << each.code;

  // Sets the fields directly, past the setter, and turns ProcessText off, so that only reading the
  // text can ask for the message.
  lua("Host.replace(Host.UILabel, 'ProcessText', function() end) label.mMsgId = 5 label.mInitedMsgId = "
      "false");
  EXPECT_EQ(lua("return label.text, label.text"), "d5bc d5bc")
      << "a designer's message is asked for when it is read";
  const auto copied = [&] { return toUtf8(label->owner().clone().component<UILabel>()->get_text()); };
  EXPECT_EQ(copied(), "d5bc");
  // A text of its own replaces the message, and a copy must not ask for message 5 again.
  label->set_text(u"own");
  EXPECT_EQ(copied(), "own") << "a message that its original no longer shows";
}

TEST_F(Labels, DrawShadowsAndOutlinesBelowTheirLetters) {
  label->set_text(u"ab");
  const auto filled = [&] {
    const Points verts = make<List<Vector3>>();
    const TexturePoints uvs = make<List<Vector2>>();
    const Colors cols = make<List<Color>>();
    label->OnFill(verts, uvs, cols);
    EXPECT_EQ(uvs->get_Count(), verts->get_Count());
    std::string layers;  // for each layer of the text a letter for its colour, and the way it was moved
    // Two letters with four corners each make eight points for a layer. The last layer is the text
    // itself, so each layer's first point is compared with the one eight from the end.
    for (int i = 0; i < verts->get_Count(); i += 8) {
      const Color c = cols->items[std::size_t(i)];
      layers += c.r > 0 ? "w" : c.g > 0 ? "g" : "b";
      const float x = verts->items[std::size_t(i)].x - verts->items.end()[-8].x;
      layers += x > 0.01f ? "> " : x < -0.01f ? "< " : "| ";
    }
    return layers;
  };
  label->set_effectColor({0, 1, 0}), label->set_effectColor2({0, 0, 1});
  // Layers are drawn in this order, so the text comes last and on top. Only the sideways shift is
  // noted, which is why the four copies of an outline read as right and left twice. With both
  // effects the shadow, in the second colour, lies at the very bottom.
  const std::pair<UILabel::Effect, const char*> cases[] = {
      {UILabel::Effect::None, "w| "},
      {UILabel::Effect::Shadow, "g> w| "},
      {UILabel::Effect::WhiteOutline, "g> g< g> g< w| "},
      {UILabel::Effect::OutlineAndShadow, "b> g> g< g> g< w| "}};
  for (auto& [effect, layers] : cases) {
    label->set_effectStyle(effect);
    EXPECT_EQ(filled(), layers) << nameOf(effect);
  }
  label->set_DrawStyle(UILabel::LabelDrawStyle::Twice);
  label->set_effectStyle(UILabel::Effect::None);
  EXPECT_EQ(filled(), "w| w| ");
}

TEST_F(Labels, TakeWhatStandsInsideThemAlong) {
  Handle<SceneObject> picture = &SceneObject::create("Picture");
  // From here on the label is in charge of the picture: it hides it at once when it is hidden
  // itself, and destroys it by the next frame. The handle then turns empty, where a plain pointer
  // would dangle.
  label->OnExtWidgetBuildCallBack(picture, ELabelExtWidgetType::Sprite);
  label->owner().SetActive(false);
  EXPECT_FALSE(picture->get_activeSelf());
  Engine::runFrame(0.016);
  EXPECT_FALSE(picture);
}

TEST_F(Labels, AreDrawnByTheirPanel) {
  openSmallScreen();
  FontTools::AddExtraFont("test", Font::get_standard());
  auto& sheet = SceneObject::create("Sheet").add<Atlas>();
  sheet.set_material(make<Material>());
  auto& letters = SceneObject::create("Letters").add<UIDynFont>();
  letters.set_dummyAtlas(&sheet);
  letters.set_dynFontName("test");

  auto& panel = SceneObject::create("Panel").add<Panel>();
  label->owner().setParent(&panel.owner());
  setGlobal("font", &letters);
  // Pivot 3 puts the label's left edge at the middle of the screen, column 160. The text is a
  // white L and a red one, with a blue shadow moved by 0.1 of the font size, 6 of 60 pixels.
  lua("label.font = font label.fontSize = 60 label.pivot = 3 label.applyGradient = false label.text = "
      "'L[ff0000]L'"
      " label.effectStyle = L.Effect.Shadow label.effectColor = Color(0, 0, 1, 1) label.effectDistance = "
      "Vector2(0.1, 0.1)");
  Engine::runFrame(0.016);
  auto picture = window::picture();
  // Finds the first and the last column with a colour that `is` accepts, counted from the label's left edge.
  const auto columns = [&](auto is) {
    // If no column matches, `last` stays at -1, which the final check relies on.
    int first = 999, last = -1;
    for (int x = 0; x < 160; ++x)
      for (int y = 0; y < 180; ++y)
        if (is(picture->GetPixel(160 + x, y))) first = std::min(first, x), last = x;
    return std::pair(first, last);
  };
  const auto white = columns([](Color c) { return c.g > 0.9f; });
  const auto red = columns([](Color c) { return c.r > 0.9f && c.g < 0.1f; });
  const auto blue = columns([](Color c) { return c.b > 0.9f && c.g < 0.1f; });
  EXPECT_LT(white.first, 12) << "it begins at the left edge";
  EXPECT_NEAR(white.second - white.first, red.second - red.first, 1) << "the same letter";
  EXPECT_GT(red.first, white.second);
  EXPECT_NEAR(blue.second - red.second, 6, 1) << "a tenth of the size";
  const float width = label->get_relativeSize().x * 60;
  // The width used for layout must reach past the last red column, but by less than 12 pixels, or
  // what is drawn and what is measured would disagree.
  EXPECT_GT(width, float(red.second));
  EXPECT_LT(width, float(red.second) + 12);

  // Without a font the label must also take away the letters it drew before.
  label->set_font(nullptr);
  Engine::runFrame(0.016);
  picture = window::picture();
  EXPECT_EQ(columns([](Color c) { return c.g > 0.9f; }).second, -1);
}

}  // namespace
}  // namespace dance
