// Small things of the interface that move by themselves.
#include "foundation/scene/tree_tools.h"
#include "ui/items/counters.h"
#include "ui/items/list_rows.h"
#include "ui/items/ui_params.h"
#include "ui/items/ui_valid_date.h"
#include "ui/motion/delays.h"
#include "ui/motion/fades.h"
#include "ui/motion/object_states.h"
#include "ui/motion/ui_move_panel_contents.h"
#include "ui/motion/ui_object_fly.h"
#include "ui/motion/ui_spin_sprite.h"
#include "ui/script_side.h"

namespace dance {
namespace {

// Gives each test one object, known as `object` here and as `o` in Lua, on which add() puts
// components that Lua also knows by a name. Time passes only through wait(n), which runs n frames
// of 0.125 s, so the expected values below follow from counting frames: 0.5 s is four of them.
struct Moving : ScriptSide {
  void SetUp() override {
    // The base closes the Lua state and fills a new one, so it has to come first: globals set
    // before it would be gone.
    ScriptSide::SetUp();
    // The clock is a global that outlives a test. Without this, what one test did to it would
    // reach the next.
    gameClock = {};
    setGlobal("o", &object);
    lua("H, V = Host, Host.Vector3");
    wait(1);
  }
  // With the default name a second call makes `c` mean the newer component, so tests that need
  // several at once give them names.
  template <class T>
  T& add(const char* name = "c") {
    auto& made = object.add<T>();
    setGlobal(name, &made);
    return made;
  }
  Vector3 scale() { return object.get_transform()->get_localScale(); }
  SceneObject& object = SceneObject::create("o");
};

TEST_F(Moving, AnObjectThatHidesItselfComesBack) {
  // `o` is given twice, so the delay has to run on although its own object is inactive meanwhile.
  // 0.5 s is four frames: the object is still hidden after 1 + 3 of them and is back by the sixth.
  lua("c = H.UIDelayActive.DelayActive(o, o, H.UIDelayActive.DelayActiveStyle.Active, 0.5)");
  wait(1);
  EXPECT_FALSE(object.get_activeSelf());
  wait(3);
  EXPECT_FALSE(object.get_activeSelf());
  wait(2);
  EXPECT_TRUE(object.get_activeSelf());
  wait(8);
  EXPECT_TRUE(object.get_activeSelf()) << "once";
  EXPECT_EQ(lua("return H.UIDelayActive.DelayActive(nil, o, 0, 1) == nil"), "true");
}

TEST_F(Moving, AHiddenObjectAppearsOnceAfterItsDelay) {
  object.SetActive(false);
  lua("c = H.UIDelayActive.DelayActive(o, o, 0, 0.375)");
  object.SetActive(true);
  std::string seen;
  for (int i = 0; i < 10; ++i) wait(1), seen += object.get_activeSelf() ? '1' : '0';
  // One digit for each frame. 0.375 s gives three frames of 0, although the object was activated
  // by hand before the first, and from the fourth on it stays visible.
  EXPECT_EQ(seen, "0001111111");
}

// The components are not awake yet, and stand on the same object.
TEST_F(Moving, HiddenOnesShowWhatTheyWereTold) {
  for (const char* name : {"1", "3"}) SceneObject::create(name, &object);
  object.SetActive(false);
  auto& label = add<UILabel>("label");
  add<UIMoneySpin>("money"), add<UIValidDate>("date"), add<UIObjectFly>("coins"), add<UIMovePanelContents>("list");
  auto& panel = add<Panel>("panel");
  // Starting at 7 with a goal of 27, the contents move by 20. The clip range has to move by -20,
  // the opposite way, so that the window keeps its place on the screen.
  object.get_transform()->set_localPosition({7, 0, 0});
  lua(R"(money:SilencePlay(-5) date:SetValidDate(1)
    coins.FlyTarget = o coins:Play(0.125, 0, 1, say, 'there')
    list.Panel, list.MoveToPos = panel, V(27, 0, 0) list:Play(true))");
  object.SetActive(true);
  wait(4);
  EXPECT_EQ(label.get_text(), u"-5");
  // The value 1 hides the child named 1, whereas in DesignersHandValuesToScripts the value 5 shows
  // 15 and hides 30.
  EXPECT_FALSE(object.child("1")->get_activeSelf());
  EXPECT_EQ(take(), "there");
  EXPECT_EQ(object.get_transform()->get_localPosition().x, 27);
  EXPECT_EQ(panel.clipRange.x, -20);
}

TEST_F(Moving, WhatGrowsAgainAndAgainKeepsItsSize) {
  add<UIDelayActive>();
  lua("c.delayObj, c.delyStyle, c.delayTime, c.playOnEnable = o, H.UIDelayActive.DelayActiveStyle.Scale, 0.25, true");
  for (int i = 0; i < 10; ++i) {
    object.SetActive(false);
    object.SetActive(true);
    // The delay of 0.25 s is two frames, and the waits run from 0 to 4 frames, twice over. So the
    // object is hidden again before, around and after the end of its delay. If a half-finished run
    // were taken for the normal state, the size would not come back to 1.
    wait(i % 5);
  }
  wait(8);
  EXPECT_EQ(scale(), Vector3(1, 1, 1));
  lua("c:Play()");
  const auto& copy = object.clone();
  wait(8);
  EXPECT_EQ(copy.get_transform()->get_localScale(), Vector3(1, 1, 1)) << "and so does what is copied while it can't be seen";
  // The object is to grow while a delay of another style runs.
  lua("o.transform.localScale = V(2, 2, 2) c.delyStyle = 1 c:Play() c.delyStyle = 2 c:Play()");
  wait(8);
  // The size to return to is the 2 that the object had when it was played, not the 1 of the
  // earlier runs.
  EXPECT_EQ(scale(), Vector3(2, 2, 2));
}

TEST_F(Moving, ACopyOfAScreenThatHasFadedKeepsTheDesignersDelay) {
  add<TweenScale>("tween");
  add<UIFadeInOutControl>();
  lua("tween.delay, c.FadeOutTweener, c.FadeInUseReverseOut = 0.25, tween, true");
  object.send("OnFadeInMessage", 2.f);
  const auto& copy = object.clone();
  wait(1);
  // The 2 sent with the message must not turn up in the copy. 0.25 of the expected time is the
  // delay set above, and the remaining 1 is the tween's duration, which nobody has changed.
  EXPECT_EQ(copy.component<UIFadeInOutControl>()->GetFadeOutTime(), 1.25f);
}

TEST_F(Moving, WhatFadesInBeforeItIsGoneStays) {
  add<TweenScale>("away").duration = 0.5f;
  add<TweenScale>("back").duration = 0.25f;
  add<UIFadeInOutControl>();
  lua("away.from, away.to, back.from, back.to = V(1, 1, 1), V(), V(), V(1, 1, 1) c.FadeOutTweener, c.FadeInTweener = away, back");
  object.send("OnFadeOutMessage");
  wait(1);
  object.send("OnFadeInMessage", 0.f);
  // Six frames outlast both tweens, the four of `away` as well as the two of `back`. Both write
  // the same scale, so if `away` were still running it would finish last and leave the object at
  // size 0.
  wait(6);
  EXPECT_EQ(scale(), Vector3(1, 1, 1));
}

TEST_F(Moving, TextsAreTypedInWholeCharactersAndTags) {
  auto& label = add<UILabel>("label");
  auto& font = SceneObject::create("Font").add<UIFont>();
  // Makes `/:)` a symbol of the font, so the second text below must show these three characters
  // together.
  font.get_bmFont()->GetSymbol(u"/:)", true);
  label.set_font(&font);
  add<UIFadeInOutLabel>();
  lua("c.Speed, c.Delay = 0.125, 0 c:Play('[ff0000]a𝄞b')");
  std::string seen;
  for (int i = 0; i < 14; ++i) wait(1), seen += toUtf8(label.get_text()) + "|";
  // One UTF-16 unit falls due in each frame. The colour tag has eight units and appears whole in
  // the eighth frame, `a` follows in the ninth, and the clef, a surrogate pair, has to wait for
  // its second unit in the eleventh. `b` comes in the twelfth, and then the text stays.
  EXPECT_EQ(seen, "|||||||[ff0000]|[ff0000]a|[ff0000]a|[ff0000]a𝄞|[ff0000]a𝄞b|[ff0000]a𝄞b|[ff0000]a𝄞b|");

  lua("c:Play('/:)<LK:x>a<->b')");
  seen.clear();
  // Notes only changes, so the steps are compared here and not the number of frames that each one
  // takes.
  for (std::string last; !last.ends_with('b'); wait(1))
    if (const auto now = toUtf8(label.get_text()); now != last) seen += (last = now) + "|";
  // While the link is being typed, its closing `<->` is already added, so no step leaves a link
  // open. The tag, like the symbol, comes in one piece.
  EXPECT_EQ(seen, "/:)|/:)<LK:x><->|/:)<LK:x>a<->|/:)<LK:x>a<->b|");
  EXPECT_EQ(lua("c:Play('ab') c:Finish() return c:GetTotalDuration(), label.text"), "0.0 ab");
}

TEST_F(Moving, ACountdownShowsItsStepsAndTellsTheScript) {
  auto& label = add<UILabel>("label");
  add<UICountdown>();
  lua("c.PlayAtStart, c.Delay, c.Speed = true, 0.125, 0.25");
  std::string seen;
  for (int i = 0; i < 8; ++i) {
    if (i == 4) lua("c:Pause(true)");
    if (i == 5) lua("c:Pause(false)");
    wait(1), seen += toUtf8(label.get_text()) + "|";
  }
  // After one empty frame for the delay each number stands for two frames, 0.25 s. The pause
  // covers just the fifth frame and does not make the 2 last longer.
  EXPECT_EQ(seen, "|3|3|2|2|1|1||");
  lua("c:Play(2, 0, 0.125, true)");
  wait(1);
  EXPECT_EQ(label.get_text(), u"0");
}

TEST_F(Moving, AnAmountRollsUpToWhatWasWon) {
  auto& label = add<UILabel>("label");
  object.SetActive(false);
  add<UIMoneySpin>();
  lua("c:MoneySpin(8) c:Stop()");
  object.SetActive(true);
  EXPECT_EQ(label.get_text(), u"8") << "at once, before its screen was ever shown";
  lua("c:MoneySpin(-800, '+', ' coins') c.Duration = 0.5");
  wait(3);
  // Three frames are 0.375 s of 0.5 s, and three quarters of 800 are 600: the roll begins at 0,
  // not at the 8 shown before. The minus sign is dropped, and a Duration set after the call still
  // counts.
  EXPECT_EQ(label.get_text(), u"+600 coins");
  wait(3);
  EXPECT_EQ(label.get_text(), u"+800 coins");
  // Numbers in place of the two texts leave the prefix and suffix of the call before in use.
  lua("c:MoneySpin(7, 0, 0)");
  wait(1);
  EXPECT_EQ(label.get_text(), u"+7 coins");
  lua("c:SilencePlay(5)");
  // SilencePlay shows the bare number without prefix and suffix, and hiding and showing the object
  // must not bring back the last roll.
  for (const bool shown : {false, true}) object.SetActive(shown);
  EXPECT_EQ(label.get_text(), u"5") << "also when its screen is opened again";
}

TEST_F(Moving, NumbersAreHeardWhileTheyMove) {
  // The preloaded module creates the global LuaClassMgr only when it is required, so this has to
  // happen before GetSoundTools can be added to it.
  lua(R"(require 'Lua.Loader.LuaClassMgr'
    local sounds = {PlaySound = function(id, _, loops) say(id .. (loops and ' goes round' or '')) end, StopSound = function(id) say('end of ' .. id) end}
    function LuaClassMgr.GetSoundTools() return sounds end)");
  add<UILabel>();
  add<UICountdown>("count");
  add<UIMoneySpin>("amount");
  lua("count.Sound, amount.Sound, amount.SoundLoop = 7, 8, true count:Play(1, 0, 0.25, false)");
  // Play stops the sound before it starts it, and does both at once, without waiting for a frame.
  EXPECT_EQ(take(), "end of 7 7");
  wait(3);
  EXPECT_EQ(take(), "end of 7");
  lua("amount:MoneySpin(5, 0, 0.25)");
  // A roll, unlike the countdown, starts its sound in the next frame and not within the call.
  EXPECT_EQ(take(), "");
  wait(1);
  EXPECT_EQ(take(), "8 goes round");
  wait(2);
  EXPECT_EQ(take(), "end of 8");
  lua("amount:MoneySpin(0)");
  wait(1);
  EXPECT_EQ(take(), "end of 8") << "nothing has rolled";
}

TEST_F(Moving, RowsFlyInOneAfterTheOtherAndEndWhereTheyBelong) {
  auto& grid = object.add<UIGrid>();
  std::vector<SceneObject*> rows;
  for (const char* name : {"1", "2", "3"}) {
    auto& row = *rows.emplace_back(&SceneObject::create(name, &object));
    row.add<UIListObjectAnimation>();
    row.get_transform()->set_localPosition({0, float(-10 * int(rows.size())), 0});
  }
  grid.ReBuildList();
  const auto play = [&] {
    for (auto* row : rows) {
      auto& animation = *row->component<UIListObjectAnimation>();
      animation.Type = UIListObjectAnimation::EListObjAnim::MoveAndScaleAndRotation;
      // Each flight takes two frames, and so does the offset between one row and the next. That is
      // why the first row is nearer to its place than the third after four frames.
      animation.MoveOffet = {100, 0, 0}, animation.Time = animation.RotationSpeed = 0.25f, animation.DelayOffset = 0.25f;
      animation.Play();
    }
  };
  play();
  wait(4);
  EXPECT_LT(rows[0]->get_transform()->get_localPosition().x, rows[2]->get_transform()->get_localPosition().x);
  // A row caught in flight must keep its old goal. If it took its present place, size and turn for
  // the place where it belongs, the checks at the end would fail.
  play();  // before the last rows have arrived
  rows.push_back(&rows[0]->clone());  // the copy doesn't stay small, aside or turned either
  wait(12);
  for (auto* row : rows) {
    EXPECT_EQ(row->get_transform()->get_localScale(), Vector3(1, 1, 1));
    EXPECT_EQ(row->get_transform()->get_localRotation(), Quaternion());
    EXPECT_EQ(row->get_transform()->get_localPosition().x, 0);
  }
}

TEST_F(Moving, NewRowsFlyToTheCellsThatTheGridGivesThem) {
  auto& grid = object.add<UIGrid>();
  grid.maxPerLine = 1, grid.cellHeight = 50;
  auto& model = SceneObject::create("model");
  // The model itself stays inactive, so PlayAwake takes effect only in its copies, once they are
  // activated.
  model.SetActive(false);
  auto& animation = model.add<UIListObjectAnimation>();
  animation.PlayAwake = true, animation.Type = UIListObjectAnimation::EListObjAnim::MoveAndRotation;
  animation.MoveOffet = {300, 0, 0}, animation.Time = 0.5f, animation.DelayOffset = 0.125f, animation.RotationSpeed = 2;
  setGlobal("model", &model);
  const auto places = [&] {
    std::string all;
    for (auto* row : object.children()) {
      const Vector3 at = row->get_transform()->get_localPosition();
      all += std::to_string(int(at.x)) + "," + std::to_string(int(at.y)) + " ";
    }
    return all;
  };
  // Three ways to make rows from the model, which must all lead to the same flight.
  for (const std::string fill : {"GlobalFunction.AddItemToGrid(o, model, 3, function() end)", "for i = 1, 3 do H.WidgetTools.AddChild(o, model).name = i end",
                                 "for i = 1, 3 do H.WidgetTools.AddCloneChild(o, model, true).name = i end"}) {
    while (!object.children().empty()) SceneObject::destroyAtOnce(object.children().front());
    // The rows are activated, and so begin to play, before Reposition gives them their cells. The
    // flight must therefore end where the grid puts a row, not where the row stood when it was
    // activated.
    EXPECT_EQ(lua(fill + " for i = 0, 2 do o.transform:GetChild(i).sceneObject:SetActive(true) end o:GetComponent(H.UIGrid):Reposition()"), "");
    wait(4);
    const auto x = [&](int row) { return object.children()[std::size_t(row)]->get_transform()->get_localPosition().x; };
    EXPECT_TRUE(0 < x(0) && x(0) < x(1) && x(1) < x(2)) << fill << places();
    EXPECT_NE(object.children()[0]->get_transform()->get_localRotation(), Quaternion()) << "it spins";
    wait(6);
    EXPECT_EQ(places(), "0,0 0,-50 0,-100 ") << fill;
    EXPECT_EQ(object.children()[0]->get_transform()->get_localRotation(), Quaternion());
    for (auto* row : object.children()) row->component<UIListObjectAnimation>()->Play();
    wait(2);
    SceneObject::destroyAtOnce(object.children().front());
    // The grid moves the rows in the middle of a flight. The one that was bound for -50 must now
    // end at 0, and the one bound for -100 at -50.
    grid.Reposition();
    wait(8);
    EXPECT_EQ(places(), "0,0 0,-50 ") << "the others close the gap";
  }
}

TEST_F(Moving, ChildrenFlyToTheirPlaceAndTheLastOneIsTold) {
  for (const char* name : {"a", "b", "stays"}) SceneObject::create(name, &object);
  auto& there = SceneObject::create("there");
  there.get_transform()->set_position({5, 5, 0});
  setGlobal("there", &there);
  add<UIObjectFly>();
  // The key 'stay' is only a part of the name `stays`, and that is enough to keep this child where
  // it is. The callback is expected once for the whole flock, not once for each child.
  lua("c.FlyTarget, c.IgnoreChildKey = there, 'stay' c:Play(0.5, 0, 1, say, 'all')");
  wait(4);
  EXPECT_EQ(take(), "");
  wait(2);
  EXPECT_EQ(take(), "all");
  EXPECT_EQ(object.children()[1]->get_transform()->get_position(), Vector3(5, 5, 0));
  EXPECT_EQ(object.children()[2]->get_transform()->get_position(), Vector3());
}

TEST_F(Moving, ContentsSlideThroughAWindowThatStays) {
  auto& panel = add<Panel>("panel");
  panel.clipping = PanelClipping::HardClip, panel.clipRange = {0, 0, 100, 100};
  object.SetActive(false);
  add<UIMovePanelContents>();
  // The component was added to an inactive object, so it gets its goal before it wakes.
  lua("c.MoveToPos = V(30, 0, 1)");
  object.SetActive(true);
  lua("c:Play(true)");
  wait(1);
  // Halfway after one of two frames: the contents are at 15 and the clip range at -15, which
  // cancel out. The goal's z of 1 is not blended in but appears on arrival.
  EXPECT_EQ(panel.clipRange.x, -15);
  EXPECT_EQ(object.get_transform()->get_localPosition(), Vector3(15, 0, 0));
  wait(1);
  EXPECT_EQ(object.get_transform()->get_localPosition(), Vector3(30, 0, 1));
  lua("c:Play(false)");
  wait(2);
  EXPECT_EQ(object.get_transform()->get_localPosition(), Vector3());
  EXPECT_EQ(panel.clipRange.x, 0);

  object.SetActive(false);
  auto& copy = object.clone();
  copy.get_transform()->set_localPosition({7, 0, 0});
  copy.SetActive(true);
  // Both entries are made before the loop starts, so the second copy is taken from the first while
  // that one has not played yet.
  for (auto* each : {&copy, TreeTools::AddCloneChild(nullptr, &copy, true)}) {
    const Vector3 place = each->get_transform()->get_localPosition();
    each->component<UIMovePanelContents>()->Play(true);
    EXPECT_EQ(each->get_transform()->get_localPosition(), place) << "a copy begins where it was put";
  }
}

TEST_F(Moving, AReelStopsAtItsSprite) {
  auto& sprite = add<Sprite>("sprite");
  add<UISpinSprite>();
  lua("c.SpriteArray = {'x', 'y'} c:Play('won')");
  wait(2);
  EXPECT_TRUE(sprite.get_spriteName() == "x" || sprite.get_spriteName() == "y");
  wait(8);
  // The sprite at which the reel stops need not be one of those it spins through.
  EXPECT_EQ(sprite.get_spriteName(), "won");
  EXPECT_EQ(lua("return c.IsPlaying"), "false");
}

TEST_F(Moving, ChildrenAreSeenWhileAWatchedObjectIs) {
  auto& child = SceneObject::create("child", &object);
  auto& a = SceneObject::create("a");
  auto& b = SceneObject::create("b");
  add<UIObjectStateCheck>();
  lua("c.FunctionType = H.UIObjectStateCheck.EUIObjectStateType.ENABLE_CHILD_WITH_STATE");
  // `a` is added twice but must be watched once, or the count at the end would not be 1.
  for (auto* each : {&a, &b, &a}) object.send("AddUIStateObject", each);
  a.SetActive(false);
  object.send("OnUIStateObjectDisable", &a);
  EXPECT_TRUE(child.get_activeSelf());
  // No message tells of the end of `b`. The next one, about `a`, has to find that `b` is gone and
  // drop it from the list.
  SceneObject::destroyAtOnce(&b);
  object.send("OnUIStateObjectDisable", &a);
  EXPECT_FALSE(child.get_activeSelf());
  EXPECT_EQ(lua("return c.m_listStatesObject.Count"), "1");
}

TEST_F(Moving, DesignersHandValuesToScripts) {
  add<UIParams>();
  for (const char* name : {"15", "30"}) SceneObject::create(name, &object);
  add<UIValidDate>("date");
  // Indexes begin at 0, so 1 gives the 8. An index outside the list, or an empty list, gives a
  // default instead of an error: 0 for numbers, a colour whose green is 1, and a zero vector.
  EXPECT_EQ(lua(R"(
    c.IntParams, c.StringParams = {7, 8}, {'one'}
    date:SetValidDate(5)
    return c:GetIntParams(1), c:GetIntParams(2), c:GetIntParams(-1), c:GetRandomStringParam(), c:GetColorParams(0).g,
      c:GetRandomVector3Param().x, c:GetIntParamsLength())"),
            "8 0 0 one 1.0 0.0 2");
  EXPECT_TRUE(object.child("15")->get_activeSelf());
  EXPECT_FALSE(object.child("30")->get_activeSelf());
}

}  // namespace
}  // namespace dance
