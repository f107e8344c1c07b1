// Animations that designers put on objects.
#include "ui/motion/animation/ui_animation.h"

#include "heard_log.h"
#include "ui/script_side.h"

namespace dance {
namespace {

// Both animations sit on the same object, but only the first plays when it appears, since
// PlayOnEnable is off for the second. The script function animation sets the two listeners first
// and the fields after them, so a test can override either. It walks the fields with pairs, whose
// order is not fixed, so no field may depend on another being set before it.
struct WidgetAnimations : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    gameClock = {};
    setGlobal("o", &object);
    object.SetActive(false);  // until a test has set up its animations
    setGlobal("one", &object.add<UIAnimation>());
    setGlobal("two", &object.add<UIAnimation>());
    lua(R"(
      H, V = Host, Host.Vector3
      two.PlayOnEnable = false
      function animation(fields, other)
        local a = other or one
        a:SetTweenerFinishFunc(function() say 'end' end)
        a:SetTweenerRealFinishFunc(function() say 'gone' end)
        for name, value in pairs(fields) do a[name] = value end
        return a
      end)");
  }
  // The animations scale the object from 0 to 1 unless a test picks another style, so the height
  // tells how far one has come.
  float height() { return object.get_transform()->get_localScale().y; }
  SceneObject& object = SceneObject::create("o");
};

TEST_F(WidgetAnimations, PlayWheneverTheirObjectAppears) {
  lua("a = animation{} o:SetActive(true)");
  EXPECT_EQ(height(), 0);
  wait(1);
  EXPECT_GT(height(), 0);
  wait(3);
  EXPECT_EQ(height(), 1);
  EXPECT_EQ(take(), "end gone");
  // Without this flag the height would drop to 0 again on the next appearance, as it did on the
  // first one.
  lua("a.IgnoreFirstTime = true");
  object.SetActive(false);
  object.SetActive(true);
  EXPECT_EQ(height(), 1) << "this appearance is left out";
}

TEST_F(WidgetAnimations, WhatIsSaidForOneTimeEndsWithIt) {
  // The second argument makes the object inactive at the end, for this one play. The following
  // Play(true) interrupts it and must not inherit that wish.
  lua("a = animation{} o:SetActive(true) a:Play(false, true, 0)");
  wait(1);
  lua("a:Play(true)");
  wait(4);
  EXPECT_TRUE(object.get_activeSelf()) << "opened again while it closed";
  // The second call comes while the first still plays. Had it saved the values then in force as
  // the lasting ones, FinishNotActive would stay true for good. The delay and InitFromTo are
  // already back when the calls return.
  lua("a:Play(true, true, 0.25) a:Play(true, true, false, 0.25)");
  EXPECT_EQ(lua("return a.Delay, a.InitFromTo"), "0.0 true");
  wait(6);
  EXPECT_FALSE(object.get_activeSelf());
  EXPECT_EQ(lua("return a.FinishNotActive"), "false") << "though it was said twice";
}

// Each animation starts the other at its birth and at its death, and both last no time. Unless the
// chain is cut within a frame, wait would never return, and neither would FinishImmediate.
TEST_F(WidgetAnimations, ThoseThatStartEachOtherComeToAnEndInEveryFrame) {
  lua(R"(
    a, b = animation{Group = 1, Duration = 0}, animation({Group = 2, Duration = 0, Style = H.UIAnimation.UIAnimationStyle.Move}, two)
    a.BornAnim, b.BornAnim, a.DeathAnim, b.DeathAnim = b, a, b, a
    o:SetActive(true))");
  wait(3);
  EXPECT_NE(take(), "");
  lua("a:FinishImmediate(true)");
}

TEST_F(WidgetAnimations, AListenerMayDestroyTheObject) {
  HeardLog log;
  // The listener destroys the object in the middle of its own animation. So 'gone' is not heard
  // after it, and the test asks only the log and the words from here on, not the object.
  lua("a = animation{FinishFunc = 'never'} a:SetTweenerFinishFunc(function(own) say(tostring(own == a)) H.GlobalFunction.DestroyObject(o, true, false) end) o:SetActive(true)");
  wait(4);
  EXPECT_EQ(take(), "true");
  EXPECT_EQ(log.lines, "");
}

TEST_F(WidgetAnimations, AScriptThatFailsHoldsNothingUp) {
  // Three things fail here: the finish listener, the start of the second animation, and the Play
  // inside pcall. That Play asks for a delay of 9 for one time, which has to be taken back even
  // though the call breaks off, or the next Play would not be over after wait(4).
  lua(R"(
    a = animation{BornAnim = two, FinishNotActive = true}
    a:SetTweenerFinishFunc(function() error('no listener') end)
    H.replace(H.UIAnimation, 'Init', function(self) if self == two then error('no start') end end)
    o:SetActive(true)
    pcall(a.Play, a, true, true, false, 9)
    H.replace(H.UIAnimation, 'Init', nil))");
  EXPECT_EQ(lua("return a.Delay, a.InitFromTo"), "0.0 true");
  lua("a:Play(true)");
  EXPECT_EQ(height(), 0);
  wait(4);
  EXPECT_FALSE(object.get_activeSelf());
  EXPECT_EQ(take(), "gone");
}

