// Resumable routines: functions that run over many frames.
//
//   Shared<Routine> StartMainScene::load() {
//     co_await seconds(0.5f);
//     co_await until([&] { return request->done(); });
//     co_await another();          // a whole routine
//   }
//
// A method with a HOTFIX line can't be a routine itself, as HOTFIX contains a `return`. Instead, it returns the routine of
// another function.
//
// In scripts, routines are functions that yield nothing, to go on in the next frame, or another routine, to wait for its end:
//
//   self.moving = component:startRoutine(function() while self:move() do coroutine.yield() end end)
#pragma once
#include <coroutine>
#include <exception>
#include <functional>

#include "engine/clock.h"
#include "engine/component.h"

namespace dance {

/// What a routine waits for. It goes on in the first frame in which `over` returns true.
struct Wait {
  std::function<bool()> over;
};
inline Wait nextFrame() { return {}; }
inline Wait until(std::function<bool()> over) { return {std::move(over)}; }
inline Wait seconds(float game) {
  return {[end = gameClock.time + game] { return gameClock.time >= end; }};
}
inline Wait realSeconds(float real) {
  return {[end = gameClock.realTime + real] { return gameClock.realTime >= end; }};
}

class Routine : public Object {
  PLAIN_CLASS(Routine, Object)
 public:
  struct promise_type;
  explicit Routine(std::coroutine_handle<promise_type> steps) : steps_(steps) {}
  ~Routine() override;

  /// Runs on to the next wait; false once the routine has ended. An exception in the routine reaches the caller.
  bool MoveNext();
  /// Called in every frame. Once the wait is over, it runs on like MoveNext. Until then, it steps the routine that it waits
  /// for, if any.
  bool step();
  /// The routine that it waits for, or null.
  Routine* get_Current() const { return inner_; }

  /// A routine is stepped by the one that waits for it, unless a component runs it. The waiting routine then only checks
  /// whether it has ended or was stopped.
  enum { RunByCaller, RunByComponent, Stopped } state = RunByCaller;

 private:
  std::coroutine_handle<promise_type> steps_;
  Shared<Routine> inner_;
  bool running_ = false;
};

/// A script's function or coroutine becomes a routine.
template <>
struct Type<Shared<Routine>> : Type<Routine*> {
  static Shared<Routine> get(lua_State* L, int i);
  static int fit(lua_State* L, int i) { return lua_isfunction(L, i) || lua_isthread(L, i) ? 2 : Type<Routine*>::fit(L, i); }
};

struct Routine::promise_type {
  Wait wait;
  Shared<Routine> inner;
  std::exception_ptr failure;

  Shared<Routine> get_return_object() {
    return make<Routine>(std::coroutine_handle<promise_type>::from_promise(*this));
  }
  std::suspend_always initial_suspend() { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() { failure = std::current_exception(); }
  std::suspend_always await_transform(Wait next) {
    wait = std::move(next);
    return {};
  }
  std::suspend_always await_transform(Shared<Routine> routine) {
    wait = {};
    inner = std::move(routine);
    return {};
  }
};

}  // namespace dance

template <class... A>
struct std::coroutine_traits<dance::Shared<dance::Routine>, A...> {
  using promise_type = dance::Routine::promise_type;
};
