// The carousel and the marquee.
#include "../script_side.h"
#include "heard_log.h"
#include "luahost/lua_mgr.h"
#include "ui/lists/recycled/draggable_loop_panel.h"
#include "ui/text/label/ui_label.h"
#include "widgets/panel.h"

namespace dance {
namespace {

// Drives a looping row of items and a self-scrolling label, and compares what they report and
// where they stand with fixed texts. `build` puts a fresh panel into the Lua global `p`; scripts
// then press, drag and release it, and waits let its springs run. Callbacks note each finished
// drag and each standstill, `take` hands these notes over, and `places` reads the items in list
// order. Notes pile up until they are taken, so a test has to take the old ones before it looks at
// new ones.
struct LoopPanel : ScriptSide {
  /// Builds a row `p` of items that reports its current index.
  static void build(int items) {
    auto& row = SceneObject::create("Row");
    row.add<TestHearer>();
    setGlobal("p", &row.add<DraggableLoopPanel>());
    for (int i = 0; i < items; ++i) SceneObject::create("Item", &row);
    lua("p.mStarted = true p.onDragFinished = function() say('end' .. p.CurrIndex) end"
        " p.onSpringFinished = function() say('still' .. p.CurrIndex) end");
  }
  /// Returns where the items are, or another value of their transforms.
  static std::string places(const char* what = "localPosition.x") {
    // TransList counts from 0 and the Lua table from 1. Adding 0.5 before the floor rounds to
    // hundredths: -199.996 becomes -200.0, so what little is left of a spring's motion doesn't
    // matter.
    return lua("local all = {} for i = 1, #p.TransList do all[i] = math.floor(100 * p.TransList[i - 1]." +
               std::string(what) + " + 0.5) / 100 end return table.unpack(all)");
  }
};

// Five cells of 200 make a loop of 1000. A drag by 150 takes item 4 from -200 to -50, nearest to
// the middle, so it becomes current and springs to 0. Item 2 would get to 550, comes in again at
// -450 and settles at -400.
TEST_F(LoopPanel, TurnsWithTheFinger) {
  const struct {
    const char *code, *heard, *places;
  } cases[] = {
      {"", "end0 still0", "0.0 200.0 400.0 -400.0 -200.0"},
      {"p:OnPress(true) p:OnDrag(Vector2(150, 9)) wait(1) p:OnPress(false)", "end0 still0 end4 still4",
       "200.0 400.0 -400.0 -200.0 0.0"},
      {"p:OnPress(true) p:OnDrag(Vector2(100, 0)) wait(1) p:OnPress(false)", "end0 still0 end4 still4",
       "200.0 400.0 -400.0 -200.0 0.0"},  // half a cell
      {"p:OnPress(true) p:OnDrag(Vector2(60, 0)) wait(1) p:OnPress(false)", "end0 still0 end4 still4",
       "200.0 400.0 -400.0 -200.0 0.0"},  // a flick
      {"p:OnPress(true) p:OnDrag(Vector2(60, 0)) p:OnPress(false) wait(1) p:Reposition()",
       "end0 still0 end4 end0 still0", "0.0 200.0 400.0 -400.0 -200.0"},  // laid out anew
      {"p.criticalSpeed = 1000 p:OnPress(true) p:OnDrag(Vector2(60, 0)) wait(1) p:OnPress(false)",
       "end0 still0 end0 still0", "0.0 200.0 400.0 -400.0 -200.0"},
      {"p:OnPress(true) p:OnPress(false)", "end0 still0 end0 still0", "0.0 200.0 400.0 -400.0 -200.0"},
      {"p:MoveIndex(3)", "end0 still0 end1 still1", "-200.0 0.0 200.0 400.0 -400.0"},
      {"p.onDragFinished = function() error('broken') end p:MoveIndex(4) say(p.criticalSpeed) p:MoveIndex(1)",
       "end0 still0 1.0 still1", "-200.0 0.0 200.0 400.0 -400.0"},
      {"p.cellWidth = 0 p:Reposition() p:OnDrag(Vector2(5, 0))", "end0 still0 end4", "5.0 5.0 5.0 5.0 5.0"},
      {"p:MoveIndexMulti(3, true) say(p.dragState.value) say(p.dragDelta.x) p:MoveIndexMulti(3, false) "
       "say(p.dragState.value) say(p.dragDelta.x)",
       "end0 still0 4 -600.0 0 -499.0", "0.0 200.0 400.0 -400.0 -200.0"},
  };
  for (auto& each : cases) {
    build(5);
    lua("p:Reposition()");
    // The notes of this first layout stay untaken, which is why each expectation begins with `end0
    // still0`.
    wait(3);
    const std::string code = each.code, pause = "wait(1)";
    // The pause in a case is a mark, not a Lua call: the text is cut there and the C++ `wait` runs
    // between the halves. Without a mark `find` gives npos, and `substr(0, npos)` is the whole
    // script.
    const auto at = code.find(pause);
    std::string failure = lua(code.substr(0, at));
    if (at != code.npos) wait(1), failure += lua(code.substr(at + pause.size()));
    wait(3);
    // An error that reached the caller would stand before the notes. The case with `broken`
    // expects none: a callback that fails must neither stop the move nor come back to whoever
    // asked for it.
    EXPECT_EQ(failure + take(), each.heard) << code;
    EXPECT_EQ(places(), each.places) << code;
    Engine::clear();
  }
}

TEST_F(LoopPanel, StandsWaysBeyondAllNumbers) {
  build(5);
  // A float can't be brought back from here cell by cell, since 1e30 - 100 is still 1e30, and
  // comparisons with 0/0 are false. It counts that each call returns, and without an error.
  for (const char* way : {"1e30", "-1e30", "0/0"})
    for (const char* cell : {"100", "0.5"})
      EXPECT_EQ(lua("p.cellWidth = " + std::string(cell) + " p:Init() p:OnDrag(Vector2(" + way + ", 0)) p:OnPress(false)"), "") << way;
}

TEST_F(LoopPanel, WrapsAndScales) {
  build(5);
  lua("p.cellScaleCount = 2 p.msgTarget = p.sceneObject p.funcName = 'Item' p:Reposition()");
  wait(3);
  // Each cell away from the middle takes 0.2 off the scale: 1 at 0, 0.8 at 200, 0.6 at 400.
  EXPECT_EQ(places("localScale.x"), "1.0 0.8 0.6 0.6 0.8");
  take();
  lua("p:OnPress(true) p:OnDrag(Vector2(150, 0))");
  EXPECT_EQ(places(), "150.0 350.0 -450.0 -250.0 -50.0");
  // Between cells the scale follows the distance: 1 - 0.2 * 150 / 200 = 0.85, and 0.55 at -450.
  EXPECT_EQ(places("localScale.y"), "0.85 0.65 0.55 0.75 0.95");
  // `msgTarget` and `funcName` tell the row of a new current item while the finger is still down.
  // The `true` says that it is item 4, at -50.
  EXPECT_EQ(take() + lua("return p.CurrObject == p.TransList[4].sceneObject"), "RowItemtrue");
  lua("p:OnPress(false)");
  wait(3);
  // Item 4 is in the middle by now. The first item goes without a new layout, and the next drag
  // must still bring item 3 in from -200.
  SceneObject::destroyAtOnce(SceneObject::find("/Row/Item"));
  lua("p:OnPress(true) p:OnDrag(Vector2(150, 0)) p:OnPress(false)");
  wait(3);
  EXPECT_EQ(lua("return p.CurrIndex, p.CurrObject.transform.localPosition.x"), "3 0.0") << "also without the first";
  lua("p:Reposition()");
  wait(3);
  EXPECT_EQ(places("localScale.x"), "1.0 0.8 0.6 0.8") << "and none has shrunk for good";
  SceneObject::destroy(SceneObject::find("/Row/Item"));
  SceneObject::create("New", SceneObject::find("/Row"));
  lua("p:Reposition()");
  wait(3);
  EXPECT_EQ(places(), "0.0 200.0 400.0 -200.0") << "what goes leaves no gap";
  take();
  // From here on `p` is the new, empty row. The notes of the old one were taken just before.
  build(0);
  lua("p:Reposition() p:OnDrag(Vector2(1, 0)) p:MoveIndexMulti(1, true)");
  EXPECT_EQ(take(), "") << "without items nothing happens";
}

TEST_F(LoopPanel, HearsTheTouchesOfItsItems) {
  // The manager is shared by all tests, so the flag is set back at the end.
  LuaBehaviourMgr::get_Instance()->m_IsInit = true;
  lua("DraggableLoopContents = setmetatable({}, {__call = function() return {"
      " OnPress = function(self, pressed) say(tostring(pressed)) end, OnDrag = function(self, way) "
      "say(way.y) end} end})");
  auto& item = SceneObject::create("Item");
  item.add(*ClassRegistry::find("DraggableLoopContents"));
  item.send("OnPress", true);
  item.send("OnDrag", Vector2{3, 4});
  EXPECT_EQ(take(), "true 4.0");
  LuaBehaviourMgr::get_Instance()->m_IsInit = false;
}

TEST_F(LoopPanel, RunsLongTextsThrough) {
  auto& panel = SceneObject::create("Panel");
  auto& object = SceneObject::create("Label", &panel);
  panel.add<Panel>().clipRange = {0, 0, 300, 20};
  auto& font = SceneObject::create("Font").add<UIFont>();
  font.get_bmFont()->set_charSize(50);
  font.get_bmFont()->set_texWidth(100);
  font.get_bmFont()->set_texHeight(100);
  font.get_bmFont()->GetGlyph('a', true)->advance = 50;
  auto& label = object.add<UILabel>();
  label.set_font(&font);
  label.set_spacingX(0);
  label.AutoMove = true;
  const auto x = [&] { return std::round(object.get_transform()->get_localPosition().x); };
  // Ten glyphs of 50 make a text of 500, wider than the window of 300. At -400, which is 150 +
  // 250, its end has just left the window.
  label.set_text(u"aaaaaaaaaa");
  wait(1);
  // 820 in ten seconds with 10.25 for each wait: 420 - 10.25 = 409.75. After 79 waits it is 420 -
  // 809.75 = -389.75.
  EXPECT_EQ(x(), 410) << "from 420 to -400 in ten seconds";
  auto& picture = SceneObject::create("Picture", &panel);
  label.OnExtWidgetBuildCallBack(&picture, ELabelExtWidgetType::Sprite);
  wait(78);
  EXPECT_EQ(x(), -390);
  // The picture began at 0 when the label was at 409.75, and 78 waits of 10.25 have carried it to
  // -799.5.
  EXPECT_NEAR(picture.get_transform()->get_localPosition().x, -800, 1) << "what stands in the text goes along";
  wait(3);
  EXPECT_EQ(x(), 410) << "again";
  wait(40);
  const auto& copy = *object.clone().get_transform();
  wait(1);
  EXPECT_GT(copy.get_localPosition().x, 400) << "a copy runs by itself, from its own beginning";
  label.set_text(u"a");
  wait(5);
  EXPECT_EQ(x(), 0) << "a short one stays";

  // The log has to listen before the label looks for a panel above it, which this one lacks.
  const HeardLog log;
  auto& lone = SceneObject::create("Lone").add<UILabel>();
  lone.AutoMove = true;
  lone.set_text(u"a");
  wait(1);
  EXPECT_TRUE(log.has("=====>>> Cannot Find Auto Scroll Object[Lone] Clip Panel"));
}

}  // namespace
}  // namespace dance
