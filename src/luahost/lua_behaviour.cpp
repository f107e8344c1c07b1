/*
 * Ties the life of a scene component to one Lua table. Awake registers the component and, if the
 * manager is ready, runs Init, which creates the table, fills in the injections and takes over the
 * script's functions. After that the engine's calls go to those functions, and one that is not set
 * is skipped. OnDestroy lets the script finish, unregisters the component and releases the script
 * side through LuaDispose. An empty `scriptEnv` means that there is no instance yet or no longer.
 */
#include "luahost/lua_behaviour.h"

#include "engine/engine.h"
#include "luahost/lua_mgr.h"
#include "luahost/new_script_object.h"

namespace dance {

LuaBehaviour::LuaBehaviour() { HOTFIX_NEW(); }
LuaBehaviour::~LuaBehaviour() = default;

std::string LuaBehaviour::GetLuaScript() { HOTFIX(GetLuaScript); return luaScript; }
void LuaBehaviour::InitLuaFunc() { HOTFIX(InitLuaFunc); }
void LuaBehaviour::OnDestroyLuaFunc() { HOTFIX(OnDestroyLuaFunc); }
void LuaBehaviour::Dispose() { HOTFIX(Dispose); }
LuaTableRef LuaBehaviour::get_luaClass() { HOTFIX(get_luaClass); return scriptEnv; }
std::string LuaBehaviour::GetLuaScriptTypeName() { HOTFIX(GetLuaScriptTypeName); return GetLuaScript(); }
void LuaBehaviour::InitFromLuaGet() { HOTFIX(InitFromLuaGet); InitFromLua(GetLuaScript()); }
void LuaBehaviour::InitFromLua(std::string luaClassName) {
  HOTFIX(InitFromLua, luaClassName);
  // Init asks GetLuaScript for the name, so an override of that method wins over this argument.
  // After a first successful start the name changes here but no second instance is made.
  luaScript = std::move(luaClassName);
  Init();
}

void LuaBehaviour::Init() {
  HOTFIX(Init);
  const std::string name = GetLuaScript();
  // An empty name leaves the flag unset, so InitFromLua can still start the component later.
  if (m_bInited || name.empty()) return;
  luaScript = name;
  // Set before any script code runs, so a constructor that leads back to Init doesn't create a
  // second instance. It also stays set when the creation fails, so there is no second try.
  m_bInited = true;

  const Handle<LuaBehaviour> here = this;
  const LuaTableRef instance = newScriptObject(name);
  if (!here || !instance) return;  // the constructor may have destroyed the component
  scriptEnv = instance;

  // These functions are read before OnInitLuaMono runs, so they are those of the script class. Functions that OnInitLuaMono
  // adds are only found by InitLuaFunc, where subclasses bind theirs.
  const std::pair<const char*, LuaFunctionRef*> functions[] = {{"Awake", &luaAwake},
                                                               {"Start", &luaStart},
                                                               {"OnEnable", &luaOnEnable},
                                                               {"OnDisable", &luaOnDisable},
                                                               {"OnDestroy", &luaOnDestroy},
                                                               {"OnApplicationFocus", &luaOnApplicationFocus},
                                                               {"ReceiveMessage", &luaReceiveMessage},
                                                               {"CS_LUA_MSG_BRIDGE", &luaCS_LUA_MSG_BRIDGE}};
  // Keeps the order of the table above, as the loop below pairs the two by index. The fields
  // themselves stay empty until then, so an engine call that arrives during OnInitLuaMono doesn't
  // reach a script that is half set up.
  AnyList made;
  for (auto& [function, field] : functions) made.push_back(scriptEnv.Get<Any>(function));
  // Read before the injections are written, so an injection with the same name can't take its
  // place.
  const Any init = scriptEnv.Get<Any>("OnInitLuaMono");

  for (const auto& injection : std::vector(injections)) {  // scripts may change the list meanwhile
    if (!injection) continue;
    // The scene object wins over the text. With neither, nothing is written and the value from the
    // script class remains.
    if (injection->value)
      scriptEnv.Set(injection->name, injection->value);
    else if (!injection->strParam.empty())
      scriptEnv.Set(injection->name, injection->strParam);
  }
  // Anything but a function under this name is passed over. The script gets the component itself
  // as the second argument.
  if (auto* function = init.exactly<LuaFunctionRef>()) (*function)(scriptEnv, this);
  if (!scriptEnv) return;  // the script has destroyed its component

  for (std::size_t i = 0; i < made.size(); ++i) *functions[i].second = made[i].to<LuaFunctionRef>();
  InitLuaFunc();
  // Called from here and not from the component's Awake, so the script gets its Awake even if Init
  // comes later. It is last, when the handlers of subclasses are bound too.
  if (luaAwake) luaAwake(scriptEnv);
}

// The order matters: the handlers go first, so no engine call reaches the script any more; the two
// hooks then run while the table still exists; the table goes last. The init flag stays set, so a
// disposed component doesn't start again.
void LuaBehaviour::LuaDispose() {
  HOTFIX(LuaDispose);
  luaAwake = luaStart = luaOnEnable = luaOnDisable = luaOnApplicationFocus = luaReceiveMessage = luaCS_LUA_MSG_BRIDGE =
      luaOnDestroy = {};
  OnDestroyLuaFunc();
  Dispose();
  scriptEnv = {};
}

void LuaBehaviour::ReceiveMessage(Any obj) {
  HOTFIX(ReceiveMessage, obj);
  // Any other payload is silently ignored, as is a message to a script without this function.
  if (auto* message = obj.object<LuaMessageParam>(); message && luaReceiveMessage)
    luaReceiveMessage(scriptEnv, message->luaFuncName, message->param);
}
void LuaBehaviour::CS_LUA_MSG_BRIDGE(Any obj) {
  HOTFIX(CS_LUA_MSG_BRIDGE, obj);
  if (auto* message = obj.object<LuaMessageParam>(); message && luaCS_LUA_MSG_BRIDGE)
    luaCS_LUA_MSG_BRIDGE(scriptEnv, message->luaFuncName, message->param);
}
void LuaBehaviour::ExecuteEvent(LuaFuncParamLuaTable1 function) {
  HOTFIX(ExecuteEvent, function);
  if (function) function(scriptEnv);
}

void LuaBehaviour::Awake() {
  HOTFIX(Awake);
  LuaMgr::get_Instance()->AddLuaBehaviour(this);
  // If the manager isn't ready, the component stays registered but without a script until
  // something else calls Init.
  if (LuaBehaviourMgr::get_Instance()->m_IsInit) Init();
}
void LuaBehaviour::Start() { HOTFIX(Start); if (luaStart) luaStart(scriptEnv); }
// An enable that comes before Init finds no handler and is not repeated afterwards.
void LuaBehaviour::OnEnable() { HOTFIX(OnEnable); if (luaOnEnable) luaOnEnable(scriptEnv); }
void LuaBehaviour::OnDisable() { HOTFIX(OnDisable); if (luaOnDisable) luaOnDisable(scriptEnv); }
void LuaBehaviour::OnApplicationFocus(bool focus) {
  HOTFIX(OnApplicationFocus, focus);
  if (luaOnApplicationFocus) luaOnApplicationFocus(scriptEnv, focus);
}
// The script's function runs while its table and handlers are still there. If Init never ran, that
// step is skipped and the rest does no harm.
void LuaBehaviour::OnDestroy() {
  HOTFIX(OnDestroy);
  // A failing script must not keep the component's script side alive.
  if (luaOnDestroy) guardCallback(*this, [&] { luaOnDestroy(scriptEnv); });
  LuaMgr::get_Instance()->RemoveLuaBehaviour(this);
  LuaDispose();
}

MEMBERS(LuaMessageParam) { return {FIELD(luaFuncName), FIELD(param), CONSTRUCTOR(std::string, Any)}; }
MEMBERS(LuaParamInjection) { return {FIELD(name), FIELD(value), FIELD(strParam), CONSTRUCTOR()}; }
MEMBERS(LuaBehaviour) {
  return {FIELD(luaScript), FIELD(injections), FIELD(scriptEnv), READONLY(luaClass), METHOD(GetLuaScriptTypeName),
          METHOD(InitFromLua), METHOD(InitFromLuaGet), OVERLOAD(Init), METHOD(ReceiveMessage), METHOD(CS_LUA_MSG_BRIDGE),
          METHOD(LuaDispose), HIDDEN(Awake), METHOD(Start), HIDDEN(OnEnable), HIDDEN(OnDisable), HIDDEN(OnApplicationFocus),
          HIDDEN(OnDestroy), HIDDEN(GetLuaScript), HIDDEN(InitLuaFunc), HIDDEN(OnDestroyLuaFunc), HIDDEN(Dispose),
          HIDDEN(ExecuteEvent), HIDDEN_FIELD(luaAwake), HIDDEN_FIELD(luaStart), HIDDEN_FIELD(luaOnEnable),
          HIDDEN_FIELD(luaOnDisable), HIDDEN_FIELD(luaOnApplicationFocus), HIDDEN_FIELD(luaReceiveMessage),
          HIDDEN_FIELD(luaCS_LUA_MSG_BRIDGE), HIDDEN_FIELD(luaOnDestroy), HIDDEN_FIELD(m_bInited), HOST_CONSTRUCTOR};
}

}  // namespace dance
