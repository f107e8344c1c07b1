// Messages that reach script functions by name, and the developers' screen of buttons.
#include "luahost/script_messages.h"

#include "engine/drawing/input.h"
#include "engine/drawing/window.h"
#include "engine/engine.h"
#include "engine/system_facts.h"
#include "luahost/lua_mgr.h"
#include "script.h"
#include "tools/checks/lua_gui_test.h"

namespace dance {
namespace {

// Script objects here are plain tables made by a callable LuaGUITest, so each component gets its
// own table with its own name. Whatever a script function hears is appended to the global heard,
// and take() returns that text and empties it, so each check sees only what happened since the
// last one.
class ScriptMessages : public testing::Test {
 protected:
  void SetUp() override {
    LuaHost::Instance();
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    lua(R"(heard = ''
      function take() local s = heard heard = '' return s end
      LuaGUITest = setmetatable({}, {__call = function() return {
        CS_LUA_MSG_BRIDGE = function(self, name, value) heard = heard .. self.name .. name .. tostring(value) .. ' ' end,
        Go = function(self) heard = heard .. 'pressed' .. self.name error('broken') end} end}))");
    SceneObject* above = nullptr;
    // Builds the chain a > b > c. Only a and c get the component, so a message sent to b alone
    // finds no receiver, while one sent down from a or up from c must pass b to reach the far end.
    for (const char* name : {"a", "b", "c"}) {
      above = &SceneObject::create(name, above);
      setGlobal(name, above);
      if (*name != 'b') above->add<LuaGUITest>().scriptEnv.Set("name", name);
    }
    engine_log::messages().add(listener);
  }
  void TearDown() override {
    // The handler captures this, so it must leave the log before the fixture is destroyed.
    engine_log::messages().remove(listener);
    Engine::clear();
    vm::close();
  }
  int errors = 0;
  const Event<void(std::string, std::string, LogType)>::Handler listener = [this](std::string, std::string, LogType type) { errors += type == LogType::Error; };
};

TEST_F(ScriptMessages, ReachScriptFunctionsUpAndDown) {
  // The first case also sets the globals M and S, which the later ones use, so it must stay first.
  // A parameter that is left out arrives as nil: sending 'F' to a gives "aFnil ".
  const struct {
    const char *code, *heard;
    int errors;
  } cases[] = {
      {"M, S = CS2LuaMsgBridge, SendMessageOptions M.SendLuaMessage(a, 'F')", "aFnil ", 0},
      {"M.SendLuaMessage(a, 'F', 1)", "aF1 ", 0},  // a number is a parameter, though it could name an option
      {"M.SendLuaMessage(a, 'F', S.DontRequireReceiver) M.SendLuaMessage(a, 'F', 'x', S.RequireReceiver)", "aFnil aFx ", 0},
      {"M.SendLuaMessage(b, 'F', 'x')", "", 1},
      {"M.SendLuaMessage(b, 'F', 'x', S.DontRequireReceiver) M.SendLuaMessage(b, 'F', S.DontRequireReceiver)", "", 0},
      {"M.BroadcastLuaMessage(a, 'F', 'x')", "aFx cFx ", 0},
      {"M.SendLuaMessageUpwards(c, 'F', 'x')", "cFx aFx ", 0},
  };
  for (auto& c : cases) {
    errors = 0;
    EXPECT_EQ(lua(c.code), "");
    EXPECT_EQ(lua("return take()"), c.heard) << c.code;
    EXPECT_EQ(errors, c.errors) << c.code;
  }
}

TEST_F(ScriptMessages, ButtonsCallScriptFunctions) {
  window::open(320, 180, false);
  systemFacts.screenWidth = 320, systemFacts.screenHeight = 180;
  auto& screen = *SceneObject::find("/a")->component<LuaGUITest>();
  // The script table has Go but no None, so pressing the first button must leave no trace in
  // heard.
  for (const char* name : {"None", "Go"}) {
    auto test = make<LuaGUITest::TestFunc>();
    test->BtnName = test->LuaFuncStr = name;
    screen.TestFuncs.push_back(test);
  }
  setGlobal("screen", &screen);
  lua("Host.replace(Host.LuaGUITest, 'GetLuaScript') screen:InitLuaFunc()");
  Engine::runFrame(0.01);
  for (const Vector2 place : {Vector2{50, 155}, Vector2{50, 55}, Vector2{50, 105}}) {  // on the two buttons, and between them
    // A frame runs between press and release, and two more after it, so each click is complete
    // before the next begins.
    Engine::runFrame(0.01);
    input.press(-1, place);
    Engine::runFrame(0.01);
    input.release(-1, place);
    for (int i = 0; i < 2; ++i) Engine::runFrame(0.01);
  }
  input = {};
  // Three clicks leave one entry: Go notes the press before it raises its error, and the other two
  // places add nothing.
  EXPECT_EQ(lua("return take()"), "presseda");
}

}  // namespace
}  // namespace dance
