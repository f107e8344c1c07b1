// Names of schema classes and fields as strings of the VM, each made once: looking one up hashes and copies nothing.
#pragma once
#include <lua.hpp>
#include <string>

namespace dance {

class ScriptNames {
 public:
  /// A name's number for the life of the process.
  static int newKey() { return ++lastKey; }

  /// Puts its table on the stack, to stay there for as long as the object is used.
  explicit ScriptNames(lua_State* L) : L_(L) {
    if (lua_rawgetp(L, LUA_REGISTRYINDEX, &place) != LUA_TTABLE) {
      lua_pop(L, 1);
      lua_newtable(L);
      lua_pushvalue(L, -1);
      lua_rawsetp(L, LUA_REGISTRYINDEX, &place);
    }
    table_ = lua_gettop(L);
  }
  void push(int key, const std::string& name) const {
    if (lua_rawgeti(L_, table_, key) != LUA_TNIL) return;
    lua_pop(L_, 1);
    lua_pushlstring(L_, name.data(), name.size());
    lua_pushvalue(L_, -1);
    lua_rawseti(L_, table_, key);
  }

 private:
  static constexpr char place = 0;
  inline static int lastKey = 0;
  lua_State* L_;
  int table_;
};

}  // namespace dance
