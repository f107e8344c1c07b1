#include "luahost/lua_mgr.h"

#include "engine/engine.h"

namespace dance {

MEMBERS(LuaBehaviourMgr) { return {READONLY(Instance), FIELD(m_IsInit), HOST_CONSTRUCTOR}; }
MEMBERS(LuaMgr) {
  return {READONLY(Instance), METHOD(AddLuaBehaviour), METHOD(InitLuaBehaviour), METHOD(RemoveLuaBehaviour), METHOD(LuaDispose),
          METHOD(CustomLoader), OVERLOAD(CSCallLua, LuaTableRef, std::string, Rest),
          OVERLOAD(CSCallLua, std::string, std::string, bool, Rest), HIDDEN_FIELD(m_LuaBehaviours),
          HIDDEN_FIELD(bInitLuaBehaviourDone), HOST_CONSTRUCTOR};
}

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
  if (!bInitLuaBehaviourDone) m_LuaBehaviours->Add(luaBehaviour);
}

void LuaMgr::RemoveLuaBehaviour(LuaBehaviour* luaBehaviour) {
  HOTFIX(RemoveLuaBehaviour, luaBehaviour);
  m_LuaBehaviours->Remove(luaBehaviour);
}

void LuaMgr::InitLuaBehaviour() {
  HOTFIX(InitLuaBehaviour);
  bInitLuaBehaviourDone = true;
  engine_log::info("===>MainLoopScript 之后执行LuaBehaviour脚本的Init方法___");
  // Over a copy, since a component that goes away during the walk leaves the list; and one that fails does not
  // keep the other screens dark.
  for (auto& component : std::vector(m_LuaBehaviours->items)) {
    if (!component) continue;
    engine_log::info("==> LuaBehaviour 等MainLoop Awake之后Init _____ : gameObject: " + component->owner().get_name());
    guardCallback(*component, [&] { component->Init(); });
  }
}

void LuaMgr::LuaDispose() {
  HOTFIX(LuaDispose);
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
  args.insert(args.begin(), scriptEnv);
  return function.Call(args);
}

std::optional<AnyList> LuaMgr::CSCallLua(std::string luaTable, std::string Fun, bool isStaticFunc, Rest args) {
  HOTFIX_STATIC(CSCallLua, luaTable, Fun, isStaticFunc, args);
  const auto table = LuaHost::Instance().Globals().Get<LuaTableRef>(luaTable);
  if (!table) return std::nullopt;
  if (isStaticFunc) {
    const auto function = table.Get<LuaFunctionRef>(Fun);
    return function ? std::optional(function.Call(args)) : std::nullopt;
  }
  const auto getInstance = table.Get<LuaFunctionRef>("GetInstance");
  if (!getInstance) return std::nullopt;
  const auto instance = getInstance.operator()<LuaTableRef>();
  return instance ? CSCallLua(instance, Fun, args) : std::nullopt;
}

}  // namespace dance
