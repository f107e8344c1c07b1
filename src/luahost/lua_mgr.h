// Initialises the script components that woke before the script main loop was ready, and calls functions of script tables.
#pragma once
#include "engine/binding/lua_host.h"
#include "luahost/lua_behaviour.h"

namespace dance {

class LuaBehaviourMgr : public Object {
  CLASS(LuaBehaviourMgr, Object)
 public:
  LuaBehaviourMgr() { HOTFIX_NEW(); }
  static LuaBehaviourMgr* get_Instance();
  bool m_IsInit = false;  // the script main loop is ready
};

class LuaMgr : public Object {
  CLASS(LuaMgr, Object)
 public:
  LuaMgr() { HOTFIX_NEW(); }
  static LuaMgr* get_Instance();

  void AddLuaBehaviour(LuaBehaviour* luaBehaviour);
  void RemoveLuaBehaviour(LuaBehaviour* luaBehaviour);
  /// Initialises the components that waited, in the order in which they woke.
  void InitLuaBehaviour();
  void LuaDispose();

  /// Finds the modules for CustomLoader, which the signature-checking loader calls.
  inline static ModuleLoader CustomLoaderHandle;
  static std::optional<Bytes> CustomLoader(Ref<std::string> filepath);

  /// Calls a function of a table with the table as its first argument. Returns nothing when there is no such function.
  static std::optional<AnyList> CSCallLua(LuaTableRef scriptEnv, std::string Fun, Rest args);
  /// Calls a static function of a global table, or a method of the object that the table's "GetInstance" returns.
  static std::optional<AnyList> CSCallLua(std::string luaTable, std::string Fun, bool isStaticFunc, Rest args);
  /// The same; Ret takes the first result and keeps its value when there is none.
  template <class T>
  static void CSCallLuaAs(LuaTableRef scriptEnv, std::string Fun, Out<T> Ret, Rest args) {
    keepFirst(CSCallLua(std::move(scriptEnv), std::move(Fun), std::move(args)), Ret);
  }
  template <class T>
  static void CSCallLuaAs(std::string luaTable, std::string Fun, bool isStaticFunc, Out<T> Ret, Rest args) {
    keepFirst(CSCallLua(std::move(luaTable), std::move(Fun), isStaticFunc, std::move(args)), Ret);
  }

 private:
  template <class T>
  static void keepFirst(const std::optional<AnyList>& results, Out<T> Ret) {
    if (results && !results->empty()) Ret.value = results->front().template to<T>();
  }
  const Shared<List<Handle<LuaBehaviour>>> m_LuaBehaviours = make<List<Handle<LuaBehaviour>>>();
  bool bInitLuaBehaviourDone = false;
};

}  // namespace dance
