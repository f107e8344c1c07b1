// Wraps and prints a text with colours, a link and a picture. The reference only adds a rectangle for each letter.
#include "bench.h"
#include "engine/binding/lua_host.h"
#include "engine/scene_object.h"
#include "ui/text/font/ui_dyn_font.h"
#include "ui/tools/font_tools.h"

namespace dance {
namespace {

// Lays out one marked-up text with a dynamic font and compares this with filling the same kind of
// lists with bare rectangles. The font and the lists are made on the first call and reused. In
// each later call, printed wraps the text and prints the wrapped result, while bare adds one quad
// per letter. Both return 1, so an operation is the whole text.
const std::u16string text =
    u"[ff8000]The quick brown fox[-] jumps over <LK:dog>the lazy dog<-> and finds <Sp:20:20:Faces:smile:><-> "
    u"a place "
    u"[u]where[/u] foxes dance, 舞蹈舞蹈，舞蹈。";
constexpr int letters = 83;

struct Lists {
  Points points = make<List<Vector3>>();
  TexturePoints places = make<List<Vector2>>();
  Colors colors = make<List<Color>>();
  LabelExtWidgets widgets = make<List<Shared<LabelExtWidget>>>();
  // Runs before each fill, so that a batch doesn't add to the output of the one before.
  void clear() { points->Clear(), places->Clear(), colors->Clear(), widgets->Clear(); }
};

long printed() {
  static UIDynFont& font = []() -> UIDynFont& {
    // A later require of this module runs the stub, which sets an empty global table, and doesn't
    // search for a file.
    LuaHost::Instance().RunChunk(
        "package.preload['Lua.Loader.LuaClassMgr'] = function() LuaClassMgr = {} end");
    FontTools::AddExtraFont("bench", Font::get_standard());
    auto& made = SceneObject::create("Font").add<UIDynFont>();
    auto& atlas = SceneObject::create("Sheet").add<Atlas>();
    made.set_dummyAtlas(&atlas);
    made.set_dynFontName("bench");
    made.set_fontBuildSize(20);
    // Uses the same text and size as the calls below, and runs once as part of the setup.
    made.RebuildFontTexture(text, 20, FontStyle::Normal);
    return made;
  }();
  static Lists lists;
  lists.clear();
  const auto wrapped = font.WrapText(text, 12, 0, true, UIFont::SymbolStyle::Uncolored, true);
  font.Print(wrapped, {1, 1, 1}, lists.points, lists.places, lists.colors, lists.widgets, true,
             UIFont::SymbolStyle::Uncolored, UIFont::Alignment::Left, 0);
  return 1;
}

long bare() {
  static Lists lists;
  lists.clear();
  for (int i = 0; i < letters; ++i) {
    const float x = float(i);
    Widget::addQuad(lists.points, lists.places, lists.colors, {x, 0, 1, 1}, {x, 0, 1, 1}, {1, 1, 1});
  }
  bench::keep(lists.points->items.back());
  return 1;
}

const bench::Row row{"label-text", printed, bare};

}  // namespace
}  // namespace dance
