/*
 * Passes the name of a script function and an optional parameter to the script components of a
 * scene object, of its descendants or of its ancestors. The second macro writes out twelve static
 * entry points. Each first lets a script replacement take over, and otherwise fills in what its
 * caller left out and ends in send(). There, name and parameter are packed into one object that
 * travels under a fixed message name.
 */
#include "luahost/script_messages.h"

#include "luahost/lua_behaviour.h"

namespace dance {

// The overload with a parameter comes before the one with options: a number fits both, and must count as the parameter.
#define MESSAGES(name)                                                                       \
  OVERLOAD(name, SceneObject*, std::string), OVERLOAD(name, SceneObject*, std::string, Any), \
      OVERLOAD(name, SceneObject*, std::string, SendMessageOptions),                         \
      OVERLOAD(name, SceneObject*, std::string, Any, SendMessageOptions)
FACADE(CS2LuaMsgBridge) {
  return {HOST_CONSTRUCTOR, FIELD(CS_LUA_MSG_BRIDGE), MESSAGES(SendLuaMessage), MESSAGES(BroadcastLuaMessage),
          MESSAGES(SendLuaMessageUpwards)};
}
#undef MESSAGES
MEMBERS(DynamicScriptMgr) { return {METHOD(GetInstance), HOST_CONSTRUCTOR}; }
MEMBERS(LuaCodeUIEvent) { return {METHOD(OnClickOkButton), HOST_CONSTRUCTOR}; }

namespace {
// The common end of all the overloads. It works the same for each reach, and just passes that on
// to the scene object.
void send(SceneObject* go, const std::string& function, const Any& parameter, SendMessageOptions options,
          SceneObject::Reach reach) {
  // DontRequireReceiver excuses a missing receiver, not a missing object: a null `go` throws with
  // either option. The text names the function, as the caller may have got the name from data.
  if (!go) throw std::invalid_argument("there is no object to call " + function + " on");
  go->send(CS2LuaMsgBridge::CS_LUA_MSG_BRIDGE, make<LuaMessageParam>(function, parameter),
           options == SendMessageOptions::RequireReceiver, reach);
}
}  // namespace

// Four overloads for each name. Without options a receiver is required, and without a parameter an
// empty Any is sent. The replacement check comes first and gets just the arguments of the overload
// that was called, before any defaults are filled in.
#define MESSAGES(name, reach)                                                                                             \
  void CS2LuaMsgBridge::name(SceneObject* go, std::string luaFuncName) {                                                  \
    HOTFIX_STATIC(name, go, luaFuncName);                                                                                 \
    send(go, luaFuncName, {}, SendMessageOptions::RequireReceiver, reach);                                                \
  }                                                                                                                       \
  void CS2LuaMsgBridge::name(SceneObject* go, std::string luaFuncName, SendMessageOptions options) {                      \
    HOTFIX_STATIC(name, go, luaFuncName, options);                                                                        \
    send(go, luaFuncName, {}, options, reach);                                                                            \
  }                                                                                                                       \
  void CS2LuaMsgBridge::name(SceneObject* go, std::string luaFuncName, Any parameter) {                                   \
    HOTFIX_STATIC(name, go, luaFuncName, parameter);                                                                      \
    send(go, luaFuncName, parameter, SendMessageOptions::RequireReceiver, reach);                                         \
  }                                                                                                                       \
  void CS2LuaMsgBridge::name(SceneObject* go, std::string luaFuncName, Any parameter, SendMessageOptions options) {       \
    HOTFIX_STATIC(name, go, luaFuncName, parameter, options);                                                             \
    send(go, luaFuncName, parameter, options, reach);                                                                     \
  }
// The three names differ in nothing but the reach given here.
MESSAGES(SendLuaMessage, SceneObject::Reach::Self)
MESSAGES(BroadcastLuaMessage, SceneObject::Reach::Descendants)
MESSAGES(SendLuaMessageUpwards, SceneObject::Reach::Ancestors)
#undef MESSAGES

DynamicScriptMgr* DynamicScriptMgr::GetInstance() {
  // Checked before the static below, so a script that replaces this method can supply its own
  // object, and the host's one is then not made by this call.
  HOTFIX_STATIC(GetInstance);
  static const auto instance = make<DynamicScriptMgr>();
  return instance;
}

}  // namespace dance
