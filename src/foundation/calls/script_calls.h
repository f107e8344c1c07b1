// Questions of host code to the scripts: a configuration value, a message's text, a sound to play. The script module
// LuaClassMgr answers them: a getter of it names an object, and that object has the function.
#pragma once
#include "engine/binding/map.h"
#include "foundation/text/json_data.h"

namespace dance {

/// A function that was found in the scripts, and the object that has it. Both are missing where there was none.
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
  /// Calls `function` of what `getter` answers, with that object first unless it is a plain function. Nothing when the
  /// scripts have no such function, now and from then on: what was found is kept, and so is what was missing.
  static std::optional<AnyList> CSCallLua(std::string_view getter, std::string_view function, bool plain,
                                          const AnyList& arguments = {});
  /// The same for one result, which must be of its type. It keeps its value when there is none.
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
  /// The value when it is of exactly this type. A script's integer is a long.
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
  inline static const auto m_dicCSCallLuaFunc = make<Map>();  // by getter, function and "1" for a plain one or "0"
};

}  // namespace dance
