#include "engine/routine.h"

namespace dance {

namespace {
/// Resumes a script's coroutine until it yields. What it then waits for is on its stack. False once it has ended.
bool goOn(lua_State* script) {
  const bool ended = lua_status(script) == LUA_OK && lua_gettop(script) == 0;
  const int status = ended ? LUA_OK : lua_resume(script, vm::open(), 0);
  if (status == LUA_OK || status == LUA_YIELD) return status == LUA_YIELD;
  lua_State* L = vm::open();
  const vm::StackGuard guard(L);
  luaL_traceback(L, script, nullptr, 0);
  throw ScriptError(lua_isstring(script, -1) ? lua_tostring(script, -1) : "unknown error", lua_tostring(L, -1));
}

Shared<Routine> run(ScriptRef script) {
  while (script) {
    lua_State* L = vm::open();
    script.push(L);
    lua_State* const steps = lua_tothread(L, -1);
    lua_pop(L, 1);
    if (!goOn(steps)) co_return;
    const auto inner = lua_gettop(steps) ? get<Shared<Routine>>(steps, 1) : nullptr;
    lua_settop(steps, 0);
    co_await inner;
  }
}
}  // namespace

Shared<Routine> Type<Shared<Routine>>::get(lua_State* L, int i) {
  if (lua_isthread(L, i) && lua_tothread(L, i) != vm::open()) return run({L, i});
  if (!lua_isfunction(L, i)) return Type<Routine*>::get(L, i);
  const vm::StackGuard guard(L);
  lua_pushvalue(L, i);
  lua_State* const script = lua_newthread(L);
  lua_insert(L, -2);
  lua_xmove(L, script, 1);
  return run({L, -1});
}

Routine::~Routine() {
  inner_ = nullptr;  // first, as the inner routine may use variables of this one
  steps_.destroy();
}

bool Routine::MoveNext() {
  if (running_) throw std::logic_error("a routine can not go on while it runs");
  if (steps_.done()) return false;
  inner_ = nullptr;
  running_ = true;
  steps_.resume();
  running_ = false;
  auto& promise = steps_.promise();
  if (promise.failure) std::rethrow_exception(std::exchange(promise.failure, nullptr));
  inner_ = std::move(promise.inner);
  return !steps_.done();
}

bool Routine::step() {
  if (inner_ && (inner_->state == RunByCaller ? inner_->step() : inner_->state == RunByComponent)) return true;
  auto& over = steps_.promise().wait.over;
  if (!inner_ && over && !over()) return true;
  return MoveNext();
}

MEMBERS(Routine) { return {METHOD(MoveNext), READONLY(Current)}; }

}  // namespace dance
