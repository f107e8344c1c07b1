/*
 * Drives components whose behaviour lives in a Lua class, and the host functions around them:
 * calls by name, replaced methods and module loading. A component made while m_IsInit is false
 * waits until InitLuaBehaviour releases it; afterwards it starts at once. The Lua class notes what
 * is called in the global seen, and take() returns and empties that note, so each check sees what
 * happened since the last one.
 */
#include "engine/engine.h"
#include "heard_log.h"
#include "luahost/lua_behaviour_update.h"
#include "luahost/lua_mgr.h"
#include "script.h"

namespace dance {
namespace {

// A component with one script function of its own beside those of its base class. Its methods
// begin with HOTFIX and are listed in MEMBERS, which is how a script can put its own function in
// their place.
class TestPanel : public LuaBehaviourAll {
  CLASS(TestPanel, LuaBehaviourAll)
 public:
  TestPanel() { HOTFIX_NEW(); }
  void OnClose() { HOTFIX(OnClose); ExecuteEvent(close); }
  // Destroys the object while one of its own methods is running, so nothing may touch the
  // component after this call.
  void Leave() { HOTFIX(Leave); SceneObject::destroyAtOnce(&owner()); }

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "TestPanel"; }
  // The base binds the functions that all such components share; without that call just OnClose
  // would reach the script.
  void InitLuaFunc() override { HOTFIX(InitLuaFunc); Super::InitLuaFunc(); bind(close, "OnClose"); }

