// Everything in label texts besides letters.
#include "mutate.h"
#include "script.h"
#include "ui/text/tags/markup.h"
#include "ui/text/tags/tag_params.h"

namespace dance {
namespace {

/// Returns the kind and text of each piece, and the size of pictures.
std::string pieces(const std::u16string& text) {
  // Like a font's lookup, this returns how many UTF-16 units the emoticon takes, or 0 where none
  // begins. So the two units of the smiley come out as one piece.
  const auto emoticon = [&](int at) { return text.compare(at, 2, u":)") == 0 ? 2 : 0; };
  std::string all;
  for (MarkupScanner at(text, true, emoticon); at.next();) {
    if (!all.empty()) all += ' ';
    // The kind serves as an index into this string, so the order of the letters must follow the
    // values of the enumerators. A new kind in the middle would shift all that come after it.
    all += "LnSTE"[at.kind];
    if (at.kind != MarkupScanner::LineBreak)
      all += toUtf8(std::u16string_view(text).substr(at.position, at.length));
    // One side other than zero is enough to show the size, so a picture whose height was cut to
    // nothing still reads 4096x0.
    if (at.width || at.height) all += std::to_string(at.width) + "x" + std::to_string(at.height);
  }
  return all;
}

TEST(Markup, OneScannerTellsThePieces) {
  // Markup that is incomplete falls apart into letters: ff00a has five digits instead of six, so
  // its bracket and each digit are pieces of their own. Sizes are kept between 0 and 4096: 1e30
  // becomes 4096, while nan and -5 become 0.
  const struct {
    std::u16string text;
    std::string pieces;
  } cases[] = {
      {u"a\n:)", "La n E:)"},
      {u"[ff00AA]a[-][u]b[/u]", "S[ff00AA] La S[-] S[u] Lb S[/u]"},
      {u"[ff00a][-", "L[ Lf Lf L0 L0 La L] L[ L-"},  // cut off or too short: letters
      {u"<Sp:40:20:Faces:smile:><->b", "T<Sp:40:20:Faces:smile:>40x20 T<-> Lb"},
      {u"<LK:shop>a<->", "T<LK:shop> La T<->"},
      {u"<SND:x><what?><>a<", "T<SND:x> T<what?> T<> La L<"},
      {u"<Sp:1e30:nan:F:s:>", "T<Sp:1e30:nan:F:s:>4096x0"},
      {u"<Tex:99999:-5:F:>", "T<Tex:99999:-5:F:>4096x0"},
  };
  for (auto& each : cases) EXPECT_EQ(pieces(each.text), each.pieces);
}

TEST(Markup, StrippedTextsKeepWhatIsNoMarkup) {
  // The doubled backslash puts a backslash and an n into the text, and stripping turns these two
  // characters into one real line break.
  EXPECT_EQ(*Markup::StripSymbols(u"[ff0000]a[-]\\n[u]b[/u]<LK:x>c<-> 1<2 [ok]"), u"a\nbc 1<2 [ok]");
  EXPECT_EQ(Markup::StripSymbols(std::nullopt), std::nullopt);
}

TEST(Markup, ColorsAreAStackWithTheAlphaOfItsTop) {
  // The tag gives no alpha, so the new colour takes 0.5 from the one below it on the stack. Its
  // blue is hex 80, which is 128 of 255. The first closer removes this colour; the second finds
  // only the colour that was there at the start and must leave it, yet still reports a change.
  const std::u16string text = u"[ff0080][-][-]";
  MarkupScanner at(text, true);
  at.colors = make<List<Color>>(std::vector<Color>{{1, 1, 1, 0.5f}});
  at.next();
  EXPECT_EQ(at.colors->items.back(), Color(1, 0, 128 / 255.f, 0.5f));
  EXPECT_EQ(Markup::EncodeColor(at.colors->items.back()), "FF0080");
  while (at.next()) EXPECT_TRUE(at.colorChanged);
  EXPECT_EQ(at.colors->get_Count(), 1) << "the first colour stays";
}

// Prints a text with one quad for each letter, picture and emoticon, and returns its records. Emoticons leave closed records,
// as they do when a font prints them.
std::string records(const std::u16string& text) {
  // The bool becomes a length of 1 or 0, so each asterisk is an emoticon of one unit.
  MarkupScanner at(text, true, [&](int i) { return text[i] == '*'; });
  at.widgets = make<List<Shared<LabelExtWidget>>>();
  at.points = make<List<Vector3>>();
  while (at.next()) {
    // Styles and tags without a width, such as links and closers, add no points. The indices in
    // the records therefore count only what is drawn.
    if (at.kind == MarkupScanner::Style || (at.kind == MarkupScanner::Tag && !at.width)) continue;
    // A quad has four points, so the quad after n others covers the points 4n to 4n + 3.
    const int first = at.points->get_Count();
    at.points->items.resize(first + 4);
    if (at.kind == MarkupScanner::Emoticon)
      at.widgets->Add(make<LabelExtWidget>(ELabelExtWidgetType::AnimTex, u"*", Any(), first, first + 3));
  }
  std::string all;
  for (auto& each : at.widgets->items)
    all += nameOf(each->eType) + " " + std::to_string(each->nFirstIndex) + ".." +
           std::to_string(each->nLastIndex) + "; ";
  return all;
}

TEST(Markup, CloserClosesTheNearestOpenTag) {
  // The letter before the link takes the points 0 to 3, and the two inside it 4 to 7 and 8 to 11,
  // which gives 4..11.
  EXPECT_EQ(records(u"a<LK:x>bc<->d"), "Link 4..11; ");
  EXPECT_EQ(records(u"<LK:x>a*<->"), "Link 0..7; AnimTex 4..7; ") << "an emoticon in a link";
  EXPECT_EQ(records(u"<LK:x><Sp:9:9:F:s:><->a<->"), "Link 0..7; Sprite 0..3; ");
  // A last index of -1 marks a record that is still open, and -2 one that was closed before
  // anything was drawn in it.
  EXPECT_EQ(records(u"<LK:x><->a<LK:y>b"), "Link 0..-2; Link 4..-1; ")
      << "one without letters, one left open";
}

// If the text were read again for each tag, a megabyte would hold up the game for minutes.
TEST(Markup, IsReadOnce) {
  // The first part is repeated 200,000 times, then the second. This gives tags that never end,
  // links nested 200,000 deep, and closers that find nothing left to close behind a long list of
  // closed records. Searching that whole list for each closer would take about 40 billion steps.
  const std::pair<std::u16string, std::u16string> cases[] = {
      {u"<", u""}, {u"<LK:a>", u"<->"}, {u"<LK:a>b<->", u"<->"}, {u"*", u"<->"}, {u"<Sp:9:9:F:s:><->", u"<"}};
  for (auto& [first, then] : cases) {
    std::u16string text = u"<LK:x>";
    for (const auto& part : {first, then})
      for (std::size_t i = 0; i < 200'000 && !part.empty(); ++i) text += part;
    // The clock starts after the text is built, so only the scanning counts.
    const auto since = std::chrono::steady_clock::now();
    records(text);
    EXPECT_LT(std::chrono::steady_clock::now() - since, std::chrono::seconds(20)) << toUtf8(first);
  }
}

TEST(TagParams, ScriptsBuildAndReadTags) {
  // The last field may be empty but not absent: a texture ending in a colon is read, a sprite
  // without its last colon is nil. The prefix must match in case and kind, further fields are
  // dropped, and a size that is no number reads as 0. A link ends at the next colon, while a URL
  // keeps the colons in it.
  const struct {
    std::string code, result;
  } cases[] = {
      {"UISpriteWidget.SpriteParam.MakeSpriteData(32, 32, 'Face', 'smile_01', nil)",
       "Sp:32:32:Face:smile_01:"},
      {"UISpriteWidget.SpriteParam.MakeLabelXml(32, 32, 'Face', 'smile_01', 'u')",
       "<Sp:32:32:Face:smile_01:u><->"},
      {"UIAnimSpriteWidget.AnimSpriteParam.MakeAnimSpriteData(40, 40, 'Emo', 'fx_', 12, true, '7')",
       "AS:40:40:Emo:fx_:12:True:7"},
      {"UIAnimTextureWidget.AnimTexParam.MakeAnimTexXml(64, 64, 'tex', 256, 256, 10, 8, 3, false, 'u')",
       "<AT:64:64:tex:256:256:10:8:3:False:u><->"},
      {"UIUrlWidget.UrlParam.MakeURLXml('page:7')", "<URL:page:7><->"},
      {"read(UISpriteWidget.SpriteParam.ParseSpriteData('Sp:abc:16:Face:s:u:more'), 'szRes', 'szName', "
       "'szUserData')",
       "0.0 16.0 Face s u"},
      {"read(UIAnimTextureWidget.AnimTexParam.ParseAnimTexData('AT:64:64:tex:256:256:10:8:3:TRUE:u'), "
       "'nFrameRate', 'nFrameIndex', 'bLoop')",
       "64.0 64.0 10 3 true"},
      {"read(UITextureWidget.TexParam.ParseTexData('Tex:10:10:t:'), 'szRes', 'szUserData')", "10.0 10.0 t "},
      {"UISpriteWidget.SpriteParam.ParseSpriteData('Sp:32:32:Face:smile')", "nil"},
      {"UISpriteWidget.SpriteParam.ParseSpriteData('sp:32:32:Face:smile:')", "nil"},
      {"UISpriteWidget.SpriteParam.ParseSpriteData('Tex:10:10:t:a:b')", "nil"},
      {"UILinkWidget.LinkParam.ParseLinkData('LK:item:42').szUserData", "item"},
      {"UILinkWidget.LinkParam.ParseLinkData('LK')", "nil"},
      {"UIUrlWidget.UrlParam.ParseURLData('URL:page:7').szUserData", "page:7"},
      {"UIUrlWidget.UrlParam.ParseURLData('URL:').szUserData", ""},
  };
  // With Host behind the globals, the cases can name its classes directly. The function must exist
  // before the cases run, as some of them call it.
  lua(R"(
    setmetatable(_G, {__index = Host})
    function read(p, ...)
      local all = {p.vSize.x, p.vSize.y}
      for _, name in ipairs{...} do all[#all + 1] = tostring(p[name]) end
      return table.concat(all, ' ')
    end)");
  for (auto& each : cases) EXPECT_EQ(lua("return " + each.code), each.result) << each.code;
  vm::close();
}

TEST(TagParams, TwoOfOneKindAndPlaceAreEqual) {
  // Only kind and widget index count: the different szRes leaves a and b equal, with equal hash
  // codes, until b gets another index.
  EXPECT_EQ(lua(R"(
    local a, b, c = Host.UISpriteWidget.SpriteParam(), Host.UISpriteWidget.SpriteParam(), Host.UITextureWidget.TexParam()
    a.szRes = 'x'
    local same = a:Equals(b) and a:GetHashCode() == b:GetHashCode()
    b.nWidgetIndex = 1
    return same, a:Equals(b), a:Equals(c), a:Equals(nil))"),
            "true false false false");
}

TEST(TagParams, LabelsUseReplacedParsers) {
  // The tag itself says 1 by 1, so a size of 7x8 can only come from the script's function.
  lua("Host.replace(Host.UITextureWidget.TexParam, 'ParseTexData', function() local p = "
      "Host.UITextureWidget.TexParam() p.vSize = {7, 8, 0} return p end)");
  EXPECT_EQ(pieces(u"<Tex:1:1:a:>"), "T<Tex:1:1:a:>7x8");
  vm::close();
}

TEST(Markup, SurvivesDamagedTexts) {
  // The samples are raw bytes, so a mutation can also change half of a UTF-16 unit and make lone
  // surrogates.
  const auto sample = [](std::u16string_view text) {
    auto* raw = reinterpret_cast<const std::uint8_t*>(text.data());
    return Bytes(raw, raw + text.size() * sizeof(char16_t));
  };
  const auto read = [](const Bytes& bytes) {
    // An odd byte at the end is dropped: 7 bytes give 3 units, and the copy below stops after 6.
    std::u16string text(bytes.size() / sizeof(char16_t), 0);
    std::copy_n(bytes.begin(), text.size() * sizeof(char16_t), reinterpret_cast<std::uint8_t*>(text.data()));
    records(text);
    Markup::StripSymbols(text);
  };
  EXPECT_EQ(
      mutate::failure({sample(u"[ff8000]a[-]<LK:shop>*\U0001F600<->[u]b[/u]<Sp:32:32:Faces:smile:7><->"),
                       sample(u"<AT:64:64:tex:256:256:10:8:3:True:u><-><AS:40:40:E:f:12:True:7><-><Tex:9:9:t:"
                              u"><-><URL:a:b>c<->")},
                      read),
      "");
}

}  // namespace
}  // namespace dance
