// Members of facades that work with plain numbers. Scripts pass and get vectors, rotations and colours as separate numbers, so
// that a call leaves no garbage:
//
//   FLAT(GetWorldPosition, &Transform::get_position)     object -> x, y, z
//   FLAT(RotateTowards, rotateTowards)                   x, y, z, w, x, y, z, w, degrees -> x, y, z, w
//
// An operation is any method or function. Objects and values that it takes by reference must exist, or the script gets an
// error. Such a value is the script's own, so the script sees the changes. A tuple comes back as several results.
#pragma once
#include <array>
#include <bit>
#include <tuple>

#include "engine/scene_object.h"

namespace dance::flat {

template <class T>
concept Numbers = std::same_as<T, Vector2> || std::same_as<T, Vector3> || std::same_as<T, Vector4> ||
    std::same_as<T, Quaternion> || std::same_as<T, Color>;

/// How a parameter is read from the script and passed to the operation, and into which single values a result is split.
template <class T>
struct Crossing {
  using Held = T;
  static T get(lua_State* L, int& at) { return dance::get<T>(L, at++); }
  static T& pass(T& held) { return held; }
  static std::tuple<T> split(const T& v) { return {v}; }
};
template <Numbers T>
struct Crossing<T> {
  using Held = T;
  using Floats = std::array<float, sizeof(T) / sizeof(float)>;
  static T get(lua_State* L, int& at) {
    Floats numbers;
    for (float& n : numbers) n = dance::get<float>(L, at++);
    return std::bit_cast<T>(numbers);
  }
  static T& pass(T& held) { return held; }
  static Floats split(const T& v) { return std::bit_cast<Floats>(v); }
};
template <class... T>
struct Crossing<std::tuple<T...>> {
  static auto split(const std::tuple<T...>& v) {
    return std::apply([](auto&... each) { return std::tuple_cat(Crossing<T>::split(each)...); }, v);
  }
};
/// An object.
template <std::derived_from<Object> T>
struct Crossing<T&> {
  using Held = T*;
  static T* get(lua_State* L, int& at) { return dance::get<T*>(L, at++); }
  static T& pass(T* held) { return present(held); }
  static std::tuple<T*> split(T* held) { return {held}; }
};
/// A value that belongs to the script, which therefore sees the operation's changes.
template <ValueClass T>
struct Crossing<T&> {
  using Held = T*;
  static T* get(lua_State* L, int& at) {
    Box* const box = vm::boxAt(L, at);
    if (box ? box->type != &classOf<T>() : !lua_isnoneornil(L, at)) vm::wrongKind(L, at, classOf<T>().name);
    ++at;
    return box ? static_cast<T*>(box->value) : nullptr;
  }
  static T& pass(T* held) { return present(held); }
  static std::tuple<T> split(T* held) { return {held ? *held : T()}; }
};
template <class T>
struct Crossing<const T&> : Crossing<T&> {};

/// A transform for which scripts pass its scene object.
struct OfObject {};
template <>
struct Crossing<OfObject> : Crossing<SceneObject&> {
  static Transform& pass(SceneObject* held) { return *present(held).get_transform(); }
};
/// Whether scripts pass scene objects to a facade whose operations take transforms.
template <class Facade>
constexpr bool byObject = false;
template <class Facade, class Parameter>
using Named =
    std::conditional_t<byObject<Facade> && std::same_as<std::remove_cvref_t<Parameter>, Transform>, OfObject, Parameter>;

template <class Facade, auto Operation, Name Called, class R, class... A>
int run(lua_State* L) {
  [[maybe_unused]] int at = 1;
  std::tuple<typename Crossing<A>::Held...> held{Crossing<A>::get(L, at)...};
  const auto give = [L](const auto&... each) { return (push(L, each), ...), int(sizeof...(each)); };
  if (const Slot& fix = slot<Facade, Called>; fix) [[unlikely]] {
    const auto passed = std::apply([](auto&... h) { return std::tuple_cat(Crossing<A>::split(h)...); }, held);
    const auto replaced = [&](auto&... results) {
      std::apply([&](auto&... each) { fix.call<void>(nullptr, each..., Out(results)...); }, passed);
      return give(results...);
    };
    if constexpr (std::is_void_v<R>) {
      return replaced();
    } else {
      auto results = Crossing<R>::split(R());
      return std::apply(replaced, results);
    }
  }
  const auto go = [](auto&... h) -> R { return std::invoke(Operation, Crossing<A>::pass(h)...); };
  if constexpr (std::is_void_v<R>)
    return std::apply(go, held), 0;
  else
    return std::apply(give, Crossing<R>::split(std::apply(go, held)));
}

template <class Facade, auto Operation, Name Called>
struct Call {
  template <class R, class... A>
  static consteval lua_CFunction of(R (*)(A...)) {
    return [](lua_State* L) {
      return thunks::guarded(L, [L] { return run<Facade, Operation, Called, std::remove_cvref_t<R>, Named<Facade, A>...>(L); });
    };
  }
  template <class R, class C, class... A>
  static consteval lua_CFunction of(R (C::*)(A...)) {
    return of(static_cast<R (*)(C&, A...)>(nullptr));
  }
  template <class R, class C, class... A>
  static consteval lua_CFunction of(R (C::*)(A...) const) {
    return of(static_cast<R (*)(C&, A...)>(nullptr));
  }
};

template <class Facade, auto Operation, Name Called>
consteval Member member(const char* name) {
  return {.name = name, .isStatic = true, .call = Call<Facade, Operation, Called>::of(Operation), .slot = &slot<Facade,
          Called>};
}

/// These read and write a public field.
template <auto Field>
auto read(const typename thunks::FieldOf<decltype(Field)>::Class& object) {
  return object.*Field;
}
template <auto Field>
void write(typename thunks::FieldOf<decltype(Field)>::Class& object, typename thunks::FieldOf<decltype(Field)>::Value value) {
  object.*Field = value;
}

}  // namespace dance::flat

#define FLAT(name, ...) ::dance::flat::member<Self, __VA_ARGS__, #name>(#name)
/// A class of such members. Scripts can also make an object of it, which holds nothing.
#define FLAT_CLASS(c)         \
  class c : public Object {   \
    CLASS(c, Object)          \
   public:                    \
    c() { HOTFIX_NEW(); }     \
  }
