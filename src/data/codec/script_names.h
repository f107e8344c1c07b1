// Names of schema classes and fields as strings of the VM. Each is hashed and copied only once, when it is first used.
#pragma once
#include <lua.hpp>
#include <string>

namespace dance {

class ScriptNames {
 public:
  /// Returns a key for a new name, valid for the life of the process.
  static int newKey() { return ++lastKey; }

  /// Pushes the table of names onto the stack, where it has to stay for as long as the object is used.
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
