/*
 * Carries module loaders between C++ and Lua, looks after the components that wait for the script
 * main loop, and calls functions of script tables by name. AddLuaBehaviour collects components
 * until InitLuaBehaviour runs them in order; later ones are not collected. LuaDispose shuts the
 * collected components down before the script host. Both forms of CSCallLua return nothing when a
 * step of the lookup fails, and the one that starts from an instance ends in the one that takes a
 * table.
 */
#include "luahost/lua_mgr.h"

#include "engine/engine.h"

namespace dance {

/// loader(path) returns the module's text and the path. A loader that is a script function may leave the path out.
template <>
struct Type<ModuleLoader> {
  static void push(lua_State* L, const ModuleLoader& v) {
    if (!v) return lua_pushnil(L);
    // Lua owns this memory but knows nothing of C++ objects, so the copy is built in place and
    // needs __gc to destroy it.
    new (lua_newuserdata(L, sizeof v)) ModuleLoader(v);
    // Nonzero only the first time for this name, so the functions are set once. In both cases the
    // metatable is left on the stack, and lua_setmetatable pops it.
    if (luaL_newmetatable(L, "ModuleLoader")) {
      constexpr luaL_Reg functions[] = {{"__call", &call}, {"__gc", &drop}, {}};
      luaL_setfuncs(L, functions, 0);
    }
    lua_setmetatable(L, -2);
  }
  static ModuleLoader get(lua_State* L, int i) {
    // A loader that came from push is unwrapped instead of being wrapped as a script function
    // again.
    if (auto* loader = static_cast<ModuleLoader*>(luaL_testudata(L, i, "ModuleLoader"))) return *loader;
    const auto function = dance::get<LuaFunctionRef>(L, i);
    if (!function) return {};
    // The closure holds the function reference, so the script function stays reachable as long as
    // the loader exists.
    return [function](std::string& path) -> std::optional<Bytes> {
      const AnyList results = function.Call({path});
      // With one result the caller's path stays as it was; with a second one, that becomes the
      // path.
      if (results.size() > 1 && results[1]) path = results[1].to<std::string>();
      return results.empty() ? std::nullopt : results[0].to<std::optional<Bytes>>();
    };
  }

 private:
  static int call(lua_State* L) {
    return thunks::guarded(L, [L] {
      const ModuleLoader loader = get(L, 1);
      auto path = dance::get<std::string>(L, 2);
      dance::push(L, loader(path));
      // Pushed after the loader has run, because the loader may have changed the path.
      dance::push(L, path);
      return 2;
    });
  }
  static int drop(lua_State* L) {
    // Only the destructor runs here; Lua frees the memory itself.
    static_cast<ModuleLoader*>(lua_touserdata(L, 1))->~ModuleLoader();
    return 0;
  }
};

LuaBehaviourMgr* LuaBehaviourMgr::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<LuaBehaviourMgr>();
  return instance;
}
LuaMgr* LuaMgr::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<LuaMgr>();
  return instance;
}

void LuaMgr::AddLuaBehaviour(LuaBehaviour* luaBehaviour) {
  HOTFIX(AddLuaBehaviour, luaBehaviour);
  // Once the waiting components have been initialised, a new one is not listed, so LuaDispose does
  // not reach it either.
  if (!bInitLuaBehaviourDone) m_LuaBehaviours->Add(luaBehaviour);
}

void LuaMgr::RemoveLuaBehaviour(LuaBehaviour* luaBehaviour) {
  HOTFIX(RemoveLuaBehaviour, luaBehaviour);
  m_LuaBehaviours->Remove(luaBehaviour);
}

void LuaMgr::InitLuaBehaviour() {
  HOTFIX(InitLuaBehaviour);
  // Set before the loop, so that components that wake during an Init are not added to the list.
  bInitLuaBehaviourDone = true;
  engine_log::info("===>MainLoopScript 之后执行LuaBehaviour脚本的Init方法___");
  // Over a copy, since components that are destroyed meanwhile leave the list. One that fails doesn't stop the others.
  for (auto& component : std::vector(m_LuaBehaviours->items)) {
    // A component may have been destroyed by the Init of an earlier one.
    if (!component) continue;
    engine_log::info("==> LuaBehaviour 等MainLoop Awake之后Init _____ : gameObject: " + component->owner().get_name());
    guardCallback(*component, [&] { component->Init(); });
  }
}

void LuaMgr::LuaDispose() {
  HOTFIX(LuaDispose);
  // The list is emptied first, so a component that removes itself while it is disposed cannot
  // disturb the loop. The components go before the host, while it still exists.
  for (auto& component : std::exchange(m_LuaBehaviours->items, {}))
    if (component) component->LuaDispose();
  LuaHost::Instance().Dispose();
}

std::optional<Bytes> LuaMgr::CustomLoader(Ref<std::string> filepath) {
  HOTFIX_STATIC(CustomLoader, filepath);
  if (CustomLoaderHandle) return CustomLoaderHandle(filepath.value);
  engine_log::error("项目需要定义自己的loader");
  return std::nullopt;
}

std::optional<AnyList> LuaMgr::CSCallLua(LuaTableRef scriptEnv, std::string Fun, Rest args) {
  HOTFIX_STATIC(CSCallLua, scriptEnv, Fun, args);
  const auto function = scriptEnv ? scriptEnv.Get<LuaFunctionRef>(Fun) : LuaFunctionRef();
  if (!function) return std::nullopt;
  // Makes the call a method call: arguments (a, b) arrive as (scriptEnv, a, b).
  args.insert(args.begin(), scriptEnv);
  // An empty list means that the function ran and returned nothing, which differs from no value at
  // all.
  return function.Call(args);
}

std::optional<AnyList> LuaMgr::CSCallLua(std::string luaTable, std::string Fun, bool isStaticFunc, Rest args) {
  HOTFIX_STATIC(CSCallLua, luaTable, Fun, isStaticFunc, args);
  const auto table = LuaHost::Instance().Globals().Get<LuaTableRef>(luaTable);
  if (!table) return std::nullopt;
  if (isStaticFunc) {
    const auto function = table.Get<LuaFunctionRef>(Fun);
    // No table is put in front here, so the function gets just the given arguments.
    return function ? std::optional(function.Call(args)) : std::nullopt;
  }
  const auto getInstance = table.Get<LuaFunctionRef>("GetInstance");
  if (!getInstance) return std::nullopt;
  const auto instance = getInstance.operator()<LuaTableRef>();
  // The instance, not the global table, becomes the first argument.
  return instance ? CSCallLua(instance, Fun, args) : std::nullopt;
}

MEMBERS(LuaBehaviourMgr) { return {READONLY(Instance), FIELD(m_IsInit), HOST_CONSTRUCTOR}; }
MEMBERS(LuaMgr) {
  return {READONLY(Instance), METHOD(AddLuaBehaviour), METHOD(InitLuaBehaviour), METHOD(RemoveLuaBehaviour), METHOD(LuaDispose),
          METHOD(CustomLoader), FIELD(CustomLoaderHandle), OVERLOAD(CSCallLua, LuaTableRef, std::string, Rest),
          OVERLOAD(CSCallLua, std::string, std::string, bool, Rest), HIDDEN_FIELD(m_LuaBehaviours),
          HIDDEN_FIELD(bInitLuaBehaviourDone), HOST_CONSTRUCTOR};
}

}  // namespace dance
