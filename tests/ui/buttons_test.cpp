// Buttons and looks as scripts set them up. In a sequence P, R, C and D are a finger that presses, releases, clicks and drags,
// "." is an eighth of a second, and "e" switches the button off or on.
#include "script_side.h"
#include "ui/buttons/ui_button_message.h"
#include "ui/buttons/ui_state_contents.h"

namespace dance {
namespace {

// Drives buttons through messages and compares what their listeners heard or how the buttons look
// afterwards. `play` builds a small scene, sets the button up from Lua, walks through a sequence
// of steps and returns the words that were heard. The later tests build their objects by hand and
// go through disabled, selected and normal looks, also for objects that have not woken yet and for
// their copies.
struct Buttons : ScriptSide {
  // The button's class is a parameter, so both editions can go through the same steps. If the
  // setting fails, the script's error is returned in place of what was heard, and the comparison
  // shows it.
  template <class Button>
  static std::string play(const std::string& setting, std::string_view steps) {
    // The hearers' names come before what they hear. The target has none, so its "Tap" stands
    // bare, while the child's is "kid.Tap".
    auto& target = SceneObject::create("");
    target.add<TestHearer>();
    SceneObject::create("kid.", &target).add<TestHearer>();
    auto& asleep = SceneObject::create("asleep.", &target);
    // This child is switched off, so "asleep.Tap" must not turn up even when the children are
    // included.
    asleep.SetActive(false);
    asleep.add<TestHearer>();
    auto& object = SceneObject::create("Button", &target);
    auto& button = object.add<Button>();
    setGlobal("b", &button);
    setGlobal("there", &target);
    // The setting comes last and can thus override any of the defaults, as the cases with another
    // `functionName` or `HoldFailFunction` do.
    const std::string failure =
        lua("guided = false b.target, b.functionName = there, 'Tap' "
            "b.HoldingFunction, b.HoldReleaseFunction, b.HoldFailFunction = 'Hold', 'Free', 'Short' " +
            setting);
    if (!failure.empty()) return failure;
    // The button gets a frame to start in before the first step.
    Engine::runFrame(0.125);
    // A handle notices when the object is gone, which a reference would not. The remaining steps
    // are then skipped, but time still passes.
    const Handle<SceneObject> standing = &object;
    for (const char step : steps) {
      // Five dots make 0.625 seconds, which is beyond a HoldTime of 0.5; one dot makes 0.125 and
      // counts as a short press.
      if (step == '.') Engine::runFrame(0.125);
      if (!standing) continue;
      if (step == 'e') button.set_enabled(!button.get_enabled());
      if (step == 'P' || step == 'R') object.send("OnPress", step == 'P');
      if (step == 'D') object.send("OnDrag", Vector2{20, 0});
      if (step == 'C') object.send("OnClick");
    }
    SceneObject::destroyAtOnce(&target);
    return take();
  }
};

// In "C..C...C" the clicks come at 0, 0.25 and 0.625 seconds. The second is too early. The third
// counts, although it is only 0.375 after the second, so a refused click does not start the wait
// again. The hold cases also show that a click after a completed hold is not sent, while one after
// a short press is.
TEST_F(Buttons, SendWhatTheFingerMeans) {
  const struct {
    const char *setting, *steps, *heard;
  } cases[] = {
      {"", "C..C...C", "Tap Tap"},  // clicks count when they are half a second apart
      {"b.ClickLimitTime = 0", "CC", "Tap Tap"},
      {"", "eCeC.....C", "Tap"},  // a click on the disabled button starts that time as well
      {"b.HoldTime = 0.5", "P.RC", "Short- Tap"},
      {"b.HoldTime = 0.5", "P.....RC", "Hold Free-"},
      {"b.HoldTime, b.ClickLimitTime = 0.5, 0", "P.....RCP.RC", "Hold Free- Short- Tap"},
      {"b.HoldTime = 0.5 b:ClearHoldEvent()", "P.....RC", "Tap"},
      {"b.HoldTime, b.trigger = 0.5, 'OnPress'", "P.R", "Short-"},
      {"b.HoldTime = 0.5", "P.e.R....e..", ""},  // when it is enabled again, nobody holds it any more
      {"b.HoldTime, b.trigger, b.HoldFailFunction = 0.5, 'OnRelease', 'End'", "P.RC", "End-"},
      {"b.trigger = Host.UIButtonMessage.Trigger.OnPress", "PRC", "Tap+"},
      {"b.includeChildren = true", "C", "Tap kid.Tap"},
      {"b.functionName = 'OnClick'", "C", ""},
      {"b.ClickCheckFunction = function() return false end", "C", ""},
      {"b.ClickCheckFunction = function() error('broken') end", "C", ""},
      {"b.NoSendClickAfterDrag = true", "PDRC", ""},
      {"b.NoSendClickAfterDrag = true", "PDRPRC", "Tap"},
      {"b.NoSendClickAfterDrag, guided = true, true", "PDRC", "Tap"},
      {"b.notOpen, b.HoldTime = true, 0.5", "P.....RP.RC", "box149"},
  };
  for (auto& each : cases)
    EXPECT_EQ(play<UIButtonMessage>(each.setting, each.steps), each.heard)
        << each.setting << " " << each.steps;
}

TEST_F(Buttons, OfTheHeadsetEditionAskTheMessageBox) {
  // The replacement says "own" and the number, so "own149" proves that this button went through
  // the message box, where the plain one gave "box149".
  lua("Host.replace(Host.MessageBox, 'CreateMessageIdBoxOnlyOk', function(_, id) say('own' .. id) return 1 "
      "end)");
  EXPECT_EQ(play<UIButtonMessageVR>("b.notOpen = true", "C"), "own149");
  // The plain button sends nothing for the same drag and click; this edition sends the tap in
  // spite of `NoSendClickAfterDrag`.
  EXPECT_EQ(play<UIButtonMessageVR>(
                "b.trigger = Host.UIButtonMessageVR.Trigger.OnClick b.NoSendClickAfterDrag = true", "PDRC"),
            "Tap");
}

TEST_F(Buttons, LookDisabled) {
  auto& object = SceneObject::create("Button");
  auto& sprite = object.add<Sprite>();
  sprite.set_spriteName("blue");
  auto& box = object.add<BoxCollider>();
  object.add<UIButtonMessage>().Sprite = &sprite;
  // The button starts in this frame while it is blue. The next test covers the other order.
  Engine::runFrame(0.1);
  object.send("DisableButton");
  EXPECT_EQ(sprite.get_spriteName(), "Common-BigBtnGray");
  EXPECT_FALSE(box.get_enabled());
  object.send("EnableButton");
  EXPECT_EQ(sprite.get_spriteName(), "blue");
  EXPECT_TRUE(box.get_enabled());
}

TEST_F(Buttons, MayBeDisabledBeforeTheyStart) {
  auto& row = SceneObject::create("Row");
  row.add<Sprite>().set_spriteName("on");
  row.add<BoxCollider>();
  row.add<UIButtonMessage>().Sprite = row.component<Sprite>();
  // The message comes before the first frame. The start that follows must not take the gray sprite
  // for the normal one, or "on" would be lost.
  row.send("DisableButton");
  Engine::runFrame(0.1);
  // The copy is made while the original is gray, and it must still know the way back to "on".
  SceneObject& copy = row.clone(nullptr);
  Engine::runFrame(0.1);
  for (auto* each : {&row, &copy}) {
    const auto look = [&] { return each->component<Sprite>()->get_spriteName(); };
    // The original is enabled first, so for the copy this also shows that it controls its own
    // sprite and box and not those of the original.
    EXPECT_EQ(look(), "Common-BigBtnGray");
    EXPECT_FALSE(each->component<BoxCollider>()->get_enabled());
    each->send("EnableButton");
    EXPECT_EQ(look(), "on");
    EXPECT_TRUE(each->component<BoxCollider>()->get_enabled());
  }
}

TEST_F(Buttons, HaveLooksThatReturn) {
  auto& object = SceneObject::create("Tab");
  object.SetActive(false);
  object.get_transform()->set_localPosition({5, 0, 0});
  object.get_transform()->set_localScale({3, 3, 1});
  setGlobal("s", &object.add<UIStateContents>());
  auto& sprite = object.add<Sprite>();
  sprite.set_spriteName("off");
  sprite.set_depth(5);
  setGlobal("sprite", &sprite);
  // `look` puts the state, sprite, depth, height and width into one line. The selected position is
  // added to that of the object and the scale is multiplied: 0 + 10 = 10 and 3 * 2 = 6.
  lua(R"(s.selectedSprite, s.selectedPosition, s.selectedScale = 'on', {0, 10, 0}, {2, 2, 2.7}
    function look()
      local t = sprite.transform
      return table.concat({tostring(s.NowState), sprite.spriteName, sprite.depth, t.localPosition.y, t.localScale.x}, ' ')
    end)");
  EXPECT_EQ(lua("s:OnSelectedState() return look()"), "Selected on 7 10.0 6.0") << "before it ever woke";
  object.SetActive(true);
  // Selecting again must not add the offset once more, which would give 20 and 12.
  EXPECT_EQ(lua("s:OnSelectedState() return look()"), "Selected on 7 10.0 6.0");
  setGlobal("copied", &object.clone());
  EXPECT_EQ(lua("local t = copied.transform return t.localPosition.y, t.localScale.x, copied:GetComponent(Host.Sprite).depth"),
            "0.0 3.0 5") << "a copy is not selected";
  EXPECT_EQ(lua("s:OnNormalState() return look()"), "Normal off 5 0.0 3.0");
  // A disabled tab ignores the selection until it is enabled again.
  EXPECT_EQ(lua("s:OnDisableState(true) s:OnSelectedState() return look()"), "Disable off 5 0.0 3.0");
  // With `setData` off the sprite keeps its name, but depth, position and scale still follow the
  // state.
  EXPECT_EQ(lua("s.setData = false s:OnDisableState(false) s:OnSelectedState() return look()"),
            "Selected off 7 10.0 6.0");
  // The normal look may have an offset as well: 0 - 5 = -5 and 3 * 0.5 = 1.5.
  EXPECT_EQ(lua("s.normalPosition, s.normalScale = {0, -5, 0}, {0.5, 0.5, 1} s:OnNormalState() return look()"),
            "Normal off 5 -5.0 1.5");
  // The copy must not apply the normal look on top of itself, which would give -10 and 0.75.
  setGlobal("copied", &object.clone());
  EXPECT_EQ(lua("local t = copied.transform return t.localPosition.y, t.localScale.x"), "-5.0 1.5") << "it looks like its original";
}

TEST_F(Buttons, HaveCaptionsForEachState) {
  auto& object = SceneObject::create("Caption");
  setGlobal("label", &object.add<UILabel>());
  setGlobal("s", &object.add<UIStateContents>());
  // Red alone tells the colours apart: 1.0 is the untouched label and 0.5 the disabled one.
  const char* show = " return label.text, label.color.r, label.effectStyle, label.ColorStyle";
  // The cases run in order on the same label, so each begins with what the one before has left.
  // The text of message 12 is set once and stays through the other states.
  const std::pair<const char*, const char*> cases[] = {
      {"s.normalMessageID, s.disableColor, s.disableEffectStyle = 12, {0.5, 0, 0}, 'Shadow' "
       "s:OnNormalState()",
       "text 12 1.0 None None"},
      {"s:OnDisableState(true)", "text 12 0.5 Shadow None"},
      {"s:OnDisableState(false) s.SelectedColorStyle = 3 s:OnSelectedState()",
       "text 12 1.0 None C003_DarkBlue"},
      {"s:OnNormalState() s.selectedColorStyle = 41 s.selectedColor = {0, 0, 0} s:OnSelectedState()",
       "text 12 1.0 None C003_DarkBlue"},
  };
  for (auto& [code, look] : cases) EXPECT_EQ(lua(std::string(code) + show), look) << code;
}

}  // namespace
}  // namespace dance
