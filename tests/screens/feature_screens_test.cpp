// The script components of all features. Their script classes have every function here, and write down each call.
#include "engine/engine.h"
#include "luahost/lua_mgr.h"
#include "script.h"

namespace dance {
namespace {

// Opens script components against one Lua class that answers to any name. Looking up a field of
// its instance gives a function that notes the name and arguments in `heard`, so a component can
// call whatever it likes and a test reads back what it called.
struct FeatureScreens : testing::Test {
  void SetUp() override {
    vm::close();
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    // The component itself is dropped as the first argument, and the rest is joined by spaces: a
    // call of OnPress with true becomes `OnPress true`. Counting with select('#') keeps nil
    // arguments, which show up as the word nil. No field of the instance is ever nil, so a
    // component that checks for a function finds one.
    lua(R"(heard = {}
      local function hear(name)
        return function(_, ...)
          local words = {name}
          for i = 1, select('#', ...) do words[i + 1] = tostring((select(i, ...))) end
          heard[#heard + 1] = table.concat(words, ' ')
        end
      end
      local instance = {__index = function(_, name) return hear(name) end}
      everything = setmetatable({}, {__call = function() return setmetatable({}, instance) end}))");
  }
  void TearDown() override {
    // The scene goes first, because components that are destroyed still call OnDestroy in their
    // scripts.
    Engine::clear();
    vm::close();
  }
  // Empties the list as well, so the next call returns only what was heard since. Calls are parted
  // by semicolons, and without any the text is empty.
  static std::string take() { return lua("local all = table.concat(heard, ';') heard = {} return all"); }
  /// Returns whether the call was made exactly once.
  static bool has(const std::string& calls, const std::string& name) {
    // With a semicolon at both ends, only whole entries match, also the first and the last. The
    // second search starts one character on, since neighbours share a semicolon: in `;A;A;` the
    // entries are found at 0 and 2.
    const std::string all = ";" + calls + ";";
    const auto at = all.find(";" + name + ";");
    return at != all.npos && all.find(";" + name + ";", at + 1) == all.npos;
  }
  // The type has to derive from LuaBehaviour, as the cast does not check it. The object is
  // inactive while the component is added, so that Awake waits until the script's name is set and
  // its class stands in the Lua globals. The scene owns the object.
  static SceneObject& open(const ClassInfo& type) {
    auto& object = SceneObject::create(std::string(type.name));
    object.SetActive(false);
    auto& screen = static_cast<LuaBehaviour&>(*object.add(type));
    screen.luaScript = "AnyScript";  // for components whose scene names the script
    lua("_G['" + screen.GetLuaScriptTypeName() + "'] = everything");
    object.SetActive(true);
    return object;
  }
  /// Finds a component's handlers: each is listed right before the field that keeps its script function.
  static std::vector<std::string> handlersOf(const ClassInfo& type) {
    // Looks at neighbours in the list of members: a method OnClose followed by a field luaOnClose
    // counts, a method without such a field does not. Base classes are searched too, so a handler
    // listed by both a class and its base is returned twice.
    std::vector<std::string> names;
    for (auto* part = &type; part; part = part->base) {
      auto& all = part->members();
      for (std::size_t i = 1; i < all.size(); ++i)
        if (all[i - 1].kind == Member::Method && all[i].name == std::string("lua") + all[i - 1].name) names.push_back(all[i - 1].name);
    }
    return names;
  }
};

TEST_F(FeatureScreens, PassEachMessageOnOnce) {
  int screens = 0, messages = 0;
  for (auto* type : std::vector(ClassRegistry::all())) {
    // Leaves out classes that have no script, those that cannot be created, and those whose names
    // begin with Test.
    if (!type->is(classOf<LuaBehaviour>()) || !type->create || type->name.starts_with("Test")) continue;
    SCOPED_TRACE(type->name);
    // True if looking up the step in this class ends at LuaBehaviour's own member. A class with
    // its own Awake or OnDestroy is free to do otherwise and is not held to the usual calls.
    const auto asAll = [&](const char* step) { return type->find(step) == classOf<LuaBehaviour>().find(step); };
    const Handle<SceneObject> object = &open(*type);
    const std::string opened = take();
    EXPECT_TRUE(!asAll("Awake") || has(opened, "Awake")) << opened;
    for (auto& name : handlersOf(*type)) {
      object->send(name, 1);
      const std::string calls = take();
      // Exactly one call may come of a message, but its name is not compared here, since some
      // features call their script under another name.
      EXPECT_TRUE(!calls.empty() && calls.find(';') == calls.npos) << name << " called: " << calls;
      ++messages;
    }
    // Destroyed at once and not at the end of a frame, so that OnDestroy is already in the list
    // when it is taken.
    SceneObject::destroyAtOnce(object);
    const std::string closed = take();
    EXPECT_TRUE(!asAll("Awake") || !asAll("OnDestroy") || has(closed, "OnDestroy")) << closed;
    ++screens;
  }
  // Without these floors the test would also pass if the registry were empty or the filter let
  // nothing through.
  EXPECT_GT(screens, 150);
  EXPECT_GT(messages, 400);
}

/// Messages that become a different call, or that features pass on differently.
TEST_F(FeatureScreens, CallAsTheirFeatureNeedsIt) {
  // `heard` is all that may be called, so an empty text means that the message must not reach the
  // script. Some rows change the name (OnSubmitMonth becomes SubmitMonth), some drop the value,
  // some add one. The text `OnSubmitMoodMessage ` ends in a space because an empty string is still
  // passed as an argument.
  const struct {
    const char *screen, *message;
    Any value;
    const char* heard;
  } cases[] = {
      {"BirthdayCtrl", "OnSubmitYear", "1999", "OnSubmitYear 1999"},
      {"BirthdayCtrl", "OnSubmitMonth", "5", "SubmitMonth 5"},
      {"BirthdayCtrlPressWidget", "OnPress", false, "OnHide"},
      {"UICollegeEvent", "OnStudentPageMove", 4, "OnStudentPageMove"},
      {"SysHighLvSwitchEvent", "OnClickSwitchButton", {}, "OnClickSwitchButton SysHighLvSwitchEvent"},
      {"SysSettingsEvent", "OnClickTopTableSetting", {}, "OnClickTopTableSetting 0"},
      {"SysSettingsEvent", "OnMusicSliderChange", 0.5f, "OnMusicSliderChange 0.5"},
      {"SettingSoundTip", "OnPress", true, "OnPress true"},
      {"ModeSelectEvevt", "OnSlider", 3, "OnSlider 3"},
      {"MainUIButtonEvent", "OnCompose", {}, ""},
      {"CloseDelay", "Update", {}, ""},
      {"BusinessCardEditorEvent", "OnSubmitMoodMessage", "", "OnSubmitMoodMessage "},
      {"GuildRenameUIEvent", "OnConfirmCallBack", true, "OnConfirmCallBack"},
      {"ShopMainUIEvent", "OnMovePage", 5, "OnMovePage"},
      {"ExclusiveShopUIEvent", "OnMovePage", "next", "OnMovePage next"},
      {"WardrobeBtnEvent", "OnMovePage", 2, "OnMovePage 2"},
      {"BuyMallItemScript", "OnBuyImm", {}, "OnBuyImmv"},
      {"RechargeEvent", "OnClickRecrod", {}, "OnOnClickRecrod"},
      {"SendPresentBtnEvent", "OnShopBuyTimeSeven", true, "OnShopBuyTimeSeven"},
      {"ConstellationSwapEvent", "OnScrollBar", 3, "OnScrollBar"},
  };
  for (auto& each : cases) {
    auto& object = open(*ClassRegistry::find(each.screen));
    // Throws away the calls made while opening, such as Awake, so that the comparison covers the
    // message alone.
    take();
    object.send(each.message, each.value);
    EXPECT_EQ(take(), each.heard) << each.screen;
  }
}

TEST_F(FeatureScreens, LetAReplacedExecuteEventHearWhatGoesThroughIt) {
  // The replacement gets the component and the pending call, makes that call itself and then notes
  // `executed`. The order in the list thus shows that the script's function ran inside the
  // replacement and not beside it.
  lua(R"(Host.replace(Host.LuaBehaviour, 'ExecuteEvent', function(screen, call)
    call(screen.luaClass)
    heard[#heard + 1] = 'executed'
  end))");
  const std::pair<const char*, const char*> cases[] = {{"RechargeEvent", "OnClose"}, {"ItemRewardEventScript", "OnReward"},
                                                       {"CameraTwoFingerScale", "On_PinchIn"},
                                                       {"SdkCallbackMessage", "QUENBY_NOTIFICATION_LOGIN"}};
  for (auto& [screen, message] : cases) {
    auto& object = open(*ClassRegistry::find(screen));
    take();
    object.send(message, "value");
    EXPECT_EQ(take(), message + std::string(";executed"));
  }
}

}  // namespace
}  // namespace dance
