// The signs beside a scrolling panel: the tip at its end, and its page dots.
#include "engine/engine.h"
#include "script.h"
#include "ui/lists/recycled/ui_dot_scroll_bar.h"
#include "ui/lists/recycled/ui_drag_panel_load_tip.h"

namespace dance {
namespace {

// Checks the signs beside a scrolling list: a tip that appears when the content is pulled beyond
// its end, and a row of dots with a marker for the page. Both fixtures build their scene from
// plain sprites, hand the parts to Lua globals and then read which ones are visible and where. The
// tip is driven by pressing and moving the panel, the dots by setting values and running frames.
// Each test begins with a new script state and ends with an empty scene.
struct PanelSigns : testing::Test {
  void SetUp() override {
    vm::close();
    lua("UIDragPanelLoadTip = function() return {} end");
  }
  void TearDown() override {
    Engine::clear();
    vm::close();
  }
  static void frame() { Engine::runFrame(0.016); }
  static Sprite& sprite(const char* name, SceneObject* parent, Vector3 place, Vector3 size) {
    auto& object = SceneObject::create(name, parent);
    object.get_transform()->set_localPosition(place);
    object.get_transform()->set_localScale(size);
    return object.add<Sprite>();
  }
};

struct LoadTip : PanelSigns {
  /// Makes a window of 100 by 100 with content that is three times as long, and a tip of 20 by 20.
  void make(bool across) {
    // The tip hangs beside the list and not in it, so it doesn't scroll along until it is
    // attached. Its parent's name, Screen or List, later tells which of the two holds.
    auto& screen = SceneObject::create("Screen");
    auto& list = SceneObject::create("List", &screen);
    auto& window = list.add<Panel>();
    window.clipping = PanelClipping::HardClip;
    window.clipRange = {0, 0, 100, 100};
    drag = &list.add<UIDraggablePanel>();
    drag->scale = across ? Vector3(1, 0, 0) : Vector3(0, 1, 0);
    // Content of 300 centred at 100 reaches from -50 to 250. It begins at the edge of the window,
    // whose own range is -50 to 50.
    sprite("Rows", &list, across ? Vector3(100, 0, 0) : Vector3(0, -100, 0),
           across ? Vector3(300, 100, 1) : Vector3(100, 300, 1));
    auto& object = SceneObject::create("Tip", &screen);
    auto& text = SceneObject::create("Text", &object);
    sprite("Arrow", &text, {}, {20, 20, 1});
    setGlobal("tip", &object.add<UIDragPanelLoadTip>());
    setGlobal("list", drag);
    setGlobal("turning", &sprite("Turning", &object, {}, {20, 20, 1}));
    setGlobal("text", &text.add<UILabel>());
    // The panel passes each press on to the tip, so `drag->Press` is all a test needs for the
    // finger. `seen` would return both words joined if text and wheel were visible together.
    EXPECT_EQ(lua(R"(loads = 0
      Host.replace(Host.UIDragPanelLoadTip, {})  -- opens what the designer sets
      tip.txtTip, tip.spWating, tip.dragPanel = text, turning, list
      list.onPanelPress = function(pressed) tip:OnDragPanelPress(pressed) end
      tip.OnWatingLoadCallBack = function() loads = loads + 1 end
      function seen()
        return (text.sceneObject.activeSelf and 'text' or '') .. (turning.sceneObject.activeSelf and 'turning' or '')
      end
      function parent() return tip.transform.parent.sceneObject.name end
      tip:Deattach())"),
              "");
    frame();
  }
  /// Drags the content that far beyond its end, and returns what is visible of the tip.
  std::string pulled(float way) {
    // The end is reached at 200, the content's 300 less the window's 100. Moving by the difference
    // from the present place makes each pull absolute, so calls don't add up.
    const float to = 200 + way;
    const glm::vec3 at = drag->scale.x > 0 ? glm::vec3(-to, 0, 0) : glm::vec3(0, to, 0);
    drag->MoveRelative(at - glm::vec3(drag->get_transform()->get_localPosition()));
    return lua("tip:OnDragPanelMove({}, 0) return seen()");
  }
  void callsForMore(bool across);
  UIDraggablePanel* drag;
};

// One story for both directions, told in a fixed order: each step relies on the finger, the load
// and the place that the steps before have left.
void LoadTip::callsForMore(bool across) {
  make(across);
  EXPECT_EQ(pulled(30), "") << "no finger";
  drag->Press(true);
  EXPECT_EQ(pulled(-1), "");
  EXPECT_EQ(pulled(-230), "") << "before its beginning";
  EXPECT_EQ(pulled(1), "text");
  // Pulled 1 too far, the content ends at 250 - 201 = 49; half the tip's 20 on top puts its middle
  // at 59.
  EXPECT_EQ(lua("local at = tip.transform.localPosition return at.x, at.y"),
            across ? "59.0 0.0" : "0.0 -59.0");
  EXPECT_EQ(pulled(61), "text");
  // Only now may the tip load. The border lies between 59 and 61, and going back below it before
  // the release brings the text back.
  lua("tip.CanWaiting = true");
  EXPECT_EQ(pulled(61), "turning");
  EXPECT_EQ(pulled(59), "text");
  pulled(61);
  drag->Press(false);
  // The release starts the load. While it runs, the tip belongs to the list and moves with it.
  EXPECT_EQ(lua("return loads, seen() .. parent()"), "1 turningList");
  drag->Press(true);
  EXPECT_EQ(pulled(5), "turning") << "it still loads";
  drag->Press(false);
  // A list that isn't the tip's own must not end the wait; only the right one takes the wheel away
  // and returns the tip to its old parent.
  EXPECT_EQ(lua("tip:OnDataLoadFinished(nil) return loads, seen()"), "2 turning") << "another list";
  EXPECT_EQ(lua("tip:OnDataLoadFinished(list) return seen() .. parent()"), "Screen");
  for (int i = 0; i < 200; ++i) frame();
  // One of the two coordinates is 0, so their sum is the place along the list in either direction.
  const Vector3 at = drag->get_transform()->get_localPosition();
  EXPECT_NEAR(std::abs(at.x + at.y), 200, 1e-3) << "back at its end";

  drag->Press(true);
  EXPECT_EQ(pulled(600), across ? "text" : "") << "too far to begin";
  drag->Press(false);
  lua("tip.showForward = true");
  drag->Press(true);
  EXPECT_EQ(pulled(-230), "text");
  // Here the content has come 30 into the window and begins at -50 + 30 = -20; half the tip before
  // it gives -30.
  EXPECT_EQ(lua("local at = tip.transform.localPosition return at.x, at.y"),
            across ? "-30.0 0.0" : "0.0 30.0");
  drag->Press(false);
  EXPECT_EQ(lua("return loads, seen()"), "2 ") << "not far enough";
}
TEST_F(LoadTip, CallsForMoreDown) { callsForMore(false); }
TEST_F(LoadTip, CallsForMoreAcross) { callsForMore(true); }

struct PageDots : PanelSigns {
  void SetUp() override {
    PanelSigns::SetUp();
    holder = &SceneObject::create("Pages");
    setGlobal("dot", &sprite("Dot", holder, {0, 20, 0}, {4, 4, 1}));
    setGlobal("marker", &sprite("Marker", holder, {}, {6, 6, 1}));
    setGlobal("bar", &SceneObject::create("Bar").add<UIDotScrollBar>());
    lua("told = 0 bar.background, bar.foreground, bar.onChange = dot, marker, function(b) told = told + "
        "b.scrollValue end");
  }
  /// Returns the places of the visible sprites, the marker first.
  std::string seen() const {
    // Hidden sprites are left out, so the text also shows how many dots there are. The cast cuts
    // off fractions and doesn't round: a dot left at 7.5 would read as 7.
    std::string all;
    for (auto* child : holder->children())
      if (const Vector3 at = child->get_transform()->get_localPosition(); child->get_activeSelf())
        all += std::to_string(int(at.x)) + "," + std::to_string(int(at.y)) + " ";
    return all;
  }
  SceneObject* holder;
};

TEST_F(PageDots, StandInARowWithTheMarkerOnOne) {
  lua("bar.barSize = 5 bar.scrollValue = 7");
  frame();
  // The value 7 is held to the last of five dots, at 20. The marker began at height 0 and takes
  // the dots' 20.
  EXPECT_EQ(seen(), "20,20 -20,20 -10,20 0,20 10,20 20,20 ");
  // `told` adds up the values reported. It stays at 7, so setting the 4 that already held called
  // nobody; otherwise it would be 11.
  EXPECT_EQ(lua("bar.scrollValue = 4 return bar.scrollValue, told"), "4 7") << "it was there already";
  lua("bar.barSize, bar.dotPadding, bar.scrollValue = 4, 15, 1");
  frame();
  frame();
  // Four dots 15 apart begin at -22.5. Halves go to the even number, so -22.5 and -7.5 become -22
  // and -8, and the marker takes the same place as dot 1.
  EXPECT_EQ(seen(), "-8,20 -22,20 -8,20 8,20 22,20 ") << "on whole pixels";
  lua("bar.direction = Host.UIDotScrollBar.Direction.Vertical bar.barSize = 2 bar.dotPadding = 10");
  frame();
  frame();
  EXPECT_EQ(seen(), "0,5 0,-5 0,5 ");
  lua("bar.alpha = 0");
  // No frame runs before this look: alpha hides and shows the signs at once.
  EXPECT_EQ(seen(), "");
  lua("bar.alpha = 1");
  EXPECT_EQ(seen(), "0,5 0,-5 0,5 ");
  // The odd values pile up on one bar, so each later one meets what the earlier ones have left.
  for (const char* odd :
       {"bar.barSize = 0", "bar.barSize = -3", "bar.scrollValue = nil", "bar.alpha = 0.5"}) {
    EXPECT_EQ(lua(odd), "");
    frame();
    EXPECT_EQ(seen(), "") << odd;
  }
  EXPECT_EQ(lua("bar.barSize = 1 bar.foreground = nil return bar.alpha"), "1.0");
  frame();
  lua("bar.background = nil return bar.alpha");
  frame();
  // Both sprites are gone by now, and the bar must still take a page from the message.
  SceneObject::find("Bar")->send("OnScrollEnd", 3);
  EXPECT_EQ(lua("return bar.scrollValue, bar.alpha"), "3 0.0");
}

}  // namespace
}  // namespace dance
