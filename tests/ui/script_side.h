// The scripts that controls talk to. They write down, word by word, what they are told.
#pragma once
#include "engine/engine.h"
#include "script.h"

namespace dance {

/// Defines what controls ask the scripts for, and say(word), which writes down what the scripts are told.
inline void startScriptSide() {
  vm::close();
  lua(R"(
    heard = {}
    function say(word) heard[#heard + 1] = word end
    local loader = {GetDefaultIniFloat = function() return 0.5 end, GetMessageTxt = function(_, id) return 'text ' .. id end}
    local guide = {IsPlayingGuide = function() return guided or false end}
    local boxes = {CreateMessageIdBoxOnlyOk = function(_, id) say('box' .. id) end,
                   CreateTipIdBox = function(_, id) say('tip' .. id) end, CreateTipBox = function(_, text) say(text) end}
    package.preload['Lua.Loader.LuaClassMgr'] = function()
      LuaClassMgr = {GetDataLoader = function() return loader end, GetNoviceGuideMgr = function() return guide end,
                     GetMessageBox = function() return boxes end}
    end)");
}

struct ScriptSide : testing::Test {
  void SetUp() override { startScriptSide(); }
  void TearDown() override {
    Engine::clear();
    vm::close();
  }
  static std::string take() { return lua("local all = table.concat(heard, ' ') heard = {} return all"); }
  static void wait(int eighths) {
    while (eighths--) Engine::runFrame(0.125);
  }
};

/// Writes down the messages that its object gets.
class TestHearer : public Component {
  PLAIN_CLASS(TestHearer, Component)
 public:
  bool receive(std::string_view message, const Any& value) override {
    const auto* flag = value.exactly<bool>();
    lua("say('" + owner().get_name() + std::string(message) + (flag ? *flag ? "+" : "-" : "") + "')");
    if (message == "End") SceneObject::destroyAtOnce(&owner());
    return true;
  }
};
inline MemberList TestHearer::members() { return {}; }

}  // namespace dance
