#include "engine/binding/script_ref.h"

namespace dance {

ScriptRef::ScriptRef(lua_State* L, int i) {
  if (lua_isnoneornil(L, i)) return;
  lua_pushvalue(L, i);
  cell_ = new Cell{luaL_ref(L, LUA_REGISTRYINDEX), 1, vm::generation};
}

void ScriptRef::release() {
  Cell* cell = std::exchange(cell_, nullptr);
  if (!cell || --cell->holders) return;
  // References may outlive the VM.
  if (vm::state && !vm::closing && cell->generation == vm::generation) luaL_unref(vm::state, LUA_REGISTRYINDEX, cell->key);
  delete cell;
}

bool operator==(const ScriptRef& a, const ScriptRef& b) {
  if (a.cell_ == b.cell_) return true;
  if (!a || !b) return !a && !b;
  lua_State* L = vm::open();
  vm::StackGuard guard(L);
  a.push(L);
  b.push(L);
  return lua_rawequal(L, -1, -2);
}

}  // namespace dance