 private:
  LuaFuncParamLuaTable1 close;
};
MEMBERS(TestPanel) {
  return {METHOD(OnClose), METHOD(Leave), HIDDEN(GetLuaScript), HIDDEN(InitLuaFunc), BASE_CALL(GetLuaScript),
          BASE_CALL(InitLuaFunc), HOST_CONSTRUCTOR};
}

class ScriptComponents : public testing::Test {
 protected:
  void SetUp() override {
    // The manager outlives a test, so the flag is set back by hand; otherwise the components of
    // WaitForTheMainLoopAndForwardCalls would not wait.
    LuaBehaviourMgr::get_Instance()->m_IsInit = false;
    LuaHost::Instance();
    lua("Host.replace(Host.LuaMgr, 'LuaDispose') Host.LuaMgr.Instance.bInitLuaBehaviourDone = false");  // as in a fresh start
    // Calling the class makes an instance that finds its functions through __index, so a test can
    // swap a function in TestPanel and existing instances follow. A component without an injected
    // title is noted as '?'.
    lua(R"(seen = ''
      function say(s) seen = seen .. s .. ' ' end
      function take() local s = seen seen = '' return s end
      TestPanel = setmetatable({}, {__call = function(class) return setmetatable({}, {__index = class}) end})
      for _, name in ipairs{'Awake', 'Start', 'OnEnable', 'Update', 'FixedUpdate', 'LateUpdate', 'OnClose', 'OnDestroy'} do
        TestPanel[name] = function(self) say((self.title or '?') .. '.' .. name) end
      end
      function TestPanel:OnInitLuaMono(component) self.component = component say(tostring(component)) end
      function TestPanel:CS_LUA_MSG_BRIDGE(name, value) say(name .. value) end)");
  }
  void TearDown() override {
    // Destroying the components calls OnDestroy in their scripts, so the engine has to be cleared
    // while the VM is still open.
    Engine::clear();
    vm::close();
  }
  TestPanel& panel(const char* title) {
    // The component is added before it has its injections, yet Awake already reads the title. The
    // guard lives until the function returns and so holds the start back until the injections are
    // set.
    const Engine::Building all;
    auto& component = SceneObject::create("Panel").add<TestPanel>();
    auto injection = make<LuaParamInjection>();
    injection->name = "title";
    injection->strParam = title;
    component.injections = {injection};
    return component;
  }
  std::string take() { return lua("return take()"); }
};

TEST_F(ScriptComponents, WaitForTheMainLoopAndForwardCalls) {
  auto& a = panel("a");
  panel("b");
  // Destroyed while still waiting, this one must not turn up when the others are released.
  SceneObject::destroyAtOnce(&panel("gone").owner());
  Engine::runFrame(0.02);
  EXPECT_EQ(take(), "");
  LuaBehaviourMgr::get_Instance()->m_IsInit = true;
  // Releases the waiting components in the order of their creation. They get Awake but no OnEnable
  // or Start, unlike c, which is made afterwards and gets all three.
  LuaMgr::get_Instance()->InitLuaBehaviour();
  EXPECT_EQ(take(), "TestPanel a.Awake TestPanel b.Awake ");
  panel("c");
  EXPECT_EQ(take(), "TestPanel c.Awake c.OnEnable ");
  Engine::runFrame(0.02);
  EXPECT_EQ(take(), "c.Start a.FixedUpdate b.FixedUpdate c.FixedUpdate a.Update b.Update c.Update a.LateUpdate b.LateUpdate c.LateUpdate ");
  a.owner().send("OnClose");
  a.owner().send("CS_LUA_MSG_BRIDGE", Any(make<LuaMessageParam>("Say", 5)));
  SceneObject::destroyAtOnce(&a.owner());
  EXPECT_EQ(take(), "a.OnClose Say5 a.OnDestroy ");
}

TEST_F(ScriptComponents, MayEndInAnyOfTheirScriptsFunctions) {
  LuaBehaviourMgr::get_Instance()->m_IsInit = true;
  const HeardLog log;
  // The component destroys itself inside the named function, and that function must have been
  // called exactly once, with nothing logged. For OnDestroy the trigger is Engine::clear, and
  // Leave then destroys an object that is already going.
  for (const char* function : {"OnInitLuaMono", "Awake", "OnEnable", "Start", "Update", "LateUpdate", "OnDestroy"}) {
    // OnInitLuaMono is what normally stores self.component, so when it is the one replaced, the
    // component comes from the argument. The semicolon is needed: without it Lua would read the
    // parenthesis as a call of say's result.
    lua("name = '" + std::string(function) + "' usual = TestPanel[name] TestPanel[name] = function(self, component) say('end'); (self.component or component):Leave() end");
    SceneObject::create("Panel").add<TestPanel>();
    Engine::runFrame(0.02);
    Engine::clear();
    // gsub returns the new text and the number of replacements; select(2, ...) keeps the number.
    EXPECT_EQ(lua("return select(2, take():gsub('end', ''))"), "1") << function;
    lua("TestPanel[name] = usual");
  }
  EXPECT_EQ(log.lines, "");
}

TEST_F(ScriptComponents, ScheduleNamedActions) {
  LuaBehaviourMgr::get_Instance()->m_IsInit = true;
  // Instances are empty tables without any of the component functions, so take() returns nothing
  // but the scheduled actions.
  lua("TestPanel = setmetatable({}, {__call = function() return {} end})");
  auto& p = panel("a");
  setGlobal("p", &p);
  const auto frames = [&](int count) {
    for (; count > 0; --count) Engine::runFrame(0.25);
    return take();
  };
  lua("p:Run('tick', function() say('tick') end, 0, 0.5, false)"
      "p:RunOnce('once', function() say('once') p:RunOnce('once', function() say('again') end, 0, true) end, 0.5, false)"
      "p:RunUpdate('all', function() say('u') end)");
  EXPECT_EQ(frames(1), "u tick ") << "newest first; a time of 0 is due at once";
  // At 0.5 s 'all' and 'once' run. The action that 'once' adds under its own name is the newest,
  // so it leads the next frame, where 'tick' is due again, 0.5 s after its first run at 0.25 s.
  EXPECT_EQ(frames(2), "u once again u tick ");
  // A paused action still counts as present, while one that has run its single time is gone.
  EXPECT_EQ(lua("p:Pause('all') return p:IsHaveAction('once'), p:IsHaveAction('all'), p:IsHaveAction('')"), "false true false");
  EXPECT_EQ(frames(2), "tick ");
  lua("p:Resume('all') p:RunUpdate('stop', function() say('stop') p:UnscheduleAll() end)");
  // Being newest, 'stop' runs first and removes the rest before 'all' or 'tick' get their turn in
  // that same frame.
  EXPECT_EQ(frames(2), "stop ");
}

TEST_F(ScriptComponents, TakeTheirTurnsWhateverFailsInEachFrame) {
  LuaBehaviourMgr::get_Instance()->m_IsInit = true;
  lua("TestPanel = setmetatable({}, {__call = function() return {Update = function() error 'an accident' end} end})");
  setGlobal("p", &panel("a"));
  // Newest first means that 'fail' raises its error before 'leave' is reached, and the script's
  // Update fails as well; 'leave' has to run all the same.
  lua("p:RunOnce('leave', function() say('leave') end, 0, true) p:RunUpdate('fail', function() error 'an accident' end)");
  Engine::runFrame(0.25);
  EXPECT_EQ(take(), "leave ");
}

TEST_F(ScriptComponents, HostCallsScriptsByName) {
  lua("Tool = {GetInstance = function() return {Add = function(self, a, b) return a + b, 'x' end} end, Twice = function(a) return 2 * a end}");
  const auto first = [](const std::optional<AnyList>& results) { return results ? results->at(0).as<int>() : -1; };
  // With false the function is called on the object from GetInstance, which becomes self; with
  // true, as for Twice, it is called with the arguments alone. Add returns two values and the
  // first is compared.
  EXPECT_EQ(first(LuaMgr::CSCallLua("Tool", "Add", false, {1, 2})), 3);
  EXPECT_EQ(first(LuaMgr::CSCallLua("Tool", "Twice", true, {4})), 8);
  EXPECT_EQ(first(LuaMgr::CSCallLua("Tool", "None", false, {})), -1);
  EXPECT_EQ(first(LuaMgr::CSCallLua("NoTool", "None", false, {})), -1);
  int sum = 7;
  LuaMgr::CSCallLuaAs<int>("Tool", "None", false, sum, {});
  // A failed call leaves the variable as it was, so a caller can fill in a default beforehand.
  EXPECT_EQ(sum, 7);
  LuaMgr::CSCallLuaAs<int>("Tool", "Add", false, sum, {1, 2});
  EXPECT_EQ(sum, 3);
}

TEST_F(ScriptComponents, AReplacementMustAnswerTheOneObject) {
  // The global gone is not set yet, so this replacement answers the real manager and the component
  // is made as usual.
  lua("local m = Host.LuaMgr.Instance Host.replace(Host.LuaMgr, 'get_Instance', function() return gone or m end)");
  panel("kept");
  const HeardLog log;
  lua("gone = false Host.replace(Host.LuaMgr, 'get_Instance', function() end)");
  panel("lost");
  // When the host makes the call, the missing answer ends up in the log and the test goes on; when
  // a script makes it, as in the last check, the script gets the error.
  EXPECT_TRUE(log.has("a replacement of get_Instance answers nothing")) << log.lines;
  lua("Host.replace(Host.LuaMgr, 'get_Instance')");
  lua("Host.replace(Host.CrashHandler, 'GetInstance', function() end)");
  EXPECT_EQ(lua("return pcall(Host.CrashHandler.GetInstance)"), "false a replacement of GetInstance answers nothing");
}

TEST_F(ScriptComponents, HaveTheirObjectWhenAScriptTakesOverTheConstructor) {
  LuaBehaviourMgr::get_Instance()->m_IsInit = true;
  // The constructor's replacement can already reach the scene object. It disables the component
  // and calls Init itself, so Awake is heard but OnEnable is not.
  lua("Host.replace(Host.TestPanel, '.ctor', function(self) say(self.sceneObject.name) self.enabled = false self:Init() end)");
  SceneObject::create("Panel").add<TestPanel>();
  EXPECT_EQ(take(), "Panel TestPanel ?.Awake ");
}

TEST_F(ScriptComponents, HostFindsModules) {
  auto& host = LuaHost::Instance();
  std::map<std::string, std::string> modules{{"Lua/A.b.lua", "return ..."}, {"Lua/Bad.lua", "x x"}, {"Lua/Needy.lua", "require 'Lua.Bad'"},
                                             {"Lua/Circle.lua", "require 'Lua.Circle'"}};
  host.AddModuleLoader([&](std::string& path) -> std::optional<Bytes> {
    // Taking the entry out means a second request for the same file finds nothing. Needy is
    // required twice below and must give the same error both times, so the host cannot depend on
    // reading a file again.
    const auto module = modules.extract(path);  // each module is found only once, as on a phone
    if (!module) return std::nullopt;
    return Bytes(module.mapped().begin(), module.mapped().end());
  });
  lua("Host.LuaMgr.Instance:LuaDispose()");  // refused: a script can't end its own VM
  // Dots in a module name become slashes and # becomes a dot, so Lua.A#b is read from Lua/A.b.lua.
  // The module returns its own argument, the name it was required by.
  EXPECT_EQ(lua("return require 'Lua.A#b'"), "Lua.A#b");
  for (auto* module : {"Needy", "Bad", "Needy"}) {
    const std::string said = lua(std::string("require 'Lua.") + module + "'");
    EXPECT_NE(said.find("error loading module Lua.Bad from CustomLoader, Lua/Bad.lua:1"), said.npos) << module << ": " << said;
  }
  EXPECT_NE(lua("require 'Lua.Circle'").find("module Lua.Circle needs itself"), std::string::npos);
  EXPECT_NE(lua("require 'os.none'").find("\n\tno such file 'os/none.lua' in CustomLoaders!"), std::string::npos);
  EXPECT_EQ(lua("return type(require 'socket'.tcp), type(require 'socket.core'.udp)"), "function function");
  EXPECT_EQ(lua("local f = function() return x end setfenv(f, {x = 3}) return f(), getfenv(f).x, x"), "3 3 nil");
  // Level 1 is the running function. After the switch its globals come from the new table, so
  // getfenv has to be in there too; outside the function the old globals are unchanged.
  EXPECT_EQ(lua("local f = function() setfenv(1, {x = 3, getfenv = getfenv}) return x, getfenv(1).x end local a, b = f() return a, b, getfenv(1) == _G, x"),
            "3 3 true nil");
  EXPECT_EQ(lua("local f = function() return x end return pcall(setfenv, 0, {}), setfenv(f, {x = 3})()"), "false 3");
  const auto results = host.RunChunk("return 1, 1.5, 'a', nil, {}");
  // The nil in the middle keeps its place, so there are five results, and integers and floats stay
  // different types.
  ASSERT_EQ(results.size(), 5u);
  EXPECT_TRUE(results[0].exactly<std::int64_t>() && results[1].exactly<double>() && results[4].exactly<LuaTableRef>());
  EXPECT_THROW(host.RunChunk("error('x')"), ScriptError);
  const auto globals = host.Globals();
  EXPECT_THROW(globals.Get<int>("none"), ScriptError);
  host.Dispose();
}

}  // namespace
}  // namespace dance
