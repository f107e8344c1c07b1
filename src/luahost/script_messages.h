// Calls script functions by name on whatever script components a scene object has. There are also a few small classes that do
// nothing without scripts.
#pragma once
#include "luahost/lua_behaviour.h"

namespace dance {

ENUM(SendMessageOptions, RequireReceiver, DontRequireReceiver);

struct CS2LuaMsgBridge {
  CLASS(CS2LuaMsgBridge, void)
 public:
  static constexpr std::string_view CS_LUA_MSG_BRIDGE = "CS_LUA_MSG_BRIDGE";

#define MESSAGES(name)                                                                                   \
  static void name(SceneObject* go, std::string luaFuncName);                                            \
  static void name(SceneObject* go, std::string luaFuncName, SendMessageOptions options);                \
  static void name(SceneObject* go, std::string luaFuncName, Any parameter);                             \
  static void name(SceneObject* go, std::string luaFuncName, Any parameter, SendMessageOptions options);
  MESSAGES(SendLuaMessage)
  MESSAGES(BroadcastLuaMessage)
  MESSAGES(SendLuaMessageUpwards)
#undef MESSAGES
};

/// Empty here: scripts add everything that it does.
class DynamicScriptMgr : public Object {
  CLASS(DynamicScriptMgr, Object)
 public:
  DynamicScriptMgr() { HOTFIX_NEW(); }
  static DynamicScriptMgr* GetInstance();
};

/// A boot scene may send the click on its error box's button here. Nothing happens until a script replaces OnClickOkButton.
class LuaCodeUIEvent : public Component {
  CLASS(LuaCodeUIEvent, Component)
 public:
  LuaCodeUIEvent() { HOTFIX_NEW(); }
  void OnClickOkButton(SceneObject* go) { HOTFIX(OnClickOkButton, go); }
};

/// A button per script function, for developers.
class LuaGUITest : public LuaBehaviour {
  CLASS(LuaGUITest, LuaBehaviour)
 public:
  class TestFunc : public Record {
    CLASS(TestFunc, Record)
   public:
    TestFunc() { HOTFIX_NEW(); }
    std::string BtnName, LuaFuncStr;
    LuaFuncParamLuaTable1 LuaFunc;
  };
  LuaGUITest() { HOTFIX_NEW(); }
  std::vector<Shared<TestFunc>> TestFuncs;
  void OnGUI() override;

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "LuaGUITest"; }
  void InitLuaFunc() override;
};

}  // namespace dance
