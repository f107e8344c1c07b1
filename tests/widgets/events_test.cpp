/*
 * Plays touches, mouse moves and keys through whole engine frames and compares the messages that
 * objects receive, in their order. A test queues input, calls frame and gets one string of what
 * the TestEar on each box wrote down, such as a.OnPress+; reading it empties it for the next
 * frame. The last tests use the same screen for springs and for the bounds of widgets.
 */
#include "script.h"
#include "touched_screen.h"
#include "widgets/events/bounds.h"
#include "widgets/events/script_finger.h"
#include "widgets/events/springs.h"
#include "widgets/sprites/sprite.h"

namespace dance {
namespace {

std::string heard;

/// Writes down what its object is told.
class TestEar : public Component {
  PLAIN_CLASS(TestEar, Component)
 public:
  bool receive(std::string_view message, const Any& value) override {
    if (message.starts_with("OnMouse")) return true;  // those don't come from the event camera
    heard += owner().get_name() + "." + std::string(message);
    // The value is written by its type: true as + and false as -, a key as its number, an object
    // as = and its name, so a drop of b on a reads a.OnDrop=b.
    if (const auto* is = value.exactly<bool>()) heard += *is ? "+" : "-";
    if (const auto* key = value.exactly<int>()) heard += std::to_string(*key);
    if (const auto* object = value.object<SceneObject>()) heard += "=" + object->get_name();
    heard += " ";
    // This comes last because the ear goes together with its object: after it, no field may be
    // used.
    if (message == ends) SceneObject::destroyAtOnce(&owner());
    return true;
  }
  std::string ends;  // the message on which it destroys its object
};
MEMBERS(TestEar) { return {}; }

class Fingertips : public TouchedScreen {
 protected:
  void SetUp() override {
    TouchedScreen::SetUp();
    // The string outlives a test, so what the last one left in it has to go.
    heard.clear();
  }
  static SceneObject& box(const char* name, Vector3 place, Vector3 size, SceneObject* parent = nullptr) {
    auto& object = SceneObject::create(name, parent);
    object.get_transform()->set_localPosition(place);
    object.add<BoxCollider>().size = size;
    object.add<TestEar>();
    return object;
  }
  static std::string frame() {
    Engine::runFrame(0.016);
    return std::exchange(heard, "");
  }
};

TEST_F(Fingertips, MayBeAScripts) {
  box("a", {0, 0, 0}, {40, 40, 0});
  ScriptFinger::Tap({160, 90});
  EXPECT_EQ(frame(), "a.OnHover+ a.OnPress+ ");
  EXPECT_EQ(frame(), "a.OnPress- a.OnSelect+ a.OnClick a.OnHover- ");
  EXPECT_EQ(frame(), "");
}

TEST_F(Fingertips, ComeInTheirOrder) {
  box("a", {0, 0, 0}, {40, 40, 0});
  box("b", {100, 0, 0}, {40, 40, 0});
  at(&Input::press, 1, 0, 0);
  EXPECT_EQ(frame(), "a.OnHover+ a.OnPress+ ");
  at(&Input::move, 1, 3, 0);
  EXPECT_EQ(frame(), "") << "it only trembles";
  at(&Input::press, 2, 100, 0);
  EXPECT_EQ(frame(), "b.OnHover+ b.OnPress+ ") << "a second finger plays its own";
  at(&Input::release, 1, 3, 0);
  EXPECT_EQ(frame(), "a.OnPress- a.OnSelect+ a.OnClick a.OnHover- ");
  EXPECT_EQ(EventCamera::get_selectedObject()->get_name(), "a");
  // Both go to a, which has been selected since its click: the letter as OnInput, Tab as OnKey
  // with its number 9. Finger 2 still holds b, so b gets the drag though a lies below the finger.
  input.typed = "x", input.keysPressed = {'x', Input::Tab};
  at(&Input::move, 2, 0, 0);
  EXPECT_EQ(frame(), "a.OnInput a.OnKey9 b.OnHover- a.OnHover+ b.OnDrag ") << "the drag belongs to what was pressed";
  at(&Input::release, 2, 0, 0);
  EXPECT_EQ(frame(), "b.OnPress- a.OnDrop=b a.OnHover- ") << "let go elsewhere is no click";
  // Lets enough time pass that the click above doesn't pair up with the first one in the loop; the
  // two in the loop are a few short frames apart and do.
  Engine::runFrame(0.3);
  for (const char* clicks : {"a.OnClick ", "a.OnClick a.OnDoubleClick "}) {
    at(&Input::press, 3, 0, 0);
    frame();
    at(&Input::release, 3, 0, 0);
    EXPECT_EQ(frame(), "a.OnPress- " + std::string(clicks) + "a.OnHover- ");
  }
  at(&Input::press, 3, 100, 50);
  EXPECT_EQ(frame(), "a.OnSelect- ") << "a touch elsewhere ends the selection";
}

TEST_F(Fingertips, BeginWhereTheyComeDownHoweverQuickTheyAre) {
  box("a", {0, 0, 0}, {40, 40, 0});
  box("b", {100, 0, 0}, {40, 40, 0});
  for (const std::int64_t finger : {1, -1}) {
    at(&Input::press, finger, 0, 0);
    at(&Input::move, finger, 60, 0);
    at(&Input::release, finger, 100, 0);
    // One frame stops at the press, so a is touched where the finger came down; the move and the
    // release wait for the next frame.
    EXPECT_EQ(frame(), "a.OnHover+ a.OnPress+ ");
    // A finger is gone once lifted and ends its hover, while the mouse, -1, goes on resting over
    // b.
    const std::string rests = finger == -1 ? "" : "b.OnHover- ";
    EXPECT_EQ(frame(), "a.OnHover- b.OnHover+ a.OnDrag a.OnPress- b.OnDrop=a " + rests);
  }
}

TEST_F(Fingertips, LeaveTheMouseWhatComesBelowIt) {
  constexpr std::int64_t mouse = -1;
  at(&Input::move, mouse, 1, 0);
  EXPECT_EQ(frame(), "");
  box("opened", {0, 0, 0}, {40, 40, 0});
  EXPECT_EQ(frame(), "opened.OnHover+ ") << "it rests there";
  input.wheel = 1;
  EXPECT_EQ(frame(), "opened.OnScroll ");
  at(&Input::press, mouse, 1, 0);
  EXPECT_EQ(frame(), "opened.OnPress+ ") << "it is there already";
  at(&Input::release, mouse, 100, 0);
  EXPECT_EQ(frame(), "opened.OnHover- opened.OnDrag opened.OnPress- ");
  at(&Input::move, mouse, 1, 0);
  EXPECT_EQ(frame(), "opened.OnHover+ ");
  Engine::runFrame(1);
  EXPECT_EQ(frame(), "opened.OnTooltip+ ");
  at(&Input::press, 1, 100, 0);
  EXPECT_EQ(frame(), "opened.OnHover- opened.OnTooltip- ");
  // Lifting the finger doesn't bring the mouse's hover back; that takes a move of the mouse
  // itself.
  at(&Input::release, 1, 100, 0);
  EXPECT_EQ(frame(), "");
  at(&Input::move, mouse, 0, 0);
  EXPECT_EQ(frame(), "opened.OnHover+ ");
}

TEST_F(Fingertips, AreNoMouseThatRestsWhereTheyWere) {
  auto& camera = *SceneObject::find("/Camera");
  // No event camera sees this touch, and its place must not pass for a resting mouse when the
  // camera comes back over the new box.
  camera.SetActive(false);  // as on the splash screen
  at(&Input::press, 1, 0, 0);
  frame();
  at(&Input::release, 1, 0, 0);
  frame();
  box("a", {0, 0, 0}, {40, 40, 0});
  camera.SetActive(true);
  EXPECT_EQ(frame(), "");
}

TEST_F(Fingertips, ReachWhatIsSeen) {
  box("far", {0, 0, 5}, {40, 40, 0});
  auto& list = SceneObject::create("List");
  auto& panel = list.add<Panel>();
  panel.clipping = PanelClipping::HardClip;
  panel.clipRange = {0, 0, 40, 20};
  auto& row = box("row", {0, 0, 0}, {40, 40, 0}, &list);
  at(&Input::press, 1, 0, 0);
  EXPECT_EQ(frame(), "row.OnHover+ row.OnPress+ ");
  // The box of row reaches up to 20, but the clip rectangle is 20 high around 0 and ends at 10, so
  // a touch at 15 goes through to far.
  at(&Input::press, 2, 0, 15);
  EXPECT_EQ(frame(), "far.OnHover+ far.OnPress+ ") << "the row is cut off there";
  row.component<TestEar>()->ends = "OnPress";
  at(&Input::release, 1, 0, 0);
  EXPECT_EQ(frame(), "row.OnPress- ") << "it ended itself, and hears no more";
  input = {};
  // Of two equally near objects, the finger touches the one that is drawn last.
  auto& low = box("low", {0, 0, -5}, {40, 40, 0});
  auto& high = box("high", {0, 0, -5}, {40, 40, 0});
  at(&Input::press, 3, 0, 0);
  EXPECT_EQ(frame(), "high.OnHover+ high.OnPress+ ");
  input = {};
  frame();
  low.add<Sprite>().set_depth(2);
  high.add<Sprite>().set_depth(1);
  at(&Input::press, 4, 0, 0);
  EXPECT_TRUE(frame().ends_with("low.OnHover+ low.OnPress+ "));
}

TEST_F(Fingertips, FindNoGapBetweenNeighbours) {
  SceneObject::find("/Camera")->component<Camera>()->orthographicSize = 1;
  for (const float scrolled : {0.f, 9000.f}) {
    auto& screen = SceneObject::create("Screen");
    screen.get_transform()->set_localScale({1 / 90.f, 1 / 90.f, 1 / 90.f});
    auto& row = SceneObject::create("Row", &screen);
    row.get_transform()->set_localPosition({-scrolled, 0, 0});
    for (int i = 0; i < 16; ++i) box("key", {scrolled + 20 * float(i) - 150, 0, 0}, {20, 40, 0}, &row);
    for (int i = 1; i < 16; ++i) {
      // Key i spans 20 * i - 160 to 20 * i - 140, so this is its shared edge with the key before.
      // At 9000 float positions are coarser, and the touch must still hit one of the two.
      at(&Input::press, i, 20 * float(i) - 160, 0);
      EXPECT_EQ(frame(), "key.OnHover+ key.OnPress+ ") << "at the edge of key " << i << " of a row at " << scrolled;
    }
    input = {};
    SceneObject::destroyAtOnce(&screen);
  }
}

TEST_F(Fingertips, SpringsComeToRestHoweverLongTheFrames) {
  // The closed form has to give at once what single steps add up to.
  glm::vec3 stepped(100, 0, 0), momentum(10, 0, 0), way(0);
  // Fifty steps of a millisecond at strength 13 make the 0.05 seconds asked for below. Each takes
  // 1.3 percent off, and 0.987 to the power of 50 is about 0.52, so 100 ends near 52 and the
  // momentum 10 near 5.2.
  for (int i = 0; i < 50; ++i)
    stepped += (glm::vec3(0) - stepped) * 0.013f, way += momentum * 0.06f, momentum *= 1 - 0.013f;
  Vector3 speed{10, 0, 0};
  EXPECT_NEAR(spring::lerp({100, 0, 0}, {0, 0, 0}, 13, 0.05f).x, stepped.x, 1e-3);
  // The call returns the way covered and also slows speed in place, which the next line reads.
  EXPECT_NEAR(spring::dampen(speed, 13, 0.05f).x, way.x, 1e-3);
  EXPECT_NEAR(speed.x, momentum.x, 1e-3);

  auto& list = SceneObject::create("List");
  auto& panel = list.add<Panel>();
  int ends = 0;
  PanelSpring::Begin(&list, {0, 100, 0}, 13)->finished.add([&] { ++ends; });
  for (int i = 0; i < 60; ++i) frame();
  // After 60 frames, 0.96 seconds, the place has to be exactly the target, not just near it.
  EXPECT_EQ(list.get_transform()->get_localPosition(), Vector3(0, 100, 0));
  EXPECT_EQ(panel.clipRange.y, -100) << "the window stays where it was";
  EXPECT_EQ(ends, 1);
}

TEST_F(Fingertips, BoundsGoAroundWidgets) {
  auto& root = SceneObject::create("Root");
  for (const float x : {0.f, 100.f}) {
    auto& object = SceneObject::create("Widget", &root);
    object.get_transform()->set_localPosition({x, 0, 0});
    object.get_transform()->set_localScale({20, 10, 1});
    object.add<Sprite>().set_pivot(WidgetPivot::TopLeft);
  }
  // No frame runs between this request and the measurement, and the bounds must already leave the
  // sprite out.
  SceneObject::destroy(&SceneObject::create("Gone", &root).add<Sprite>().owner());
  Bounds box = widgetBounds(root);
  // From their upper left corners the widgets span 0 to 20 and 100 to 120, and 0 down to -10:
  // middle 60,-5, size 120 by 10.
  EXPECT_EQ(box, Bounds(Vector3(60, -5, 0), Vector3(120, 10, 0)));
  auto& panel = root.add<Panel>();
  panel.clipping = PanelClipping::HardClip;
  panel.clipRange = {0, 0, 200, 100};
  // The window spans -100 to 100 and the box ends at 120, so the content moves 20 to the left,
  // with no frame needed.
  EXPECT_TRUE(constrainToPanel(panel, *root.get_transform(), box, true));
  EXPECT_EQ(root.get_transform()->get_localPosition(), Vector3(-20, 0, 0));
}

}  // namespace
}  // namespace dance
