// Texts in a font whose characters are 10 pixels high and 9 wide, and stand 1 pixel apart.
#include "ui/text/font/ui_font.h"

#include <cmath>

#include "engine/engine.h"
#include "foundation/switches/common_defines.h"
#include "mutate.h"
#include "script.h"

namespace dance {
namespace {

// Fills a font's table by hand, so that no typeface is needed and each expected position can be
// worked out: a character advances 9 pixels and 1 of spacing, so the nth starts at 10n.
class UIFonts : public testing::Test {
 protected:
  void SetUp() override {
    font = &SceneObject::create("Font").add<UIFont>();
    auto& table = *font->get_bmFont();
    table.set_charSize(10);
    table.set_texWidth(100);
    table.set_texHeight(50);
    for (const char16_t c : std::u16string(u"abcdefghij .,[]<>-_/:1舞蹈，")) {
      // The second argument creates the glyph when the table has none yet.
      auto& glyph = *table.GetGlyph(c, true);
      glyph.width = glyph.height = glyph.advance = 9;
      glyph.x = c == '_' ? 90 : 10;
      glyph.y = 20;
    }
    // These two lie beyond 0xFFFF and take two UTF-16 units each, so the loop over single units
    // above cannot add them.
    table.GetGlyph(0x1F600, true)->advance = table.GetGlyph(0x2002C, true)->advance = 9;
    // Moves a j that follows an i by -4, so it starts at 6 instead of 10.
    table.GetGlyph('j', true)->kerning = {{'i', -4}};
    // With its spacing the emoticon is as wide as two characters, 19 + 1 = 20 pixels.
    auto& smile = *table.GetSymbol(u"/:)", true);
    smile.width = 19;
    smile.height = 20;
    font->set_spacingX(1);
  }
  void TearDown() override {
    vm::close();
    Engine::clear();
  }
  UIFont* font;
};

TEST_F(UIFonts, WrapTexts) {
  using enum UIFont::SymbolStyle;
  // The space at which a line is broken is dropped, and even a width of half a character takes one
  // letter to a line. For ijijij in 40 pixels, the kerning makes four letters 10 + 6 + 10 + 6 = 32
  // wide, and a fifth no longer fits. In 30 pixels, ab leaves only 10 for an emoticon of 20, which
  // therefore starts the next line with c behind it.
  const struct {
    const char16_t* text;
    float width;  // in characters
    // 0 sets no limit.
    int lines;
    const char16_t* wrapped;
    int count;
    // Asks for dots where the text is cut off. They may be left out: in the width of one
    // character, ab becomes a alone.
    bool clip = false;
  } cases[] = {
      {u"abc def", 4, 0, u"abc\ndef", 2},
      {u"ab cd ef", 5, 0, u"ab cd\nef", 2},
      {u"abcdefgh", 3, 0, u"abc\ndef\ngh", 3},
      {u"ab\ncd", 9, 0, u"ab\ncd", 2},
      {u"舞蹈舞，蹈", 3, 0, u"舞蹈舞，\n蹈", 2},
      {u"舞蹈舞，，，，，，", 3, 0, u"舞蹈舞，，\n，，，，", 2},  // only some commas may hang over the edge
      {u"ab cd，，，，", 5, 0, u"ab\ncd，，，，", 2},
      {u"abcd", 0.5f, 0, u"a\nb\nc\nd", 4},
      {u"😀😀😀", 1, 0, u"😀\n😀\n😀", 3},
      {u"\U0002002C\U0002002C", 1, 0, u"\U0002002C\n\U0002002C", 2},  // not a comma, though its code ends like one
      {u"ijijij", 4, 0, u"ijij\nij", 2},
      {u"ab/:)cd", 3, 0, u"ab\n/:)c\nd", 3},
      // Not more lines than asked for.
      {u"ab\ncd", 9, 1, u"ab", 1, true},
      {u"abcdefgh", 6, 1, u"abc……", 1, true},
      {u"abcdefgh", 6, 1, u"abcdef", 1},
      {u"ab cd ef ghi", 5, 2, u"ab cd\nef……", 2, true},
      {u"ab", 1, 1, u"a", 1, true},
      {u"abcd[ff0000][-]efgh", 4, 1, u"abc……", 1, true},
      {u"<LK:x>abcdefgh<->", 6, 1, u"<LK:x>abc……<->", 1, true},  // the link still works
      {u"<LK:x>abcdefgh<->", 6, 1, u"<LK:x>abcdef<->", 1},
      // Markup has no width and is never broken.
      {u"[ff0000]abc[-] [u]de[/u]f", 4, 0, u"[ff0000]abc[-]\n[u]de[/u]f", 2},
      {u"ab <LK:shop>cd<-> ef", 5, 0, u"ab <LK:shop>cd<->\nef", 2},
      {u"[abc", 2, 0, u"[a\nbc", 2},
      // Pictures stay in their line, and together with their end tag.
      {u"ab <Sp:19:9:r:n:><->cd", 5, 0, u"ab <Sp:19:9:r:n:><->\ncd", 2},
      {u"ab cd<Sp:19:9:r:n:><->", 5, 0, u"ab cd<Sp:19:9:r:n:><->", 1},
      {u"a<Sp:99:9:r:n:><->bc", 5, 0, u"a<Sp:99:9:r:n:><->\nbc", 2},
      {u"ab<Sp:99:9:r:n:><->cd", 5, 1, u"ab", 1, true},
      {u"<URL:x>ab\ncd<->", 5, 0, u"<URL:x>ab\ncd<->", 2},
  };
  for (auto& c : cases) {
    EXPECT_EQ(toUtf8(font->WrapText(c.text, c.width, c.lines, true, Uncolored, c.clip)), toUtf8(c.wrapped))
        << toUtf8(c.text);
    // Has to be read before the next text is wrapped, because the font keeps only one count.
    EXPECT_EQ(font->get_lineCount(), c.count) << toUtf8(c.text);
  }
  setGlobal("font", font);
  // The second call measures from the end: d and c take 20 pixels and the emoticon 20 more, which
  // fits into 45, but b would make it 50.
  EXPECT_EQ(lua("return font:WrapText('abc def', 4, 0), font:GetEndOfLineThatFits('ab/:)cd', 4.5, true, 1)"),
            "abc\ndef /:)cd");
  // This switch decides which dots are used: without it the text ends in three full stops. The
  // colour tag behind the cut is dropped with its letters.
  EXPECT_EQ(lua("Host.replace(CommonDefines, 'IsQuenbyVersion', function() return false end)"
                "return font:WrapText('abc[ff0000]defgh', 3, 1, true, 0, true)"),
            "abc...");
}

TEST_F(UIFonts, PrintTexts) {
  using enum UIFont::Alignment;
  auto points = make<List<Vector3>>();
  auto places = make<List<Vector2>>();
  auto colors = make<List<Color>>();
  auto widgets = make<List<Shared<LabelExtWidget>>>();
  const auto print = [&](const char16_t* text, UIFont::Alignment alignment = Left, int width = 0) {
    // Each text starts with empty lists, so the indices in its widgets count from 0.
    points->Clear(), places->Clear(), colors->Clear(), widgets->Clear();
    font->Print(text, {1, 1, 1}, points, places, colors, widgets, true, UIFont::SymbolStyle::Colored,
                alignment, width);
  };
  /// Lists each rectangle's left and right edge, its upper and lower edge unless it begins at the top, and its colour.
  const auto seen = [&] {
    std::string all;
    for (std::size_t i = 0; i < points->items.size(); i += 4) {
      // Of a quad's four points, the first is the upper right corner and the third the lower left;
      // the second is a lower corner too. These two are enough for all edges.
      const Vector3 high = points->items[i], low = points->items[i + 2];
      // Print measures in character heights, so 0.9 stands for 9 pixels. Rounding hides the small
      // errors of the floats.
      const auto pixels = [](float part) { return std::to_string(int(std::lround(part * 10))); };
      all += (i ? " " : "") + pixels(low.x) + "-" + pixels(high.x);
      // Heights grow upwards from the top of the text, so the signs are turned to count downwards.
      // What rises above the line then has a negative edge.
      if (high.y != 0) all += "," + pixels(-high.y) + "-" + pixels(-low.y);
      const Color top = colors->items[i], bottom = colors->items[i + 1];
      for (const Color& c : {top, bottom})
        all += c == Color(1, 1, 1) ? "" : c == Color(1, 0, 0) ? "r" : c == Color(0, 0, 1) ? "b" : "?";
    }
    return all;
  };
  // Pictures are centred on their line of 10 pixels: one of 40 begins at (10 - 40) / 2 = -15 and
  // ends at 25. In a width of 50, ab takes 20, so it starts at 30 on the right and at 15 in the
  // centre. A text wider than its width starts at 0 even when aligned to the right.
  const struct {
    const char16_t* text;
    const char* seen;
    UIFont::Alignment alignment = Left;
    int width = 0;
  } cases[] = {
      {u"a b", "0-9 20-29"},
      {u"ij", "0-9 6-15"},
      {u"a\nb", "0-9 0-9,12-21"},
      {u"a[ff0000]b[0000ff]c[-]d[-][-]e", "0-9 10-19rr 20-29bb 30-39rr 40-49"},
      {u"[u]a b[/u]c", "0-9 0-9 20-29 9-29 30-39"},
      {u"[u]a[ff0000]b", "0-9 0-9 10-19rr 9-19rr"},
      {u"a<Sp:40:40:r:n:><->b", "0-9 10-50,-15-25 51-60"},
      {u"a/:)b", "0-9 10-29,-5-15 30-39"},
      {u"<a", "0-9 10-19"},
      {u"ab\nc", "30-39 40-49 40-49,12-21", Right, 50},
      {u"ab\nc", "15-24 25-34 20-29,12-21", Center, 50},
      {u"abc", "0-9 10-19 20-29", Right, 20},
  };
  // A second line now begins at 10 + 2 = 12.
  font->set_spacingY(2);
  for (auto& c : cases) {
    print(c.text, c.alignment, c.width);
    EXPECT_EQ(seen(), c.seen) << toUtf8(c.text);
  }

  print(u"/:)");
  ASSERT_EQ(widgets->get_Count(), 1);
  const auto smile = widgets->items[0];
  EXPECT_EQ(smile->eType, ELabelExtWidgetType::AnimTex);
  // The emoticon was written without a tag, yet it leaves a record like one, with its symbol as
  // user data and the four points of its quad.
  EXPECT_EQ(smile->szUserData, u"/:)");
  EXPECT_EQ(std::pair(smile->nFirstIndex, smile->nLastIndex), std::pair(0, 3));

  font->gradient = true;
  font->gradientTop = {1, 0, 0};
  font->gradientBottom = {0, 0, 1};
  print(u"a");
  EXPECT_EQ(seen(), "0-9rb");
  // The glyph lies at 10, 20 in a sheet of 100 by 50, so x runs from 10 / 100 to 19 / 100. Texture
  // coordinates count from below, which puts the upper edge at 1 - 20 / 50 = 0.6 and the lower one
  // at 1 - 29 / 50 = 0.42.
  const Vector2 right = places->items[0], left = places->items[2];
  EXPECT_NEAR(left.x, 0.1, 1e-5);
  EXPECT_NEAR(right.x, 0.19, 1e-5);
  EXPECT_NEAR(right.y, 0.6, 1e-5);
  EXPECT_NEAR(left.y, 0.42, 1e-5);
}

TEST_F(UIFonts, ShowWhateverPlayersWrite) {
  const std::vector<Bytes> samples = {
      mutate::bytesOf("ab, cd [ff0000]ef[-] [u]gh[/u] <LK:x>ij<-> <Sp:20:20:a:b:><->/:) 舞蹈，舞\n😀"),
      mutate::bytesOf("<Sp:1e30:nan:a:b:><-><Tex:20:20:a:><->. . . <URL:a>b<->"),
  };
  const auto points = make<List<Vector3>>();
  const auto places = make<List<Vector2>>();
  const auto colors = make<List<Color>>();
  const auto widgets = make<List<Shared<LabelExtWidget>>>();
  // Wrapping may drop or add only spaces and line breaks, so everything else must be the same
  // before and after.
  const auto letters = [](std::u16string text) {
    std::erase_if(text, [](char16_t unit) { return unit == ' ' || unit == '\n'; });
    return text;
  };
  const auto show = [&](const Bytes& input) {
    std::u16string text = toUtf16(asText(input));
    // An empty text passes through here as well; erasing at its end is allowed and does nothing.
    if (input.size() % 3 == 0) text.erase(text.size() / 2, 1);  // may leave half a surrogate pair
    // Widths run from 0 to 8 characters, so the case in which nothing fits is included.
    const auto width = float(input.size() % 9);
    const auto wrapped = font->WrapText(text, width, 0, true, UIFont::SymbolStyle::Uncolored, true);
    if (letters(wrapped) != letters(text)) std::abort();
    // Two lines may lose text, so the result is not compared; the call only has to cope with the
    // input.
    font->WrapText(text, width, 2, true, UIFont::SymbolStyle::Uncolored, true);
    points->Clear(), places->Clear(), colors->Clear(), widgets->Clear();
    font->Print(wrapped, {1, 1, 1}, points, places, colors, widgets, true, UIFont::SymbolStyle::Uncolored,
                UIFont::Alignment::Center, 50);
    // Every point needs its own texture coordinate and colour, so the three lists must stay
    // equally long.
    if (points->get_Count() != places->get_Count() || points->get_Count() != colors->get_Count())
      std::abort();
  };
  EXPECT_EQ(mutate::failure(samples, show), "");
}

TEST_F(UIFonts, StandForOthers) {
  auto& second = SceneObject::create("Second").add<UIFont>();
  auto& third = SceneObject::create("Third").add<UIFont>();
  setGlobal("first", font);
  setGlobal("second", &second);
  setGlobal("third", &third);
  // The cases run in order on one chain, from third over second to first. A spacing set on third
  // reaches first, and ab then measures 2 * (9 + 5) = 28. Letting first stand for third would
  // close a ring, so second loses its replacement instead. A font cannot replace itself, and
  // second alone has an empty table, hence size 0.
  const struct {
    const char *code, *answer;
  } cases[] = {
      {"second.replacement = first third.replacement = second return third:References(first), "
       "first:References(third)",
       "true false"},
      {"return Host.UIFont.CheckIfRelated(first, third), Host.UIFont.CheckIfRelated(first, nil)",
       "true false"},
      {"third.spacingX = 5 return first.spacingX, third.size, third:CalculatePixelSize('ab', false, 0).x",
       "5 10 28.0"},
      {"return third:WrapText('ab cd\\nef', 3, 0), third.lineCount", "ab\ncd\nef 3"},
      {"first.replacement = third return third.replacement == second, second.replacement", "true nil"},
      {"second.replacement = second return second.replacement, second.size", "nil 0"},
  };
  for (auto& each : cases) EXPECT_EQ(lua(each.code), each.answer) << each.code;
}

}  // namespace
}  // namespace dance
