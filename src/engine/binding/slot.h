// Replacement slots: a script can take over the methods that a CLASS lists (see class_table.h). The method's first line reads
// its slot, and an empty slot costs one load and one compare:
//
//   bool Grid::find(std::string key, Out<int> at, Ref<int> steps) { HOTFIX(find, key, at, steps); ... }
#pragma once
#include "engine/binding/any.h"

namespace dance {

/// A parameter that isn't passed in, but comes back as an additional result.
template <class T>
struct Out {
  T& value;
  Out(T& v) : value(v) {}
};
/// A parameter that is passed in and also comes back.
template <class T>
struct Ref {
  T& value;
  Ref(T& v) : value(v) {}
};

template <class T>
struct Mode {
  static constexpr bool in = true, back = false;
  using Value = T;
};
template <class T>
struct Mode<Out<T>> {
  static constexpr bool in = false, back = true;
  using Value = T;
};
template <class T>
struct Mode<Ref<T>> {
  static constexpr bool in = true, back = true;
  using Value = T;
};

/// One per class and method name: all overloads of a name share their replacement.
struct Slot {
  static constexpr int empty = 0, probe = -1;
  int function = empty;  // registry key of the script function

  /// The last slot that was called while it held the probe: this is how a test finds methods without their HOTFIX line.
  inline static const Slot* probed = nullptr;

  /// Whether there is a replacement to call. A worker thread always runs the method's own body.
  explicit operator bool() const { return function != empty && vm::onMainThread(); }

  template <class R, class S, class... A>
  R call(S self, A&&... a) const {
    if (function == probe) {
      probed = this;
      return R();
    }
    lua_State* L = vm::open();
    const int handler = lua_gettop(L) + 1;
    luaL_checkstack(L, int(sizeof...(A)) + 16, "too many arguments");
    lua_pushcfunction(L, vm::onError);
    lua_rawgeti(L, LUA_REGISTRYINDEX, function);
    if constexpr (!std::is_null_pointer_v<S>) push(L, self);
    (pushArgument(L, a), ...);
    constexpr bool answers = !std::is_void_v<R>;
    constexpr int back = (0 + ... + int(Mode<std::remove_cvref_t<A>>::back)) + answers;
    vm::call(L, lua_gettop(L) - handler - 1, back, handler);
    vm::StackGuard guard(L);
    guard.top = handler - 1;
    [[maybe_unused]] int at = handler + 1 + answers;
    (takeBack(L, at, a), ...);
    if constexpr (answers) return answered<std::remove_cvref_t<R>>(L, handler + 1);
  }

 private:
  template <class T>
  static void pushArgument(lua_State* L, const T& a) {
    if constexpr (std::is_same_v<T, Rest>) {
      luaL_checkstack(L, int(a.size()) + 4, "too many arguments");
      for (auto& each : a) push(L, each);
    } else if constexpr (!Mode<T>::back)
      push(L, a);
    else if constexpr (Mode<T>::in)
      push(L, a.value);
  }
  template <class T>
  static void takeBack(lua_State* L, int& at, T& a) {
    if constexpr (Mode<std::remove_const_t<T>>::back)
      a.value = answered<typename Mode<std::remove_const_t<T>>::Value>(L, at++);
  }
  /// A result that the script leaves out is the type's zero, even for vectors, dates and the like.
  template <class T>
  static T answered(lua_State* L, int i) {
    return lua_isnil(L, i) ? T() : get<T>(L, i);
  }
};

template <class C, Name Method>
inline constinit Slot slot{};

#define REPLACED_(which, result, self, ...) \
  if (const ::dance::Slot& fix = which; fix) [[unlikely]] return fix.call<result>(self __VA_OPT__(, ) __VA_ARGS__)
#define HERE_ std::remove_cvref_t<decltype(*this)>

/// The first line of a method, of a static method, and of a method whose result type must be named, such as a template.
#define HOTFIX(method, ...) \
  REPLACED_((::dance::slot<HERE_, #method>), decltype(method(__VA_ARGS__)), this __VA_OPT__(, ) __VA_ARGS__)
#define HOTFIX_STATIC(method, ...) \
  REPLACED_((::dance::slot<Self, #method>), decltype(method(__VA_ARGS__)), nullptr __VA_OPT__(, ) __VA_ARGS__)
#define HOTFIX_AS(result, method, ...) \
  REPLACED_((::dance::slot<HERE_, #method>), result, this __VA_OPT__(, ) __VA_ARGS__)
/// Last line of a constructor: the script function sees the finished object.
#define HOTFIX_NEW(...)                                                \
  if (const ::dance::Slot& fix = ::dance::slot<HERE_, ".ctor">; fix) \
  [[unlikely]] fix.call<void>(this __VA_OPT__(, ) __VA_ARGS__)

}  // namespace dance
