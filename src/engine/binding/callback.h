// Typed callbacks: a script function, a method of an object, or any callable. Two callbacks are equal when they come from the
// same script function, or the same method of the same object, so that handlers can be found again. Those of other callables
// only equal their own copies.
#pragma once
#include <algorithm>
#include <memory>

#include "engine/binding/any.h"

namespace dance {

/// What callbacks of all signatures share, so that it compiles once.
class AnyCallback {
 public:
  AnyCallback() = default;
  AnyCallback(const AnyCallback&);
  AnyCallback(AnyCallback&&) noexcept;
  AnyCallback& operator=(const AnyCallback&);
  AnyCallback& operator=(AnyCallback&&) noexcept;
  ~AnyCallback();
  explicit operator bool() const { return host_ || script_; }
  friend bool operator==(const AnyCallback& a, const AnyCallback& b);

 private:
  template <class>
  friend class Callback;

  /// A C++ function or method.
  struct Host {
    const void* object = nullptr;
    const void* method = nullptr;
    virtual ~Host() = default;
  };

  explicit AnyCallback(Host* host) : host_(host) {}
  explicit AnyCallback(LuaFunctionRef function) : script_(std::move(function)) {}

  /// Pushes the callback. A C++ function becomes a value that runs `call` when a script calls it. All such values of one
  /// signature share a metatable, which is registered under the signature.
  void push(lua_State* L, const char* signature, lua_CFunction call) const;
  static AnyCallback get(lua_State* L, int i, const char* signature);
  static int fit(lua_State* L, int i, const char* signature);

  std::shared_ptr<Host> host_;
  LuaFunctionRef script_;
};

template <class Signature>
class Callback;

template <class R, class... A>
class Callback<R(A...)> : public AnyCallback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}
  Callback(LuaFunctionRef function) : AnyCallback(std::move(function)) {}
  template <class F>
    requires(!std::is_same_v<std::remove_cvref_t<F>, Callback> && !std::is_convertible_v<F, LuaFunctionRef> &&
             std::is_invocable_r_v<R, F&, A...>)
  Callback(F function) : AnyCallback(new Function<F>(std::move(function))) {}

  /// Makes a callback that calls a method of a scene object, and does nothing once the object is gone.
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

  R operator()(A... a) const {
    const auto kept = host_;  // the call may clear the callback
    return call(a...);
  }
  /// Calls it like operator(), but the caller has to keep the callback alive during the call.
  R call(const A&... a) const { return run(*this, a...); }
  /// Calls a callback that is known to have this signature.
  static R run(const AnyCallback& known, const A&... a) {
    if (known.host_) return static_cast<Typed&>(*known.host_).call(a...);
    return known.script_.template operator()<R>(a...);
  }

  void push(lua_State* L) const { AnyCallback::push(L, typeid(Callback).name(), &callFromScript); }
  static Callback get(lua_State* L, int i) { return of(AnyCallback::get(L, i, typeid(Callback).name())); }
  static int fit(lua_State* L, int i) { return AnyCallback::fit(L, i, typeid(Callback).name()); }

 private:
  template <auto Method>
  inline static constexpr char methodKey = 0;
  struct Typed : Host {
    virtual R call(const A&... a) = 0;
  };
  template <class F>
  struct Function : Typed {
    F function;
    explicit Function(F f) : function(std::move(f)) {}
    R call(const A&... a) override { return R(std::invoke(function, A(a)...)); }
  };
  static Callback of(AnyCallback known) {
    Callback same;
    same.AnyCallback::operator=(std::move(known));
    return same;
  }
  static int callFromScript(lua_State* L);
};

template <class S>
struct Type<Callback<S>> {
  static constexpr std::string_view name = "function";
  static void push(lua_State* L, const Callback<S>& v) { v.push(L); }
  static Callback<S> get(lua_State* L, int i) { return Callback<S>::get(L, i); }
  static int fit(lua_State* L, int i) { return Callback<S>::fit(L, i); }
};

/// What events of all signatures share.
class AnyEvent {
 public:
  void clear() { handlers_.reset(); }
  explicit operator bool() const { return handlers_ && !handlers_->empty(); }

 protected:
  void add(AnyCallback handler);
  /// Removes the newest handler that is equal to this one.
  void remove(const AnyCallback& handler);
  std::shared_ptr<std::vector<AnyCallback>> handlers_;

 private:
  std::vector<AnyCallback>& change();
};

/// Several callbacks under one name, called in the order they were added. One may be added more than once, and
/// adding or removing during a call takes effect at the next.
template <class Signature>
class Event;
template <class... A>
class Event<void(A...)> : public AnyEvent {
 public:
  using Handler = Callback<void(A...)>;
  void add(Handler handler) { AnyEvent::add(std::move(handler)); }
  void remove(const Handler& handler) { AnyEvent::remove(handler); }
  void operator()(const A&... a) const {
    if (const auto walked = handlers_)
      for (auto& handler : *walked) Handler::run(handler, a...);
  }
};

}  // namespace dance
