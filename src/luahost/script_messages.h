// Calls script functions by name on whatever script components a scene object has. There are also a few small classes that do
// nothing without scripts.
#pragma once
#include "engine/scene_object.h"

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

}  // namespace dance
