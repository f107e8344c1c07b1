// Static members that only give a name to a function, or to a method of a value. They can be replaced without a HOTFIX line:
//
//   MEMBERS(DateTimeEx) { return {OPERATION(DateTimeYear, &DateTime::year), OPERATION(DateTimeTicks, &DateTime::ticks)}; }
//
// An object that an operation takes by reference is required, and so is a text that it takes as a view: nil is a script error.
// Pointers and optional values may be nil.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

/// Returns the value behind a pointer, handle or optional. Throws when it is missing.
template <class T>
decltype(auto) needed(const T& value, std::string_view kind = "value") {
  if (!value) throw std::invalid_argument("there is no " + std::string(kind));
  return *value;
}

namespace thunks {

/// How an argument is kept until it is passed to the operation.
template <class A>
struct Taken {
  using Held = std::remove_cvref_t<A>;
  static Held& pass(Held& held) { return held; }
};
template <std::derived_from<Object> T>
struct Taken<T&> {
  using Held = std::remove_const_t<T>*;
  static T& pass(Held held) { return present(held); }
};
template <>
struct Taken<std::string_view> {
  using Held = std::optional<std::string_view>;  // a view of the calling script's text, for the length of the call
  static std::string_view pass(const Held& held) { return needed(held, "text"); }
};

template <class Facade, Name name, auto F>
struct Operation {
  template <class R, class... A>
  static R run(typename Taken<A>::Held... a) {
    REPLACED_((slot<Facade, name>), R, nullptr, a...);
    return R(std::invoke(F, Taken<A>::pass(a)...));
  }
  template <class R, class... A>
  static consteval Member row(R (*)(A...)) {
    // A result that is a view becomes a text, since a view of what a replacement returns would outlive it.
    using Result = std::conditional_t<std::is_same_v<R, std::string_view>, std::string, std::remove_cvref_t<R>>;
    return method<&run<Result, A...>>(name.text, true, slotOf<Facade, name>());
  }
  template <class R, class C, class... A>
  static consteval Member row(R (C::*)(A...)) {
    return row(static_cast<R (*)(C&, A...)>(nullptr));
  }
  template <class R, class C, class... A>
  static consteval Member row(R (C::*)(A...) const) {
    return row(static_cast<R (*)(const C&, A...)>(nullptr));
  }
};

}  // namespace thunks
}  // namespace dance

#define OPERATION(name, ...) ::dance::thunks::Operation<Self, #name, __VA_ARGS__>::row(__VA_ARGS__)