TEST_F(WidgetAnimations, ALoopHasNoEndHoweverShortItIs) {
  // FinishNotActive would switch the object off if the loop ever counted as finished.
  lua("animation{Duration = 0, Mode = H.UITweener.Style.Loop, FinishNotActive = true} o:SetActive(true)");
  wait(3);
  EXPECT_TRUE(object.get_activeSelf());
}

TEST_F(WidgetAnimations, ThoseWithoutADurationShowTheirEnd) {
  auto& sprite = SceneObject::create("sprite", &object).add<Sprite>();
  lua("animation{Duration = 0, Style = H.UIAnimation.UIAnimationStyle.MoveAndAlpha, toParam = V(7, 0, 0),"
      " fromColor = H.Color(0, 0, 0, 0), toColor = H.Color(0, 0, 0, 0.5)} o:SetActive(true)");
  wait(1);
  // Only the alpha of toColor reaches the sprite, whose white stays although toColor is black.
  EXPECT_EQ(sprite.get_color(), Color(1, 1, 1, 0.5f));
  EXPECT_EQ(object.get_transform()->get_localPosition().x, 7);
}

TEST_F(WidgetAnimations, EndAtOnceWithoutTellingAnybody) {
  for (const char* style : {"Scale", "ScaleAndAlpha"}) {
    object.SetActive(false);
    lua("a = animation{Duration = 4, Style = H.UIAnimation.UIAnimationStyle." + std::string(style) + "} o:SetActive(true)");
    wait(2);
    lua("a:FinishImmediate(true)");
    // Gives a listener that might still be called late the time to speak.
    wait(2);
    EXPECT_EQ(height(), 1) << style;
    EXPECT_EQ(take(), "");
  }
}

TEST_F(WidgetAnimations, ALoopingSoundEndsEvenIfAScriptHasSetAnotherOne) {
  // The two sound functions are replaced by ones that note which ids are playing.
  lua(R"(
    playing = {}
    H.replace(H.SoundTools, 'PlaySound', function(id) playing[id] = true end)
    H.replace(H.SoundTools, 'StopSound', function(id) playing[id] = nil end)
    a = animation{SoundId = 9, SoundLoop = true}
    o:SetActive(true))");
  wait(1);
  EXPECT_EQ(lua("a:SetSoundId(12) return playing[9]"), "true");
  // The new start has to stop the sound that was really begun, 9, and not the id that the field
  // holds by now.
  lua("a:Play(true)");
  wait(1);
  EXPECT_EQ(lua("return playing[9], playing[12]"), "nil true");
}

TEST_F(WidgetAnimations, ACardTurnsBackToItsOwnPicture) {
  auto& card = object.add<Sprite>();
  card.set_spriteName("back");
  // The card is turned while its object has never been active. Its first appearance must not take
  // 'front' for the card's own picture.
  lua("a = animation{PlayOnEnable = false, Sprite = o:GetComponent(H.Sprite), ChangeSprite = 'front'} a:PlaySprite(true)");
  EXPECT_EQ(card.get_spriteName(), "front");
  object.SetActive(true);  // for the first time
  lua("a:PlaySprite(false)");
  EXPECT_EQ(card.get_spriteName(), "back");
}

TEST_F(WidgetAnimations, ACardWithoutAPictureTurnsBackToNoneOrToWhatAScriptGaveIt) {
  auto& card = object.add<Sprite>();
  lua("a = animation{PlayOnEnable = false, Sprite = o:GetComponent(H.Sprite), ChangeSprite = 'front'}");
  object.SetActive(true);
  // The script changes the picture between two turns, so each turn to the front must remember the
  // picture of that moment and not the one kept from the round before.
  for (const std::string picture : {"", "back"}) {
    card.set_spriteName(picture);
    lua("a:PlaySprite(true) a:PlaySprite(false)");
    EXPECT_EQ(card.get_spriteName(), picture);
  }
}

TEST_F(WidgetAnimations, ScriptsStartThemThroughTheEngineFacade) {
  object.SetActive(true);
  // The number of arguments decides what TweenColorBegin4 makes of them: six leave the group at 0,
  // seven put it first. The first tween keeps group 3 although Begin8 starts another one on the
  // object. The brackets around pcall cut its results down to the first, without the error
  // message.
  EXPECT_EQ(lua(R"(
    local E, C = H.EngineEx, H.Color(1, 0, 0, 1)
    local tween = E.TweenPositionBegin6(o, 3, 1, 0, V(), V(8, 0, 0), false)
    E.TweenPositionBegin8(o, 1, V(8, 0, 0), nil)
    return tween.tweenGroup, E.TweenColorBegin4(o, 1, 0, C, C, false).tweenGroup, E.TweenColorBegin4(o, 5, 1, 0, C, C, false).tweenGroup,
      H.UIPanelEx.IsVector3InClipRange(nil, V()), (pcall(E.TweenPlay, nil, true, nil)))"),
            "3 0 5 false false");
  // The listener is handed over only when the tween is played, and it must receive the very tween
  // that Begin returned.
  lua("local t = Host.EngineEx.TweenRotationBegin1(o, 0.25, Host.Quaternion(), false)"
      "Host.EngineEx.TweenRotPlay(t, true, function(own) say(tostring(own == t)) end)");
  wait(5);
  EXPECT_EQ(take(), "true");
}

}  // namespace
}  // namespace dance
