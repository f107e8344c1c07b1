/*
 * Drives draggable lists, scroll bars, sideways sliders and small controls with simulated fingers
 * and a wheel, and checks where things come to rest and what their listeners hear. The fixture
 * builds a list from a clipped window, a panel that moves with its rows, and a collider to touch.
 * Most touches go through a helper that passes on one input event and then runs a frame, so the
 * engine has dealt with it before a place is read. Another helper runs frames until gliding and
 * springing are over. Lua listeners gather what they hear in globals, which the checks read
 * afterwards.
 */
#include "script.h"
#include "touched_screen.h"
#include "ui/lists/panel/m_slider_open.h"
#include "ui/lists/panel/ui_draggable_panel.h"
#include "widgets/controls/button_sound.h"
#include "widgets/controls/check_box.h"
#include "widgets/controls/value_slider.h"
#include "widgets/sprites/sprite.h"

namespace dance {
namespace {

/// Keeps the values that controls send.
class TestControlEar : public Component {
  PLAIN_CLASS(TestControlEar, Component)
 public:
  // The controls send values from 0 to 1, so -1 means that nothing has arrived yet.
  float value = -1;
  bool on = false;
  void OnSliderChange(float to) { value = to; }
  void OnActivate(bool to) { on = to; }
};
// The controls below are given only the object that listens, not a function, so both methods have
// to be listed here to be found by name.
MEMBERS(TestControlEar) { return {METHOD(OnSliderChange), METHOD(OnActivate)}; }

class Scrolling : public TouchedScreen {
 protected:
  // The size is set as the scale of the object. A collider of size 1 on the same object therefore
  // covers just the sprite.
  static Sprite& sprite(const char* name, SceneObject* parent, Vector3 place, Vector3 size) {
    auto& object = SceneObject::create(name, parent);
    object.get_transform()->set_localPosition(place);
    object.get_transform()->set_localScale(size);
    return object.add<Sprite>();
  }
  /// Makes a list with rows of this height from y = 50 down, in a window from 50 to -50.
  UIDraggablePanel& list(float height) {
    auto& object = SceneObject::create("List");
    auto& window = object.add<Panel>();
    window.clipping = PanelClipping::HardClip;
    // The middle comes first and then the size, so a height of 100 around 0 reaches from 50 to
    // -50.
    window.clipRange = {0, 0, 100, 100};
    auto& panel = object.add<UIDraggablePanel>();
    panel.scale = {0, 1, 0};
    // The middle of the rows lies half their height below 50, which puts their top edge at the top
    // of the window. Rows of 300 reach down to -250, so the list can move up by 300 - 100 = 200
    // before its end is seen.
    auto& rows = sprite("Rows", &object, {0, 50 - height / 2, 0}, {100, height, 1}).owner();
    rows.add<BoxCollider>().size = {1, 1, 0};
    rows.add<DragContents>();
    setGlobal("panel", &panel);
    return panel;
  }
  // The object of the panel itself moves, and the rows go with it. Upward is positive: 0 is the
  // beginning of the list.
  static float place(const UIDraggablePanel& panel) { return panel.get_transform()->get_localPosition().y; }
  static void frame() { Engine::runFrame(0.016); }
  // Two frames run in any case, since a motion may not be reported before the first of them. The
  // limit of 300 ends a test whose list doesn't come to rest, and the last frame lets the final
  // place take effect.
  static void rest(UIDraggablePanel& panel) {
    for (int i = 0; i < 300 && (i < 2 || panel.IsMoving() || panel.isSpring()); ++i) frame();
    frame();
  }
  // A finger keeps its number from press to release. Tests with two fingers pass 2 for the second
  // one.
  static void finger(void (Input::*does)(std::int64_t, Vector2), float x, float y, int which = 1) {
    at(does, which, x, y);
    frame();
  }
};

TEST_F(Scrolling, FromTheFingerToRest) {
  auto& panel = list(300);
  // A word is added only if it isn't the last one already, so a run of drag events leaves one
  // "drag" and the order stays readable.
  lua(R"(heard = ""
    for name, word in pairs{onPanelPress = "press", onMoveReset = "reset", onDragBegin = "begin", onDragging = "drag",
        onDragFinished = "end", onHitBorder = "border", onSpringFinished = "rest"} do
      panel[name] = function(value)
        if not heard:find(word .. " $") then heard = heard .. word .. " " end  -- once for many
      end
    end)");
  // Reading also empties the text, so each check sees just what happened since the one before.
  const auto heard = [] { return lua("local all = heard heard = '' return all"); };
  frame();
  finger(&Input::press, 0, 0);
  // Three units are too few to begin a drag, so neither "begin" nor "drag" is heard yet.
  finger(&Input::move, 0, 3);
  EXPECT_EQ(heard(), "press reset ") << "it only trembles";
  // The way counts from the press, including the first 3 units that didn't start a drag: the list
  // ends at 30, not at 27. The 20 to the side are dropped by the scale of the panel.
  for (const float y : {10.f, 20.f, 30.f}) finger(&Input::move, 20, y);
  EXPECT_NEAR(place(panel), 30, 1e-3) << "upright only, and just as far as the finger";
  finger(&Input::release, 20, 30);
  // The second "press" comes from letting go, as the listener is called for both.
  EXPECT_EQ(heard(), "begin drag press end ");
  // This is the press minus the release: (0, 0) - (20, 30).
  EXPECT_EQ(panel.OffsetMousePos, Vector3(-20, -30));
  rest(panel);
  EXPECT_GT(place(panel), 40) << "it glides on";
  EXPECT_LT(place(panel), 200);
  EXPECT_EQ(panel.get_panel()->clipRange.y, -place(panel)) << "the window stays where it was";
  EXPECT_EQ(heard(), "rest ");

  // From 45 to -85 the finger pulls the list 130 down, which takes it past its top. After the
  // release it springs back to 0, and "border" is heard on the way.
  finger(&Input::press, 0, 45);
  for (const float y : {0.f, -45.f, -85.f}) finger(&Input::move, 0, y);
  EXPECT_LT(place(panel), 0) << "beyond its top";
  finger(&Input::release, 0, -85);
  rest(panel);
  EXPECT_NEAR(place(panel), 0, 1e-3) << "and back";
  EXPECT_EQ(heard(), "press reset begin drag press end border rest ");

  finger(&Input::press, 0, 0);
  // The second finger moves 10 down while the first moves 20 up. Only the first counts, so the
  // list stands at 20.
  finger(&Input::press, 0, 40, 2);
  finger(&Input::move, 0, 20);
  finger(&Input::move, 0, 30, 2);
  EXPECT_NEAR(place(panel), 20, 1e-3) << "two fingers do not tear it to and fro";
}

TEST_F(Scrolling, OnlyTheFingerThatHoldsItLetsGo) {
  auto& panel = list(300);
  frame();
  finger(&Input::press, 0, 0);
  // The second finger touches at -20 and ends at 20. Those 40 units are the whole move, as the
  // first finger lifts without having moved.
  finger(&Input::press, 0, -20, 2);
  finger(&Input::release, 0, 0);
  for (const float y : {0.f, 10.f, 20.f}) finger(&Input::move, 0, y, 2);
  EXPECT_NEAR(place(panel), 40, 1e-3) << "just as far as the finger that is left";
  for (const float y : {0.f, -40.f, -70.f}) finger(&Input::move, 0, y, 2);
  EXPECT_LT(place(panel), -40);
  // The rows no longer pass on the release that follows. The panel has to notice by itself that no
  // finger holds it, or it would stay below its top.
  panel.owner().child("Rows")->component<DragContents>()->set_enabled(false);
  finger(&Input::release, 0, -70, 2);
  rest(panel);
  EXPECT_NEAR(place(panel), 0, 1e-3) << "what the finger held is gone, and the list springs back all the same";
}

TEST_F(Scrolling, FollowsTheWheel) {
  auto& panel = list(900);
  panel.scrollWheelFactor = 50;
  // The wheel turns what lies under the pointer, so the pointer is put over the list first.
  at(&Input::move, -1, 0, 0);
  frame();
  const auto turn = [](float by) { input.wheel = by, frame(); };
  turn(-1);
  rest(panel);
  const float notch = place(panel);
  EXPECT_GT(notch, 20);
  EXPECT_LT(notch, 100);
  // The three notches come in frames directly after each other, without a rest between them. They
  // must add up and not replace each other.
  for (int i = 0; i < 3; ++i) turn(-1);
  rest(panel);
  const float lower = place(panel);
  EXPECT_GT(lower, 3 * notch) << "each notch counts";
  // Down and up follow in two frames. If the second only cancelled what was left of the first, the
  // list would end near where it was. It has to be at least half a notch higher.
  turn(-1), turn(1);
  rest(panel);
  EXPECT_LT(place(panel), lower - notch / 2) << "turned back, it doesn't have to make up for the notch before";
}

TEST_F(Scrolling, GoesAllTheWayOfAQuickFinger) {
  auto& panel = list(300);
  frame();
  // No frame runs after this press, so the press and the first move arrive together. The first 20
  // units must not be lost: 35 is the full way.
  at(&Input::press, 1, 0, 0);
  finger(&Input::move, 0, 20);
  finger(&Input::move, 0, 35);
  EXPECT_NEAR(place(panel), 35, 1e-3);
}

TEST_F(Scrolling, IsHeldAgainOnceItIsShownUnderTheFinger) {
  auto& panel = list(300);
  frame();
  finger(&Input::press, 0, 0);
  finger(&Input::move, 0, 20);
  // No frame runs between hiding and showing, and the finger stays down. The move to 40 then goes
  // on from 20 without a jump.
  for (const bool shown : {false, true}) panel.owner().SetActive(shown);
  finger(&Input::move, 0, 40);
  EXPECT_NEAR(place(panel), 40, 1e-3);
  EXPECT_TRUE(panel.get_IsPressed()) << "or it would glide under the finger, and rest between two pages";
}

// The same steps run for a list that moves up and a slider that moves right. While the first
// finger drags, the second presses and lifts on the same thing, which must neither end the drag
// nor shift its start.
TEST_F(Scrolling, FollowsTheFirstFingerAfterAnotherHasTapped) {
  auto& panel = list(300);
  auto& cover = SceneObject::create("Cover");
  cover.get_transform()->set_localPosition({100, 0, 0});
  cover.add<BoxCollider>().size = {60, 60, 0};
  auto& slider = cover.add<MSliderOpen>();
  setGlobal("slider", &slider);
  lua("told = '' slider.callback = function(pressed) told = told .. (pressed and 'P' or 'R') end");
  frame();
  const struct {
    SceneObject& moved;
    float x, right, up;  // where the finger touches, and which way it moves
  } cases[] = {{panel.owner(), 0, 0, 1}, {cover, 100, 1, 0}};
  for (auto& [moved, x, right, up] : cases) {
    // Only the part along the direction of movement is measured, so one check serves both.
    const auto place = [&] { const Vector3 at = moved.get_transform()->get_localPosition(); return right * at.x + up * at.y; };
    finger(&Input::press, x, 0);
    finger(&Input::move, x + right * 10, up * 10);
    // Measured after the first 10 units. The finger goes on to 25, so 15 more are due.
    const float before = place();
    finger(&Input::press, x, 5, 2);
    finger(&Input::release, x, 5, 2);
    finger(&Input::move, x + right * 25, up * 25);
    EXPECT_NEAR(place() - before, 15, 1e-3) << moved.get_name();
    finger(&Input::release, x + right * 25, up * 25);
  }
  // The slider reports one press and one release. The tap of the second finger adds nothing.
  EXPECT_EQ(lua("local all = told told = nil return all"), "PR");
}

TEST_F(Scrolling, GoesOnWhateverItsListenersDo) {
  // Each listener once raises an error and once returns true, which is no offset where one could
  // be returned. The drag has to reach 20 all the same.
  for (const char* broken :
       {"onPanelPress", "onMoveReset", "onDragBeginLimit", "onDragBegin", "onDragging", "onPanelMove"})
    for (const char* does : {"error('x')", "return true"}) {
      auto& panel = list(300);
      lua(std::string("panel.") + broken + " = function() " + does + " end");
      frame();
      finger(&Input::press, 0, 0);
      for (const float y : {10.f, 20.f}) finger(&Input::move, 0, y);
      EXPECT_NEAR(place(panel), 20, 1e-3) << broken << ": " << does;
      finger(&Input::release, 0, 20);
      // The next list is built in the same place, so this one must be gone before the finger
      // touches there again.
      SceneObject::destroyAtOnce(&panel.owner());
    }
}

TEST_F(Scrolling, ThereAndBackIsNoTap) {
  auto& box = list(300).owner().child("Rows")->add<CheckBox>();
  frame();
  // The first round stays in place and counts as a tap, which ticks the box. The second goes 30
  // away and comes back. If that were a tap too, the box would be cleared again.
  for (const float way : {0.f, 30.f}) {
    finger(&Input::press, 0, 0);
    for (const float y : {way, 0.f}) finger(&Input::move, 0, y);
    finger(&Input::release, 0, 0);
    EXPECT_TRUE(box.get_isChecked()) << way;
  }
}

TEST_F(Scrolling, ContentIsBroughtBackInside) {
  using Effect = UIDraggablePanel::DragEffect;
  // The expected answer is 0 when nothing is to be done, 1 when the list springs and 2 when it
  // jumps. Rows of 300 may stand from 0 to 200, so 250 goes back to 200. Rows of 40 at -80 reach
  // from -30 to -70: 20 up would bring them into the window, which is the direction given, but
  // short content goes on to the top, at 0.
  struct {
    const char* what;
    float height, from;
    Effect effect;
    bool instant;
    int answer;
    float dir, to;
  } const cases[] = {
      {"inside", 300, 50, Effect::MomentumAndSpring, false, 0, 0, 50},
      {"a short way is jumped", 300, -3, Effect::MomentumAndSpring, false, 2, 0, 0},
      {"a longer one springs", 300, -5, Effect::MomentumAndSpring, false, 1, 5, 0},
      {"at once when told", 300, -50, Effect::MomentumAndSpring, true, 2, 0, 0},
      {"without springs", 300, 250, Effect::Momentum, false, 2, 0, 200},
      {"less than a window goes to its top", 40, -80, Effect::MomentumAndSpring, false, 1, 20, 0},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    auto& panel = list(c.height);
    frame();
    panel.MoveRelative({0, c.from, 0});
    panel.dragEffect = c.effect;
    // The direction is compared inside the script, since to_string would write 5 as 5.000000 and
    // the texts would differ.
    EXPECT_EQ(lua(std::string("local result, dir = panel:RestrictWithinBounds(") +
                  (c.instant ? "true" : "false") + ") return result, dir.y == " + std::to_string(c.dir)),
              std::to_string(c.answer) + " true");
    rest(panel);
    EXPECT_NEAR(place(panel), c.to, 1e-3);
    SceneObject::destroyAtOnce(&panel.owner());
  }
}

TEST_F(Scrolling, GoesBackToItsBeginningAlsoWhileItIsHidden) {
  auto& panel = list(300);
  frame();
  panel.MoveRelative({0, 100, 0});
  panel.owner().SetActive(false);
  // No frame follows, so the reset has to set the place itself instead of leaving it to a spring.
  panel.ResetPosition();
  EXPECT_NEAR(place(panel), 0, 1e-3);
}

TEST_F(Scrolling, ListenersChangeMovesAndRefuseThem) {
  auto& panel = list(300);
  frame();
  // The listener halves the way: 40 up becomes 20, and 60 down becomes 30, which leads to -10.
  // From there the list is out of bounds, and the next 10 count in full.
  lua("panel.onPanelMove = function(offset, flag) seen = flag return {x = 0, y = offset.y / 2, z = 0} end");
  panel.MoveRelative({0, 40, 0});
  EXPECT_EQ(place(panel), 20);
  panel.MoveRelative({0, -60, 0});
  EXPECT_EQ(place(panel), -10);
  panel.MoveRelative({0, -10, 0});
  EXPECT_EQ(place(panel), -20) << "outside nobody is asked";
  EXPECT_EQ(lua("return seen"), "0");
  lua("panel.onPanelMove = function() end");
  // This starts at -20, outside, and the listener isn't asked. The next move starts at 10, inside,
  // where it is asked and returns nothing.
  panel.MoveRelative({0, 30, 0});
  panel.MoveRelative({0, 10, 0});
  EXPECT_EQ(place(panel), 20) << "no answer is no change";

  // Refusing the beginning keeps the list at 20 and onDragBegin silent, but the finger still
  // counts as pressing.
  lua("panel.onDragBeginLimit = function() return false end panel.onDragBegin = function() began = true end");
  finger(&Input::press, 0, 0);
  finger(&Input::move, 0, 30);
  EXPECT_EQ(place(panel), 20);
  EXPECT_EQ(lua("return began, panel.IsPressed"), "nil true");
  // The finger lifts while the panel is disabled. Enabling must clear the press, or the list would
  // wait for a release that has already happened.
  panel.set_enabled(false);
  finger(&Input::release, 0, 30);
  panel.set_enabled(true);
  EXPECT_FALSE(panel.get_IsPressed()) << "it did not hear the finger go";
}

TEST_F(Scrolling, BarsShowThePlaceAndLeadThere) {
  auto& panel = list(400);
  auto& back = sprite("Bar", nullptr, {100, 0, 0}, {10, 100, 1});
  auto& knob = sprite("Knob", nullptr, {}, {1, 1, 1});
  back.owner().add<BoxCollider>().size = {1, 1, 0};
  auto& bar = back.owner().add<ScrollBar>();
  bar.background = &back, bar.foreground = &knob, bar.direction = TrackDirection::Vertical;
  panel.verticalScrollBar = &bar;
  frame();
  // The window shows 100 of 400, so the knob takes a quarter of the 100 high bar, 25. At the
  // beginning its middle is half of that below the top: 50 - 12.5 = 37.5.
  EXPECT_EQ(knob.get_transform()->get_localScale(), Vector3(10, 25, 1)) << "a quarter is seen";
  EXPECT_EQ(knob.get_transform()->get_localPosition(), Vector3(100, 37.5f, 0));
  // The list can move 400 - 100 = 300, and 150 is half of it.
  panel.MoveRelative({0, 150, 0});
  EXPECT_FLOAT_EQ(bar.get_value(), 0.5f);
  EXPECT_NEAR(knob.get_transform()->get_localPosition().y, 0, 1e-3);
  // As a plain share of the bar this point would be 0.99, and the list would stop at 297. So near
  // the end it has to go all the way to 300.
  finger(&Input::press, 100, -49);
  EXPECT_NEAR(place(panel), 300, 1e-3) << "down to its end";
  panel.relativePositionOnReset = {0, 0};
  // Momentum left from before would carry the list away again after the reset, so resetting has to
  // drop it.
  panel.set_currentMomentum({0, 9, 0});
  panel.ResetPosition();
  rest(panel);
  EXPECT_NEAR(place(panel), 0, 1e-3);
  EXPECT_EQ(bar.get_value(), 0);
  panel.MoveRelative({0, 150, 0});
  panel.ResetPositionToInit();
  EXPECT_EQ(bar.get_value(), 0);
}

TEST_F(Scrolling, SlidersOpenToTheRight) {
  auto& cover = sprite("Cover", nullptr, {}, {40, 40, 1});
  cover.owner().add<BoxCollider>().size = {1, 1, 0};
  auto& slider = cover.owner().add<MSliderOpen>();
  setGlobal("slider", &slider);
  lua("slider.callback = function(pressed) told = (told or '') .. tostring(pressed) .. ' ' end");
  // The slider moves only sideways, so the 20 units upward that the finger makes are ignored.
  slider.scale = {1, 0, 0};
  finger(&Input::press, 0, 0);
  for (const float x : {10.f, 30.f, 50.f}) finger(&Input::move, x, 20);
  const auto x = [&] { return cover.get_transform()->get_localPosition().x; };
  EXPECT_EQ(cover.get_transform()->get_localPosition(), Vector3(50, 0, 0));
  finger(&Input::release, 50, 20);
  for (int i = 0; i < 100; ++i) frame();
  EXPECT_GT(x(), 60) << "it glides on";
  // The slider has glided on, so the finger has to touch where it is now. It is then pulled far to
  // the left of its start, and must come back to exactly that place.
  finger(&Input::press, x(), 0);
  for (const float way : {-20.f, -40.f, -200.f}) finger(&Input::move, 60 + way, 0);
  finger(&Input::release, -140, 0);
  for (int i = 0; i < 100; ++i) frame();
  EXPECT_EQ(cover.get_transform()->get_localPosition(), Vector3());
  // Each of the two touches reports its press and its release once, however often the finger moves
  // between them.
  EXPECT_EQ(lua("return told"), "true false true false ");
}

TEST_F(Scrolling, SlidersThatAreHiddenOutsideTheirPanelReturn) {
  auto& window = SceneObject::create("Window").add<Panel>();
  window.clipping = PanelClipping::HardClip;
  window.clipRange = {0, 0, 200, 100};
  auto& cover = sprite("Cover", &window.owner(), {}, {40, 40, 1}).owner();
  cover.add<BoxCollider>().size = {1, 1, 0};
  cover.add<MSliderOpen>().restrictWithinPanel = true;
  finger(&Input::press, 0, 0);
  // The window ends at 100, and the cover is 40 wide. At 120 its left edge is just at the border,
  // so nothing of it is seen.
  for (const float x : {50.f, 120.f}) finger(&Input::move, x, 0);
  EXPECT_NEAR(cover.get_transform()->get_localPosition().x, 120, 1e-3);
  // The finger is still down, so being shown again must not bring the slider back yet.
  for (const bool shown : {false, true}) cover.SetActive(shown), frame();
  finger(&Input::move, 130, 0);
  EXPECT_NEAR(cover.get_transform()->get_localPosition().x, 130, 1e-3) << "hidden for a moment, it still follows the finger";
  cover.SetActive(false);
  finger(&Input::release, 130, 0);
  cover.SetActive(true);
  for (int i = 0; i < 50; ++i) frame();
  // The right edge is brought to the border of the window: 100 - 20 = 80.
  EXPECT_NEAR(cover.get_transform()->get_localPosition().x, 80, 1e-3) << "outside, no finger could reach it";
}

TEST_F(Scrolling, SmallControlsTellTheirValue) {
  auto& back = sprite("Bar", nullptr, {}, {100, 20, 1});
  auto& filled = sprite("Filled", nullptr, {}, {1, 1, 1});
  back.owner().add<BoxCollider>().size = {1, 1, 0};
  auto& slider = back.owner().add<ValueSlider>();
  slider.background = &back, slider.foreground = &filled;
  // The slider, the box and both sounds share one object, so a single touch has to reach them all.
  // The filled sprite is also the mark of the box, and its alpha tells whether the box is ticked.
  auto& box = back.owner().add<CheckBox>();
  box.mark = &filled;
  auto& ear = SceneObject::create("Ear").add<TestControlEar>();
  slider.eventReceiver = box.eventReceiver = &ear.owner();
  auto& sound = back.owner().add<ButtonSound>();
  sound.audioClip = make<AudioClip>();
  sound.trigger = ButtonSoundTrigger::OnRelease;
  auto& named = back.owner().add<ButtonSound>();
  named.audioClipPKG = "pop";
  named.trigger = ButtonSoundTrigger::OnPress;
  named.volume = 0.5f;
  lua(R"(package.preload['Lua.Loader.LuaClassMgr'] = function()
      local sounds = {PlaySound2 = function(name, volume) heard = name .. ' ' .. volume end}
      LuaClassMgr = {GetSoundTools = function() return sounds end}
    end)");
  int played = 0;
  // The player is shared by all button sounds, and this one refers to a local counter. The former
  // player is kept and put back at the end, before the counter is gone.
  const auto before = std::exchange(ButtonSound::player, [&](AudioClip*, float, float) { ++played; });
  frame();
  EXPECT_EQ(filled.get_alpha(), 0);
  // The bar reaches from -50 to 50, so -25 is a quarter of the way. The filled part gets that
  // share of the width, 25 of 100.
  finger(&Input::press, -25, 0);
  EXPECT_EQ(ear.value, 0.25f);
  EXPECT_EQ(lua("return heard"), "pop 0.5");
  EXPECT_EQ(filled.get_transform()->get_localScale(), Vector3(25, 20, 1));
  finger(&Input::move, 200, 0);
  EXPECT_EQ(ear.value, 1) << "beyond its end";
  finger(&Input::move, 0, 0);
  // Only the sound for the press has been played so far, and that went through the script. The
  // clip waits for the release.
  EXPECT_EQ(played, 0);
  finger(&Input::release, 0, 0);
  EXPECT_EQ(played, 1);
  EXPECT_TRUE(ear.on);
  EXPECT_EQ(filled.get_alpha(), 1);
  ButtonSound::player = before;
}

}  // namespace
}  // namespace dance
