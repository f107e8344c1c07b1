// Runs script text in tests.
#pragma once
#include <gtest/gtest.h>

#include "engine/binding/class_table.h"

namespace dance {

/// Runs the chunk. Returns its results as texts with spaces between them, or "ERROR " and the message.
inline std::string lua(const std::string& code) {
  lua_State* L = vm::open();
  vm::StackGuard guard(L);
  const int top = lua_gettop(L);
  if (luaL_dostring(L, code.c_str())) return "ERROR " + std::string(luaL_tolstring(L, -1, nullptr));
  std::string out;
  for (int i = top + 1, end = lua_gettop(L); i <= end; ++i) {
    if (i > top + 1) out += ' ';
    out += luaL_tolstring(L, i, nullptr);
    lua_pop(L, 1);
  }
  return out;
}

/// Makes a host object a global of the scripts.
inline void setGlobal(const char* name, const Any& value) {
  value.push(vm::open());
  lua_setglobal(vm::open(), name);
}

}  // namespace dance
