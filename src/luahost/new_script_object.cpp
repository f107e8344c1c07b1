#include "luahost/new_script_object.h"

#include "engine/binding/lua_host.h"

namespace dance {

LuaTableRef newScriptObject(const std::string& className) {
  const auto scriptClass = LuaHost::Instance().Globals().GetInPath<Any>(className);
  if (!scriptClass) throw ScriptError("there is no script class " + className);
  lua_State* L = vm::open();
  const vm::StackGuard guard(L);
  scriptClass.push(L);
  return LuaFunctionRef(L, lua_gettop(L)).operator()<LuaTableRef>();  // the class may also be a table that can be called
}

}  // namespace dance
