// How host code asks the scripts for something: a configuration value, a message's text, a sound to play. The calls go through
// the script module LuaClassMgr: one of its getters returns an object, which has the function.
#pragma once
#include "engine/binding/map.h"
#include "foundation/text/json_data.h"

namespace dance {

/// A function that was found in the scripts, and the object that has it. Both are empty if there was none.
class LuaFuncClass : public Object {
  CLASS(LuaFuncClass, Object)
 public:
  LuaFuncClass(LuaTableRef object, LuaFunctionRef function) : luaFunc(std::move(function)), luaClass(std::move(object)) {
    HOTFIX_NEW(luaClass, luaFunc);
  }
  LuaFunctionRef luaFunc;
  LuaTableRef luaClass;
};

struct ScriptCalls {
  CLASS(ScriptCalls, void)
 public:
  /// Calls `function` of the object that `getter` returns. The object is the first argument, unless `plain` is set. Nothing if
  /// the scripts have no such function. Each function is looked up only once, even if it is missing then.
  static std::optional<AnyList> CSCallLua(std::string_view getter, std::string_view function, bool plain,
                                          const AnyList& arguments = {});
  /// The same for a single result, which must have the type of `result`. If there is none, `result` keeps its value.
  template <class T>
  static void CSCallLuaAs(std::string_view getter, std::string_view function, bool plain, Ref<T> result,
                          const AnyList& arguments = {}) {
    const auto results = CSCallLua(getter, function, plain, arguments);
    if (!results || results->empty()) return;
    lua_State* L = vm::open();
    vm::StackGuard guard(L);
    results->front().push(L);
    result.value = getExactly<T>(L, lua_gettop(L));
  }
  /// The value if it has exactly this type, or else `otherwise`. Whole numbers from scripts have 64 bits.
  template <class T>
  static T ConvertObjectValue(const Any& value, T otherwise) {
    REPLACED_((slot<Self, "ConvertObjectValue">), T, nullptr, value, otherwise);
    const T* exact = value.exactly<T>();
    return exact ? *exact : otherwise;
  }

  static bool IsPlayingGuide();
  /// The table that a script file returns; nothing when it returns something else, fails or is missing.
  static LuaTableRef ExecLuaFile(std::string path);
  static Shared<JsonData> LuaTableToJsonData(LuaTableRef table);

 private:
  static Shared<LuaFuncClass> look(std::string_view getter, std::string_view function);

  inline static LuaTableRef scriptEnv;
  inline static const auto m_dicCSCallLuaFunc = make<Map>();  // by getter + function + (plain ? "1" : "0")
};

}  // namespace dance
