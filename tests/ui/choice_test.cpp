// Tabs, radio buttons, switches and drop-down lists as scripts drive them.
#include "script_side.h"
#include "ui/choice/tab_effects.h"
#include "ui/choice/ui_drop_down.h"
#include "ui/choice/ui_radio_button.h"
#include "ui/choice/ui_switch_button.h"
#include "ui/choice/ui_tab_crtl.h"
#include "ui/layout/snapshots/ui_auto_align.h"
#include "ui/progress/ui_auto_progress_bar.h"
#include "ui/progress/ui_filled_sprite_move_progress.h"
#include "ui/text/label/global_ui_params.h"
#include "widgets/controls/check_box.h"

namespace dance {
namespace {

// Drives groups of choices from Lua and from messages, then compares what was reported, which
// choice is selected and how everything looks. `build` makes a group with three choices and puts
// them into script globals; tests that need a special order of waking make their objects
// themselves. Callbacks speak through `say`, `take` collects their words, and `wait` lets frames
// pass. The later tests do the same for switches, drop-down lists and progress bars.
struct Choices : ScriptSide {
  /// Builds a group `g` with the choices `a`, `b` and `c`.
  template <class Group, class Choice>
  static SceneObject& build(bool shown = true) {
    // The group is switched on or off before anything is added, so that with `shown` false no
    // component wakes. The choices come before the group's own component, which finds them
    // complete when it starts in the frame at the end.
    auto& group = SceneObject::create("Group");
    group.SetActive(shown);
    for (const char* name : {"a", "b", "c"}) {
      auto& object = SceneObject::create(name, &group);
      object.add<UIStateContents>();
      setGlobal(name, &object.add<Choice>());
    }
    setGlobal("g", &group.add<Group>());
    // A group without a selection shows as "-".
    lua("name = function(choice) return choice and choice.sceneObject.name or '-' end");
    wait(1);
    return group;
  }
};

// `PerformClickByIndex` counts from 1 and `GetChildFromIndex` from 0, so 1 means `a` for the first
// and `b` for the second; index 4 changes nothing. The wait between taps holds for one tab, as `b`
// can be tapped right after `a`. A true as the last argument of `PerformClickByName` passes over
// it. A disabled tab refuses taps, but `Select` still selects it, and it keeps its disabled look.
TEST_F(Choices, TabsAreSelectedOneAtATime) {
  // Each result has the tabs that were reported, the selected one, and the states of a, b and c.
  const struct {
    const char *code, *result;
  } cases[] = {
      {"g:PerformClickByIndex(1, false, false) g:PerformClickByIndex(4, false, false)",
       "a | a Selected Normal Normal"},
      {"g:Select(g:GetChildFromIndex(1))", "b | b Normal Selected Normal"},
      {"tap('a') tap('b') tap('a')", "a b | b Normal Selected Normal"},  // the second tap on `a` is too early
      {"tap('a') tap('b') g:PerformClickByName('a', true, true) tap('a')",
       "a b a | a Selected Normal Normal"},
      {"a.sceneObject:SetActive(false) g:SelectDefault(true, false)", "b | b Normal Selected Normal"},
      {"GlobalFunction.DestroyObject(a.sceneObject, false) g:RefreshChild() g:PerformClickByIndex(1, false, false)",
       "b | b Normal Selected Normal"},
      {"g.CanClickTab = function(tab) return tab ~= b end tap('a') tap('b')", "a | a Selected Normal Normal"},
      {"g.AllowNoSelection = true g:Select(a) g:Select(a)", "a a | - Normal Normal Normal"},
      {"a.IsDisable = true tap('a')", " | - Normal Normal Normal"},
      {"g:DisableByName('a', true) tap('a')", "tip47101 | - Disable Normal Normal"},
      {"a:OnDisableState(true) a.disableMsgParams = {5} tap('a')", "47101,5 | - Disable Normal Normal"},
      {"a:OnDisableState(true) g:Select(a)", "a | a Disable Normal Normal"},
      {"g:Select(a) g:DisableAll(false)", "a | a Selected Normal Normal"},
      {"g:Select(a) g:DisableAll(true) g:DisableAll(false) tap('a')", "a a | a Selected Normal Normal"},
      {"g:Select(a) g:ResetByObject(b.sceneObject)", "a | - Selected Normal Normal"},
      // Scripts that fail, or select another tab in the meantime.
      {"g.onClickCallBack = function() error('broken') end g:Select(a) g:Select(b)",
       " | b Normal Selected Normal"},
      {"g.onClickCallBack = function(tab) say(name(tab)) if tab == a then g:Select(c) end end g:Select(a)",
       "a c | c Normal Normal Selected"},
      {"g:Select(a) g.onClickCallBack = function(tab) say(name(tab)) if tab == b then g:Select(a) end end g:Select(b)",
       "a b a | a Selected Normal Normal"},
      {"b.targetShowCondition = function() error('broken') end b.VisableTarget = c.sceneObject g:Select(a) "
       "g:Select(b)",
       "a b | b Normal Selected Normal"},
  };
  for (auto& each : cases) {
    // Each case starts with new tabs, since selections, disabled states and times of taps would
    // carry over.
    auto& group = build<UITabCrtl, UITabcrtlContents>();
    // The message is replaced by its number and parameters, so that {5} shows as "47101,5" without
    // any real texts.
    lua("Host.replace(Host.StringFormat, 'Format', function(id, ...) return id .. ',' .. table.concat({...}, "
        "',') end)"
        "g.onClickCallBack = function(tab) say(name(tab)) end "
        "function tap(name) g:PerformClickByName(name, true, false) end");
    // An error in the case's own code goes in front of the result and makes the comparison fail
    // visibly.
    const std::string failure = lua(each.code);
    EXPECT_EQ(
        failure + take() + " | " + lua("return name(g.CurSelected), a.NowState, b.NowState, c.NowState"),
        each.result)
        << each.code;
    SceneObject::destroyAtOnce(&group);
  }
}

TEST_F(Choices, SelectedBeforeTheirGroupStartsStaySo) {
  auto& group = SceneObject::create("Group");
  setGlobal("a", &SceneObject::create("a", &group).add<UITabcrtlContents>());
  setGlobal("g", &group.add<UITabCrtl>());
  // No frame has passed yet, so the group has not started. `RefreshChild` makes it know its tab in
  // time for the selection.
  lua("g.onClickCallBack = function(tab) say(tab.sceneObject.name) end g:RefreshChild() g:Select(a)");
  // The group starts now, and that must neither drop the selection nor report it a second time.
  wait(2);
  EXPECT_EQ(lua("return g.CurSelected == a"), "true");
  lua("g:PerformClickByName('a', true, false)");
  EXPECT_EQ(take(), "a") << "told once";
}

TEST_F(Choices, AreMadeBeforeTheirScreenWasEverShown) {
  // Both instances of `build` have the same type, so one loop covers tabs and radio buttons. A
  // function pointer has no default arguments, hence the explicit false.
  for (auto* const group : {&build<UITabCrtl, UITabcrtlContents>, &build<UIRadioButtonTab, UIRadioButtonContents>}) {
    auto& hidden = group(false);
    // With two levels allowed, the `d` that is added under another choice will count as well.
    EXPECT_EQ(lua("g.MaxChildLevel = 2 g:PerformClickByName('b', false, false) return name(g.CurSelected)"), "b");
    // The name is found without a call of `RefreshChild`, although `d` came after the first
    // search.
    lua("Host.WidgetTools.AddChild(c.sceneObject, a.sceneObject).name = 'd' g:PerformClickByName('d', false, false)");
    hidden.SetActive(true);
    wait(1);
    EXPECT_EQ(lua("return name(g.CurSelected)"), "d") << "a script went on filling it";
  }
}

TEST_F(Choices, AHiddenTabKeepsItsLayoutAndColourWhileAnotherOneIsSelected) {
  auto& group = SceneObject::create("Group");
  auto& tabs = group.add<UITabCrtl>();
  auto& other = SceneObject::create("Other", &group).add<UITabcrtlContents>();
  auto& object = SceneObject::create("Hidden", &group);
  object.SetActive(false);
  auto& caption = object.add<UILabel>();
  object.add<UIStateContents>();
  auto& tab = object.add<UITabcrtlContents>();
  auto& at = *object.get_transform();
  at.set_localPosition({60, 0, 0});
  at.set_localScale({2, 2, 1});
  // The layout is recorded at (60, 0, 0) and double size, and then the object is moved away from
  // it. If it is back there after being selected, that comes from the record.
  object.add<UIAutoAlign>().RecordAllMode();
  at.set_localPosition({});
  at.set_localScale({1, 1, 1});
  // Each object goes below the one before it, so this makes a single branch of five, and the
  // parameters sit on the last.
  SceneObject* sheet = nullptr;
  for (const char* name : {"UI Root (2D)", "UICamera", "Anchor", "UIRootPanel", "UISetting_UIPKG"})
    sheet = &SceneObject::create(name, sheet);
  sheet->add<GlobalUIParams>();
  // Here every colour style paints blue. Blue in the checks below therefore means that a style was
  // applied.
  lua("Host.replace(Host.UILabel, 'ApplyColorStyle', function(label) label.color = Host.Color(0, 0, 1, 1) end)");
  tabs.RefreshChild();
  // The other tab is selected while this one is still hidden, which must not touch its recorded
  // layout or its colour.
  tabs.Select(&other);
  object.SetActive(true);
  EXPECT_EQ(caption.get_color(), Color(1, 1, 1)) << "that of its look";
  tabs.Select(&tab);
  EXPECT_EQ(at.get_localPosition(), Vector3(60, 0, 0));
  EXPECT_EQ(at.get_localScale(), Vector3(2, 2, 1));

  // Three ways to set a label up before it is first shown: only styled, then disabled, and then
  // painted by a script.
  for (const auto& [locked, painted] : {std::pair(false, false), {true, false}, {false, true}}) {
    auto& styled = SceneObject::create("Styled", &group);
    styled.SetActive(false);
    auto& text = styled.add<UILabel>();
    auto& look = styled.add<UIStateContents>();
    look.normalColorStyle = UILabel::LabelColorStyle::C003_DarkBlue;
    look.disableColor = {0.5f, 0.5f, 0.5f};
    look.OnNormalState();
    look.OnDisableState(locked);
    // This colour is newer than the look, so waking must not paint over it.
    if (painted) text.set_color({1, 0, 0});
    styled.SetActive(true);
    // The script's red comes first, then the gray of the disabled state, and blue is left for the
    // plain style.
    const Color shown = painted ? Color(1, 0, 0) : locked ? look.disableColor : Color(0, 0, 1);
    EXPECT_EQ(text.get_color(), shown) << "its look has no style for a disabled tab";
  }
}

TEST_F(Choices, TabsMoveAndShowTheirTarget) {
  auto& page = SceneObject::create("Page");
  auto& group = SceneObject::create("Group");
  auto& object = SceneObject::create("Tab", &group);
  object.SetActive(false);
  object.get_transform()->set_localPosition({0, 5, 0});
  object.get_transform()->set_localScale({2, 2, 2});
  auto& tab = object.add<UITabcrtlContents>();
  // The offset is added and the scale multiplied, so the selected tab stands at 5 + 10 = 15 with a
  // scale of 2 * 1.5 = 3.
  tab.SelectedPos = {0, 10, 0};
  tab.SelectedScale = 1.5f;
  tab.VisableTarget = &page;
  // Height, scale and whether the page is shown go into one vector, so that a single comparison
  // covers all three.
  const auto stands = [&] {
    const auto* t = object.get_transform();
    return Vector3(t->get_localPosition().y, t->get_localScale().x, page.get_activeSelf());
  };
  auto& tabs = group.add<UITabCrtl>();
  tabs.Select(&tab);
  EXPECT_EQ(stands(), Vector3(15, 3, 1)) << "before it ever woke";
  object.SetActive(true);
  // Waking must not apply the selection again, which would give 25 and 4.5.
  EXPECT_EQ(stands(), Vector3(15, 3, 1));
  const auto& copy = *object.clone().get_transform();
  EXPECT_EQ(Vector2(copy.get_localPosition().y, copy.get_localScale().x), Vector2(5, 2)) << "nobody has selected that";
  // The page is on for certain before the reset, so the 0 that follows is the reset's work.
  page.SetActive(true);
  tabs.Reset(true);
  EXPECT_EQ(stands(), Vector3(15, 2, 0)) << "without an offset of its own it stays there";
  tab.OnDisableState(true);
  EXPECT_EQ(stands(), Vector3(5, 2, 0));
  tab.OnDisableState(false);
  // From here the normal look is smaller than the object was made: 2 * 0.5 = 1.
  tab.NormalScale = 0.5f;
  tabs.Reset(true);
  EXPECT_EQ(stands(), Vector3(5, 1, 0));
  // The copy starts with 2, not with the 1 of its original. Its own normal look then halves it
  // once, instead of down to 0.5.
  EXPECT_EQ(object.clone().get_transform()->get_localScale().x, 2) << "it becomes as small by itself, not smaller";
}

TEST_F(Choices, EffectsFollowTheTabs) {
  auto& group = SceneObject::create("Group");
  UITabcrtlContents* tabs[2];
  SceneObject* marks[2];
  for (int i = 0; i < 2; ++i) {
    auto& object = SceneObject::create("Tab", &group);
    object.get_transform()->set_localPosition({i * 100.f, 0, 0});
    tabs[i] = &object.add<UITabcrtlContents>();
    marks[i] = &SceneObject::create("Mark", &object);
    auto& tween = marks[i]->add<TweenScale>();
    tween.from = {1, 1, 1};
    tween.to = {2, 2, 2};
    tween.duration = 0.25f;
    // The tween must not run by itself; `TabScale` sets it going when its tab is selected.
    tween.set_enabled(false);
    marks[i]->add<TabScale>();
  }
  auto& marker = SceneObject::create("Marker", &group);
  marker.add<TweenPosition>().duration = 0.25f;
  marker.add<TabTopAnim>();
  auto& crtl = group.add<UITabCrtl>();
  wait(1);
  const auto sizes = [&] {
    return Vector2{marks[0]->get_transform()->get_localScale().x,
                   marks[1]->get_transform()->get_localScale().x};
  };
  crtl.Select(tabs[0]);
  wait(6);
  EXPECT_EQ(sizes(), (Vector2{2, 1}));
  crtl.Select(tabs[1]);
  // One step is half of the tween's quarter second, so the old mark is halfway from 2 to 1. The
  // new mark has not begun.
  wait(1);
  EXPECT_EQ(sizes(), (Vector2{1.5f, 1}));
  wait(1);
  EXPECT_EQ(sizes(), (Vector2{1, 1})) << "the new one waits for the old one";
  wait(4);
  EXPECT_EQ(sizes(), (Vector2{1, 2}));
  // The marker has gone to the second tab, which stands at 100.
  EXPECT_EQ(marker.get_transform()->get_localPosition().x, 100);

  auto& copy = group.clone();
  wait(1);
  // The group was copied with its second tab selected, so choosing the first has to shrink one
  // mark and grow the other among the copies.
  copy.component<UITabCrtl>()->Select(copy.componentsBelow<UITabcrtlContents>().front());
  wait(6);
  std::string copied;
  // The sizes are joined as whole digits: "21" is a first mark of 2 and a second of 1.
  for (auto* effect : copy.componentsBelow<TabScale>()) copied += std::to_string(int(effect->get_transform()->get_localScale().x));
  EXPECT_EQ(copied, "21") << "copies grow by the same tap";
}

TEST_F(Choices, RadioButtonsShowTheChosenOne) {
  build<UIRadioButtonTab, UIRadioButtonContents>();
  EXPECT_EQ(lua("g:PerformClickByName('a', true) g:PerformClickByObject(b.sceneObject, false) return "
                "name(g.CurSelected)"),
            "b");
  // The tap on `a` above has just been counted, so this one is refused and `b` stays.
  EXPECT_EQ(lua("g:PerformClickByName('a', true) return name(g.CurSelected)"), "b") << "too soon";
  // Disabling a radio button does not stop a script from choosing it, unlike a tap on a disabled
  // tab.
  EXPECT_EQ(lua("g:DisableByName('c', true) g:PerformClickByName('c', true) return name(g.CurSelected)"), "c")
      << "only fingers are kept away";
}

TEST_F(Choices, SwitchesTellTwice) {
  auto& settings = SceneObject::create("");
  settings.add<TestHearer>();
  auto& object = SceneObject::create("Switch");
  auto& knob = SceneObject::create("Knob", &object);
  auto& bar = SceneObject::create("Bar", &object).add<FilledSprite>();
  auto& button = object.add<UISwitchButton>();
  button.mEventRecv = &settings;
  button.mEndPos = {40, 0, 0};
  button.target = knob.get_transform();
  button.mForeground = bar.get_transform();
  wait(4);
  EXPECT_EQ(bar.get_fillAmount(), 0);
  // The second click comes while the knob is still moving and adds no report. One report comes at
  // once and the other when the knob arrives.
  object.send("OnClick");
  object.send("OnClick");
  EXPECT_EQ(take(), "SwitchChanged+");
  wait(16);
  EXPECT_EQ(take(), "SwitchChanged+") << "the knob has come to rest";
  EXPECT_EQ(bar.get_fillAmount(), 1);
  // The knob stood at its end, 40. Moved back by 10 it is at 30, and 30 / 40 fills the bar to
  // 0.75.
  button.MoveTarget({-10, 0, 0});
  EXPECT_EQ(bar.get_fillAmount(), 0.75f);
  button.Recenter();
  wait(16);
  EXPECT_EQ(take(), "SwitchChanged+");
  setGlobal("s", &button);
  // A reset by script brings the knob back to its start without a report, so nobody takes it for a
  // choice of the player.
  lua("s.mSwitch, s.ResetNow = false, true");
  wait(16);
  EXPECT_EQ(bar.get_fillAmount(), 0);
  EXPECT_EQ(take(), "");
}

TEST_F(Choices, DropDownListsKeepWhatWasTicked) {
  auto& box = SceneObject::create("Box");
  auto& options = SceneObject::create("Options", &box);
  for (const char16_t* text : {u"low", u"high"}) {
    auto& option = SceneObject::create("Option", &options);
    option.add<MonoToScriptEvent<1>>();
    option.add<CheckBox>();
    SceneObject::create("Text", &option).add<UILabel>().set_text(text);
    option.add<UIDropDownEvent>();
  }
  auto& shown = SceneObject::create("Shown").add<UILabel>();
  // The holder stays off until its fields are set, because the list needs its label, box and
  // options when it wakes. Both kinds of list share the same options, so each option is pointed to
  // the newest list.
  const auto place = [&](const ClassInfo& type) -> SceneObject& {
    auto& holder = SceneObject::create("Holder");
    holder.SetActive(false);
    auto& list = static_cast<UIDropDownBase&>(*holder.add(type));
    list.checkedLbl = &shown;
    list.dropBoxObj = &box;
    list.dropListTrans = options.get_transform();
    for (auto* option : options.children()) option->component<UIDropDownEvent>()->uiDropDown = &list;
    holder.SetActive(true);
    setGlobal("list", &list);
    return holder;
  };
  place(classOf<UIDropDownSingle>());
  lua("list.OnValueChanged = function(i) say(i) end list:OnClickCheckedBtn()");
  EXPECT_TRUE(box.get_activeSelf());
  options.children()[1]->send("OnClickDropBoxItem");
  EXPECT_FALSE(box.get_activeSelf());
  EXPECT_EQ(shown.get_text(), u"high");
  // The two options have the indexes 0 and 1. The 2 is ignored and not reported, which leaves only
  // the "1" of the click.
  lua("list:SetCurCheckIndex(2)");
  EXPECT_EQ(take(), "1") << "there is no such option";

  auto& several = place(classOf<UIDropDownMultiple>());
  lua("list.OnValueChanged = function(all) local s = '' for i = 0, all.Count - 1 do s = s .. all[i] end "
      "say(s) end");
  // The list starts with 0 to 3 ticked, even though there are two options here. The click takes 1
  // out, which says "023", and the next click puts it back at the end, "0231".
  options.children()[1]->send("OnClickDropBoxItem");
  EXPECT_FALSE(options.children()[1]->component<CheckBox>()->get_isChecked());
  EXPECT_TRUE(options.children()[0]->component<CheckBox>()->get_isChecked());
  options.children()[1]->send("OnClickDropBoxItem");
  lua("list:InitDropDownState({1})");
  EXPECT_EQ(take(), "023 0231 1");
  // Unlike `destroyAtOnce`, this leaves the option among the children for now. So children()[1] is
  // still "high", while index 0 already means the first option that stays, which is the same one.
  SceneObject::destroy(options.children()[0]);
  lua("list:InitDropDownState({0})");
  EXPECT_TRUE(options.children()[1]->component<CheckBox>()->get_isChecked()) << "the first of those that stay";

  lua("list:InitDropDownState({})");
  // With nothing ticked, index 0 has to mean the same remaining option for the copy too.
  several.clone().component<UIDropDownMultiple>()->SetCurCheckIndex(0);
  EXPECT_TRUE(options.children()[1]->component<CheckBox>()->get_isChecked()) << "a copy goes on from where its original is";
}

TEST_F(Choices, BarsMoveToTheirTarget) {
  auto& panel = SceneObject::create("Panel");
  panel.add<Panel>();
  auto& bar = SceneObject::create("Bar", &panel).add<UIFilledSprite_MoveProgress>();
  bar.set_fillAmount(0.25f);
  // The bar moves by 1 each second, so a step of an eighth adds 0.125: from 0.25 to 0.375 and on
  // to 0.5.
  bar.moveSpeed = 1;
  setGlobal("bar", &bar);
  const auto move = [&](const char* code) {
    lua(code);
    wait(8);
    return take();
  };
  // When the bar arrives, the callback replaces itself and sets a new target while it is still
  // being called. The bar must report the next step to the new function; going down to 0 takes
  // just one.
  const char* again =
      "bar.FillAmountUpdateCallBack = function(bar, now) say(now) "
      "if not bar:IsMoveing() then bar.FillAmountUpdateCallBack = say2 bar.TargetFilled = 0 end end "
      "bar.TargetFilled = 0.5";
  lua("say2 = function(_, now) say(now) end");
  EXPECT_EQ(move(again), "0.375 0.5 0.0");
  // The target of 7 is limited to 1, and breaking off goes there directly without a report.
  EXPECT_EQ(move("bar.FillAmountUpdateCallBack = say2 bar.TargetFilled = 7 bar:BreakMove()"), "");
  EXPECT_EQ(bar.get_fillAmount(), 1);

  setGlobal("run", SceneObject::create("Run").add(*ClassRegistry::find("UIAutoProgressBar")));
  // The total time is the duration alone; the delay of 0.5 is not added to it.
  EXPECT_EQ(lua("run.FontDelay, run.ProgressDuration = 0.5, 2 run:Play('Done') return run.TotalPlayTime, "
                "run.StartProgress"),
            "2.0 true");
}

}  // namespace
}  // namespace dance
