// The class tables: what scripts find under the name of a class.
#include <set>

#include "engine/binding/class_table.h"
#include "engine/binding/script_tables.h"

namespace dance {
namespace {

constexpr char infoKey = 0;  // in a class table's metatable: its record

/// The key of a class's table in the registry.
const void* classKey(const ClassInfo& info) { return &info.list; }

const ClassInfo& infoOf(lua_State* L) { return *static_cast<const ClassInfo*>(lua_touserdata(L, lua_upvalueindex(1))); }

/// Fills a class table on first use; the second upvalue holds the static fields and properties.
void fillClass(lua_State* L, const ClassInfo& info, int table) {
  table = lua_absindex(L, table);
  lua_pushvalue(L, table);
  if (info.enumeration) {
    for (auto& [name, value] : info.enumeration->entries()) {
      push(L, name);
      vm::pushEnum(L, *info.enumeration, value);
      lua_rawset(L, -3);
    }
    lua_pop(L, 1);
    return;
  }
  lua_newtable(L);
  vm::fillMembers(L, info, false);
  for (lua_pushnil(L); lua_next(L, -2);) {  // functions go into the class table itself
    const int home = lua_isfunction(L, -1) ? table : lua_upvalueindex(2);
    lua_pushvalue(L, -2);
    lua_insert(L, -2);
    lua_rawset(L, home);
  }
  lua_pop(L, 2);
}

/// Fills the class table on its first use, and returns whether this was the first use.
bool fillOnce(lua_State* L, const ClassInfo& info) {
  const bool first = lua_rawgeti(L, lua_upvalueindex(2), 1) == LUA_TNIL;
  lua_pop(L, 1);
  if (!first) return false;
  lua_pushboolean(L, true);
  lua_rawseti(L, lua_upvalueindex(2), 1);
  fillClass(L, info, 1);
  return true;
}

/// Looks up the class that a script wants from a table, and keeps it there for the next time.
int answerClass(lua_State* L, const std::string& prefix) {  // table, name
  if (lua_type(L, 2) != LUA_TSTRING) return 0;
  auto* info = ClassRegistry::find(prefix + lua_tostring(L, 2));
  if (!info) return 0;
  vm::pushClass(L, *info);
  lua_pushvalue(L, 2);
  lua_pushvalue(L, -2);
  lua_rawset(L, 1);
  return 1;
}

void tellMisspelt(lua_State* L, std::string_view table) {  // Lua arguments: table, name
  static std::set<std::string> told;
  luaL_where(L, 1);
  const std::string line = lua_tostring(L, -1);
  lua_pop(L, 1);
  if (line.empty() || lua_type(L, 2) != LUA_TSTRING) return;
  const std::string what = line + std::string(table) + " has no " + lua_tostring(L, 2);
  if (told.insert(what).second) vm::onMisspelt(what);
}

int readClass(lua_State* L) {  // class, name
  const ClassInfo& info = infoOf(L);
  if (fillOnce(L, info)) {
    lua_pushvalue(L, 2);
    if (lua_rawget(L, 1) != LUA_TNIL) return 1;
  }
  lua_settop(L, 2);
  lua_pushvalue(L, 2);
  if (lua_rawget(L, lua_upvalueindex(2)) == LUA_TLIGHTUSERDATA) {
    auto* member = static_cast<const Member*>(lua_touserdata(L, -1));
    lua_settop(L, 0);
    if (!member->data) return member->call(L);
    vm::pushFunction(L, *member, member->call);
    lua_call(L, 0, 1);
    return 1;
  }
  if (info.enumeration) tellMisspelt(L, info.name);
  return answerClass(L, std::string(info.name) + ".");
}

int writeClass(lua_State* L) {  // class, name, value
  fillOnce(L, infoOf(L));
  lua_pushvalue(L, 2);
  if (lua_rawget(L, lua_upvalueindex(2)) == LUA_TLIGHTUSERDATA) {
    auto* member = static_cast<const Member*>(lua_touserdata(L, -1));
    if (!member->set) return luaL_error(L, "%s can only be read", member->name);
    lua_settop(L, 3);
    lua_replace(L, 1);
    lua_settop(L, 1);
    return member->set(L);
  }
  return luaL_error(L, "%s has no static field %s", std::string(infoOf(L).name).c_str(), luaL_tolstring(L, 2, nullptr));
}

int walkClass(lua_State* L) {  // class -> what pairs() needs
  fillOnce(L, infoOf(L));
  lua_getglobal(L, "next");
  lua_insert(L, 1);
  lua_settop(L, 2);
  return 2;
}

int construct(lua_State* L) {  // class, arguments
  const ClassInfo& info = infoOf(L);
  lua_remove(L, 1);
  const Member* best = nullptr;
  int most = 0;
  for (auto& m : info.members())
    if (m.kind == Member::Constructor && m.call)
      if (const int fit = m.fit(L, 1); fit > most) most = fit, best = &m;
  if (best) return best->call(L);
  return luaL_error(L, "no constructor of %s takes %s", std::string(info.name).c_str(), vm::kindsFrom(L, 1).c_str());
}

int readHost(lua_State* L) {  // host table, name
  const int found = answerClass(L, "");
  if (!found) tellMisspelt(L, hostTable);
  return found;
}

}  // namespace

namespace vm {

void installClasses(lua_State* L) {
  for (auto* info : ClassRegistry::all()) info->opened = false;
  const luaL_Reg functions[] = {{"replace", replaceFromScript}, {"base", baseFromScript}, {nullptr, nullptr}};
  luaL_newlib(L, functions);
  lua_newtable(L);
  lua_pushcfunction(L, readHost);
  lua_setfield(L, -2, "__index");
  lua_setmetatable(L, -2);
  lua_setglobal(L, hostTable);

  for (auto* info : ClassRegistry::all())
    if (info->isGlobal && info->name.find('.') == info->name.npos) {
      pushClass(L, *info);
      lua_setglobal(L, std::string(info->name).c_str());
    }
}

void refillClass(lua_State* L, const ClassInfo& info) {
  const StackGuard guard(L);
  if (lua_rawgetp(L, LUA_REGISTRYINDEX, classKey(info)) != LUA_TTABLE) return;
  lua_getmetatable(L, -1);
  lua_getfield(L, -1, "__index");
  lua_getupvalue(L, -1, 2);
  lua_pushnil(L);
  lua_rawseti(L, -2, 1);  // the next access fills it again
}

void pushClass(lua_State* L, const ClassInfo& info) {
  if (lua_rawgetp(L, LUA_REGISTRYINDEX, classKey(info)) == LUA_TTABLE) return;
  lua_pop(L, 1);
  lua_newtable(L);  // the class table
  lua_newtable(L);  // its metatable
  lua_newtable(L);  // static fields and properties
  const luaL_Reg functions[] = {
      {"__index", readClass}, {"__newindex", writeClass}, {"__pairs", walkClass}, {"__call", construct}};
  for (auto& f : functions) {
    lua_pushlightuserdata(L, const_cast<ClassInfo*>(&info));
    lua_pushvalue(L, -2);
    lua_pushcclosure(L, f.func, 2);
    lua_setfield(L, -3, f.name);
  }
  lua_pop(L, 1);
  lua_pushlightuserdata(L, const_cast<ClassInfo*>(&info));
  lua_rawsetp(L, -2, &infoKey);
  lua_setmetatable(L, -2);
  lua_pushvalue(L, -1);
  lua_rawsetp(L, LUA_REGISTRYINDEX, classKey(info));
}

const ClassInfo* classAt(lua_State* L, int i) {
  if (!lua_istable(L, i) || !lua_getmetatable(L, i)) return nullptr;
  lua_rawgetp(L, -1, &infoKey);
  auto* info = static_cast<const ClassInfo*>(lua_touserdata(L, -1));
  lua_pop(L, 2);
  return info;
}

}  // namespace vm
}  // namespace dance
