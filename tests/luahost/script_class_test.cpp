/*
 * Tests script classes given as a table of rows, each with its fields, handlers and hooks, some on
 * top of a native C++ class. show makes a component of a row's class and leaves it in the Lua
 * global screen, and Lua classes note in seen what reaches them. The tests cover forwarding,
 * replacement by scripts, the options a row can have, and objects that are destroyed while they
 * are still being made.
 */
#include "luahost/script_class.h"

#include "engine/engine.h"
#include "luahost/lua_mgr.h"
#include "script.h"

namespace dance {
namespace {

ENUM(ETestTab, None, First, Second);

/// The few native methods of a script class that is otherwise a row.
class TestSwitches : public LuaBehaviour {
  CLASS(TestSwitches, LuaBehaviour)
 public:
  // Grows with every TestSwitches component that wakes, so the tests compare it with Count() and
  // not with a fixed number.
  inline static int count = 0;
  static int Count() { HOTFIX_STATIC(Count); return count; }
  // HOTFIX stands first in the body so that a script's replacement answers instead of the rest:
  // Twice(4) is 8 here and 12 once a script triples it.
  int Twice(int n) { HOTFIX(Twice, n); return 2 * n; }
  // A script that wants its handlers to work calls InitFromLuaGet first, as the OnSwitch case
  // does.
  void Awake() override { HOTFIX(Awake); ++count; }  // instead of the base's Awake, so there is no script instance yet
};
MemberList TestSwitches::members() { return {METHOD(Count), METHOD(Twice), HIDDEN(Awake), FIELD(count)}; }

// Some rows stand before the row that they extend, as can happen when the two are in different files.
const ScriptClass screens[] = {
    {.name = "TestSoundEvent",
     .base = extends("TestSettingsEvent"),
     .fields = {{"volume", 0.5f}},
     .handlers = {"OnMute", on("OnTest").calls("PlayTest"), on("OnTopTab").passesField("eType")}},
    {.name = "TestSettingsEvent",
     .fields = {{"eType", ETestTab::None}, {"target", Handle<SceneObject>()}, {"title", "none"}},
     .handlers = {"OnClose", on("OnSlider").takes(Arg::Float)},
     .hooks = {"OnClickOpenWall"}},
    {.name = "TestWatchEvent", .script = "TestClockEvent", .base = extends<LuaBehaviourUpdate>()},
    {.name = "TestAnyEvent", .script = nullptr},
    {"TestAssistLogic"},
    {.name = "TestBadge", .script = nullptr, .base = extends("TestCountTip")},
    {.name = "TestCountTip", .base = extends<LuaBehaviourAll>(), .hooks = {hook("GetCount").answers(0)}},
    {.name = "TestSdkMessage", .handlers = {on("OnLoginDone").takes(Arg::Int, Arg::Text), on("OnOrder").takes(Arg::Int, Arg::Any)}},
    {.name = "TestCollege", .fields = {hidden("page", -1)}, .handlers = {on("OnPageMove").takes(Arg::Int).passesNothing()}},
    {.name = "TestSwitchRow",
     .base = extends<TestSwitches>(),
     .handlers = {on("OnSwitch").passesSelf(), on("Answer").keptIn("luaOnAnswer")}},
    {.name = "TestTaskPages", .fields = {{"roots", std::vector<Handle<SceneObject>>()}, {"ids", std::vector<int>(2)}}},
    {.name = "TestTarget",
     .fields = {{"Type", ETestTab::Second}},
     .hooks = {hook("GetType").answersField("Type"), hook("CanOpen").answers(true), hook("OnReturn").onClass()}},
    {.name = "TestBack", .handlers = {on("OnBack").then([](LuaBehaviour& screen) { screen.set_enabled(false); })}},
};

class ScriptClasses : public testing::Test {
 protected:
  void SetUp() override {
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    // say counts its arguments with select, so a nil is noted too, as in "OnOrder 7 nil". The
    // class all makes a function for any name that starts with On and a capital; OnInitLuaMono and
    // names ending in "able" are left out, so that merely showing a screen does not fill seen.
    lua(R"(seen = ''
      function say(...)
        local texts = {...}
        for i = 1, select('#', ...) do texts[i] = tostring(texts[i]) end
        seen = seen .. table.concat(texts, ' ') .. ';'
      end
      local function class(members) return setmetatable({}, {__call = function() return setmetatable({}, {__index = members}) end}) end
      -- a script class that says each call that reaches it
      local all = class(setmetatable({}, {__index = function(_, name)
        if name:find('^On%u') and name ~= 'OnInitLuaMono' and not name:find('able$') then return function(self, ...) say(name, ...) end end
      end}))
      TestAssistLogic, TestCountTip, TestSdkMessage, TestCollege, TestSwitchRow, TestTaskPages, TestTarget, TestBack = all, all, all, all, all, all, all, all
      TestSettingsEvent = class{OnClose = function() say('close') end}
      TestSoundEvent = class{OnClose = function() say('close sound') end, OnSlider = function(self, v) say('slider', v) end,
        OnMute = function() say('mute') end, PlayTest = function() say('test') end, OnTopTab = function(self, tab) say('tab', tab) end}
      TestClockEvent = class{Update = function() say('tick') end})");
  }
  void TearDown() override {
    Engine::clear();
    vm::close();
  }
  // Each call overwrites screen, while the earlier objects stay in the scene until TearDown.
  SceneObject& show(const char* name) {
    auto& object = SceneObject::create(name);
    setGlobal("screen", object.add(*ClassRegistry::find(name)));
    return object;
  }
};

TEST_F(ScriptClasses, ForwardToTheScriptOfTheirName) {
  // The row of this class stands above the row it extends, so this also shows that a base given by
  // name is found later.
  auto& object = show("TestSoundEvent");
  for (const char* message : {"OnClose", "OnMute", "OnTest", "OnClickOpenWall"}) object.send(message, 1);
  object.send("OnSlider", 0.25f);
  EXPECT_EQ(lua("return seen"), "close sound;mute;test;slider 0.25;");
  EXPECT_EQ(lua("screen.volume = 1 screen.eType = 2 return screen.volume, screen.eType, screen.title, screen.target"), "1.0 Second none nil");
  // Sent without an argument: the handler passes the screen's own eType, set to 2 above, and the
  // script gets the number rather than the name.
  object.send("OnTopTab");
  EXPECT_EQ(lua("return seen:sub(-6)"), "tab 2;");
  // From here screen is the component of the clone, which must hold the values set on the
  // original.
  setGlobal("screen", object.clone().component<LuaBehaviour>());
  EXPECT_EQ(lua("return screen.volume, screen.eType, screen"), "1.0 Second TestSoundEvent");
  show("TestWatchEvent");
  Engine::runFrame(0.01);
  EXPECT_EQ(lua("return seen:sub(-5)"), "tick;");
  show("TestAnyEvent");
  EXPECT_EQ(lua("screen:InitFromLua('TestSoundEvent') return screen:GetLuaScriptTypeName()"), "TestSoundEvent");
}

TEST_F(ScriptClasses, AreReplacedEachByItself) {
  // OnClose is replaced on the base class and still applies to TestSoundEvent. It calls the bound
  // script function itself, so "close sound" comes before "mine".
  lua(R"(Host.replace(Host.TestSettingsEvent, {OnClickOpenWall = function(self, n) say('wall', n) end, OnClose = function(self) self.luaOnClose(self.luaClass) say('mine') end})
    Host.replace(Host.TestSoundEvent, 'InitLuaFunc', function(self) Host.base(Host.TestSoundEvent, 'InitLuaFunc')(self) say('init') end))");
  auto& object = show("TestSoundEvent");
  object.send("OnClickOpenWall", 5);
  object.send("OnClose");
  object.send("OnMute");  // the replacement of InitLuaFunc has not bound it
  object.send("OnSlider", 1.f);
  EXPECT_EQ(lua("return seen"), "init;wall 5;close sound;mine;slider 1.0;");
}

/// What each kind of row does when a script calls it.
TEST_F(ScriptClasses, DifferAsTheirRowsSay) {
  // TestBadge has no script, so it reports the one of the row it extends. TestSdkMessage turns 3.0
  // into the integer 3 and hands on a missing value as nil. TestCollege takes the 4 but passes
  // nothing on, and its hidden page reads as nil from outside, yet as -1 inside a replacement.
  // TestTarget answers with its field as a number, 2 for Second, and its OnReturn is called on the
  // class, without a self. TestBack tells the script first and then switches itself off.
  const struct {
    const char *screen, *code, *result;
  } cases[] = {
      {"TestAssistLogic", "return screen:GetLuaScriptTypeName(), seen", "TestAssistLogic "},
      {"TestBadge", "return screen:GetLuaScriptTypeName(), screen:GetCount()", "TestCountTip 0"},
      {"TestSdkMessage", "screen:OnLoginDone(3.0, 'ok') screen:OnOrder(7, true) screen:OnOrder(7) return seen", "OnLoginDone 3 ok;OnOrder 7 true;OnOrder 7 nil;"},
      {"TestCollege", "screen:OnPageMove(4) return seen, screen.page", "OnPageMove; nil"},
      {"TestCollege", "Host.replace(Host.TestCollege, 'OnPageMove', function(self, n) say(n, self.page) end) screen:OnPageMove(4) return seen", "4 -1;"},
      {"TestSwitchRow", "screen:InitFromLuaGet() screen:OnSwitch() return seen", "OnSwitch TestSwitchRow;"},
      {"TestSwitchRow", "return screen:Twice(4), Host.TestSwitchRow.Count() == Host.TestSwitchRow.count", "8 true"},
      {"TestSwitchRow",
       "Host.replace(Host.TestSwitchRow, {Twice = function(self, n) return 3 * n end, Count = function() return -1 end}) return screen:Twice(4), Host.TestSwitchRow.Count(), screen.luaOnAnswer",
       "12 -1 nil"},
      {"TestTaskPages", "return screen.roots.Count, screen.ids.Count, screen.ids[1]", "0 2 0"},
      {"TestTarget", "return screen:GetType(), screen:CanOpen(), Host.TestTarget.OnReturn()", "2 true"},
      {"TestTarget", "Host.replace(Host.TestTarget, {CanOpen = function() return false end, OnReturn = function(n) say('return', n) end}) Host.TestTarget.OnReturn(1) return screen:CanOpen(), seen", "false return 1;"},
      {"TestBack", "screen:OnBack() return seen, screen.enabled", "OnBack; false"},
  };
  // Replacements stay in force from one case to the next, so the plain cases of a class have to
  // stand before the case that replaces its methods.
  for (auto& [screen, code, result] : cases) {
    SCOPED_TRACE(code);
    // Emptied before show, so that a case's result holds nothing of the cases before it.
    lua("seen = ''");
    show(screen);
    EXPECT_EQ(lua(code), result);
  }
}

TEST_F(ScriptClasses, MayEndWhileTheyAreMade) {
  // The original is made before anything is replaced, so it stays whole and only its clones are
  // destroyed.
  auto &parent = SceneObject::create("Parent"), &original = show("TestBack");
  const std::size_t before = Engine::roots().size();
  // The clone's object is destroyed while its component is still being set up.
  lua("Host.replace(Host.TestBack, 'InitLuaFunc', function(self) GlobalFunction.DestroyObject(self.sceneObject, true) end)");
  // clone still returns an object that can be called, and giving it a parent has to do nothing.
  original.clone().setParent(&parent, false);
  EXPECT_TRUE(parent.children().empty()) << "what is gone does not come back into the tree";
  // Goes one step earlier, into the constructor, where enabled and transform must already work.
  // Here the component destroys itself, not its object, and clone has nothing whole to return, so
  // it throws.
  lua(R"(Host.replace(Host.TestBack, '.ctor', function(self)
    self.enabled = false
    seen = tostring(self.transform)
    GlobalFunction.DestroyObject(self, true)
  end))");
  EXPECT_THROW(original.clone(), std::exception);
  EXPECT_EQ(lua("return seen"), "Transform");
  // The count was taken with only the parent and the original as this test's roots, so a leftover
  // of either clone would show.
  EXPECT_EQ(Engine::roots().size(), before) << "nothing half-made stays";
}

// The list in the row is only a starting value that each component copies. Adding 5 to the first
// one's two ids makes three, and the second still starts with two.
TEST_F(ScriptClasses, HaveListsOfTheirOwn) {
  show("TestTaskPages");
  // first keeps hold of the component before the next show overwrites screen.
  lua("first = screen first.ids:Add(5)");
  show("TestTaskPages");
  EXPECT_EQ(lua("return first.ids.Count, screen.ids.Count"), "3 2");
}

}  // namespace
}  // namespace dance
