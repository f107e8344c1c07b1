// Resumable routines: functions that go on over many frames.
//
//   Shared<Routine> StartMainScene::load() {
//     co_await seconds(0.5f);
//     co_await until([&] { return request->done(); });
//     co_await another();          // a whole routine
//   }
//
// A method with a replacement slot returns such a routine, it is not one itself: HOTFIX returns.
//
// Scripts write functions that yield nothing to go on in the next frame, or yield a routine to wait for its end:
//
//   self.moving = component:startRoutine(function() while self:move() do coroutine.yield() end end)
#pragma once
#include <coroutine>
#include <exception>
#include <functional>

#include "engine/clock.h"
#include "engine/component.h"

namespace dance {

/// What a routine waits for. It goes on in the first frame in which `over` answers true.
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

  /// Goes on to the next wait; false once the routine has ended. Its failure reaches the caller.
  bool MoveNext();
  /// The same, unless what it waits for is not over yet: then it stays where it is.
  bool step();
  /// The routine it is inside of, or nothing.
  Routine* get_Current() const { return inner_; }

  /// Who waits for one that a component runs only looks on, until it ends or is stopped.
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
