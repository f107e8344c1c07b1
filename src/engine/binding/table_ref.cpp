#include "engine/binding/table_ref.h"

#include "engine/binding/any.h"

namespace dance {

std::vector<Any> LuaFunctionRef::Call(const std::vector<Any>& arguments) const {
  lua_State* L = vm::open();
  const int handler = lua_gettop(L) + 1;
  luaL_checkstack(L, int(arguments.size()) + 8, "too many arguments");
  lua_pushcfunction(L, vm::onError);
  ScriptRef::push(L);
  for (auto& each : arguments) each.push(L);
  vm::call(L, int(arguments.size()), LUA_MULTRET, handler);
  vm::StackGuard guard(L);
  guard.top = handler - 1;
  std::vector<Any> results;
  for (int i = handler + 1, top = lua_gettop(L); i <= top; ++i) results.emplace_back(L, i);
  return results;
}

LuaTableRef LuaTableRef::make() {
  lua_State* L = vm::open();
  vm::StackGuard guard(L);
  lua_newtable(L);
  return {L, lua_gettop(L)};
}

/// Passes the topmost values of the stack, a table first, to `how`. The call is protected, since a metamethod may fail.
static void accessTable(lua_State* L, lua_CFunction how, int values, int results) {
  const int first = lua_gettop(L) - values + 1;
  lua_pushcfunction(L, vm::onError);
  lua_pushcfunction(L, how);
  lua_rotate(L, first, 2);
  vm::call(L, values, results, first);
}
void LuaTableRef::readField(lua_State* L) {  // table, key -> value
  accessTable(L, [](lua_State* s) { return lua_gettable(s, 1), 1; }, 2, 1);
}
void LuaTableRef::setField(lua_State* L) {  // table, key, value ->
  accessTable(L, [](lua_State* s) { return lua_settable(s, 1), 0; }, 3, 0);
}

void LuaTableRef::walk(lua_State* L, std::string_view dotted) const {
  push(L);
  for (;;) {
    const auto dot = std::min(dotted.find('.'), dotted.size());
    dance::push(L, dotted.substr(0, dot));
    readField(L);
    if (dot == dotted.size() || lua_isnil(L, -1)) return;
    dotted.remove_prefix(dot + 1);
  }
}

bool LuaTableRef::ContainsKey(std::string_view key) const {
  lua_State* L = vm::open();
  vm::StackGuard guard(L);
  pushField(L, key);
  return !lua_isnil(L, -1);
}

void LuaTableRef::ForEach(const std::function<void(const Any&, const Any&)>& visit) const {
  std::vector<std::pair<Any, Any>> pairs;  // collected first, since the visitor may change the table
  lua_State* L = vm::open();
  {
    vm::StackGuard guard(L);
    push(L);
    const int table = lua_gettop(L);
    if (!lua_istable(L, table)) return;  // a value of another library, which has no pairs
    for (lua_pushnil(L); lua_next(L, table); lua_pop(L, 1)) pairs.emplace_back(Any(L, table + 1), Any(L, table + 2));
  }
  for (auto& [key, value] : pairs) visit(key, value);
}

int LuaTableRef::Length() const {
  lua_State* L = vm::open();
  vm::StackGuard guard(L);
  push(L);
  return lua_istable(L, -1) ? int(lua_rawlen(L, -1)) : 0;
}

}  // namespace dance
