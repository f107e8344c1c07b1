// One protected call around host code that works on the VM directly: many calls into scripts, many table reads.
#pragma once
#include <exception>

#include "engine/binding/vm.h"

namespace dance::vm {

/// Calls `body(L)` on an empty stack. What it throws and the errors of scripts both reach the caller.
template <class F>
void protect(F&& body) {
  struct Frame {
    F& body;
    std::exception_ptr failure;
  } frame{body, {}};
  lua_State* L = open();
  const int handler = lua_gettop(L) + 1;
  luaL_checkstack(L, 3, nullptr);
  lua_pushcfunction(L, onError);
  lua_pushcfunction(L, [](lua_State* inner) {
    const CalledByScript frame;
    auto& f = *static_cast<Frame*>(lua_touserdata(inner, 1));
    lua_settop(inner, 0);
    try {
      f.body(inner);
    } catch (const std::exception&) {  // the VM's own errors aren't std::exceptions, and must pass
      f.failure = std::current_exception();
    }
    return 0;
  });
  lua_pushlightuserdata(L, &frame);
  call(L, 1, 0, handler);
  lua_settop(L, handler - 1);
  if (frame.failure) std::rethrow_exception(frame.failure);
}

}  // namespace dance::vm
