// Typed callbacks: a script function, a method of an object, or any callable. Two callbacks are equal when they
// come from the same function, or the same method of the same object, so that handlers can be found again.
#pragma once
#include <algorithm>
#include <memory>

#include "engine/binding/any.h"

namespace dance {

template <class Signature>
class Callback;

template <class R, class... A>
class Callback<R(A...)> {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}
  Callback(LuaFunctionRef function) : script_(std::move(function)) {}
  template <class F>
    requires(!std::is_same_v<std::remove_cvref_t<F>, Callback> && !std::is_convertible_v<F, LuaFunctionRef> &&
             std::is_invocable_r_v<R, F&, A...>)
  Callback(F function) : host_(std::make_shared<Host>(std::move(function))) {}

  /// A method of a scene object; once the object is gone the callback does nothing.
  template <auto Method, class T>
  static Callback to(T* object) {
    Callback c([target = Handle<T>(object)](A... a) -> R {
      if (T* t = target.get()) return (t->*Method)(a...);
      return R();
    });
    c.host_->object = object;
    c.host_->method = &methodKey<Method>;
    return c;
  }

  explicit operator bool() const { return host_ || script_; }
  R operator()(A... a) const {
    const auto kept = host_;  // the call may clear the callback
    return call(a...);
  }
  /// The same for who keeps the callback meanwhile.
  R call(const A&... a) const {
    if (host_) return host_->function(a...);
    return script_.template operator()<R>(a...);
  }
  friend bool operator==(const Callback& a, const Callback& b) {
    if (!a.host_ || !b.host_) return !a.host_ && !b.host_ && a.script_ == b.script_;
    return a.host_ == b.host_ || (a.host_->method && a.host_->method == b.host_->method && a.host_->object == b.host_->object);
  }

  void push(lua_State* L) const {
    if (!host_) return script_.push(L);
    new (lua_newuserdata(L, sizeof(Callback))) Callback(*this);
    if (luaL_newmetatable(L, typeid(Callback).name())) {
      lua_pushcfunction(L, &callFromScript);
      lua_setfield(L, -2, "__call");
      lua_pushcfunction(L, [](lua_State* s) {
        static_cast<Callback*>(lua_touserdata(s, 1))->~Callback();
        return 0;
      });
      lua_setfield(L, -2, "__gc");
    }
    lua_setmetatable(L, -2);
  }
  static Callback get(lua_State* L, int i) {
    if (auto* made = static_cast<Callback*>(luaL_testudata(L, i, typeid(Callback).name()))) return *made;
    return Type<LuaFunctionRef>::get(L, i);
  }
  static int fit(lua_State* L, int i) {
    return luaL_testudata(L, i, typeid(Callback).name()) ? 3 : Type<LuaFunctionRef>::fit(L, i);
  }

 private:
  template <auto Method>
  inline static constexpr char methodKey = 0;
  struct Host {
    std::function<R(A...)> function;
    const void* object = nullptr;
    const void* method = nullptr;
    explicit Host(std::function<R(A...)> f) : function(std::move(f)) {}
  };
  static int callFromScript(lua_State* L);

  std::shared_ptr<Host> host_;
  LuaFunctionRef script_;
};

template <class S>
struct Type<Callback<S>> {
  static constexpr std::string_view name = "function";
  static void push(lua_State* L, const Callback<S>& v) { v.push(L); }
  static Callback<S> get(lua_State* L, int i) { return Callback<S>::get(L, i); }
  static int fit(lua_State* L, int i) { return Callback<S>::fit(L, i); }
};

/// Several callbacks under one name, called in the order they were added. One may be added more than once, and
/// adding or removing during a call takes effect at the next.
template <class Signature>
class Event;
template <class... A>
class Event<void(A...)> {
 public:
  using Handler = Callback<void(A...)>;
  void add(Handler h) {
    if (h) change().push_back(std::move(h));
  }
  /// Removes the newest equal entry.
  void remove(const Handler& h) {
    auto& list = change();
    if (auto it = std::find(list.rbegin(), list.rend(), h); it != list.rend()) list.erase(std::next(it).base());
  }
  void clear() { handlers_.reset(); }
  explicit operator bool() const { return handlers_ && !handlers_->empty(); }
  void operator()(const A&... a) const {
    if (const auto walked = handlers_)
      for (auto& h : *walked) h.call(a...);
  }

 private:
  std::vector<Handler>& change() {
    if (!handlers_)
      handlers_ = std::make_shared<std::vector<Handler>>();
    else if (handlers_.use_count() > 1)
      handlers_ = std::make_shared<std::vector<Handler>>(*handlers_);
    return *handlers_;
  }
  std::shared_ptr<std::vector<Handler>> handlers_;
};

}  // namespace dance
