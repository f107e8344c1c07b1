// The forms of a tween's Begin. Each is a row that lists which members of a record it sets:
//
//   struct WidthStart : TweenStartOf<float> {
//     using S = WidthStart;
//     using Forms = TweenForms<Given<&S::duration, &S::to>, Given<&S::duration, &S::from, &S::to>>;
//   };
//
//   TweenWidth::Begin(object, 1, 200);
//
// The object comes first, and an optional bReset last. An Exactly row only has a bReset if it lists one, and then requires it.
#pragma once
#include "engine/binding/short_overload.h"
#include "ui/motion/tweens/ui_tweener.h"

namespace dance {

template <auto... What>
struct Given {};
template <auto... What>
struct Exactly {};

template <class... Rows>
struct TweenForms {
  template <class T>
  struct Of;
};

namespace tween_forms {

template <class S, class V>
V plain(V S::*);
template <class S, class V>
V plain(std::optional<V> S::*);
template <auto What>
using Value = decltype(plain(What));

template <class T, class Row>
struct Form;
template <class T, auto... What>
struct Form<T, Exactly<What...>> {
  static T* Begin(SceneObject* go, Value<What>... value) {
    REPLACED_((slot<T, "Begin">), T*, nullptr, go, value...);
    typename T::How how;
    ((how.*What = std::move(value)), ...);
    return T::start(go, how);
  }
  static consteval Member member() {
    return thunks::method<&Begin>("Begin", true, &slot<T, "Begin">, &thunks::fit<SceneObject*, Value<What>...>);
  }
};
template <class T, auto... What>
struct Form<T, Given<What...>> {
  static T* Begin(SceneObject* go, Value<What>... value, bool bReset = false) {
    return Form<T, Exactly<What..., &TweenStart::reset>>::Begin(go, value..., bReset);
  }
  struct Unsaid {
    auto operator()() const { return std::tuple(false); }
  };
  static consteval Member member() {
    return thunks::method<&Begin, Unsaid>("Begin", true, &slot<T, "Begin">,
                                          &thunks::fitShort<1, SceneObject*, Value<What>..., bool>);
  }
};

}  // namespace tween_forms

/// The base class that gives a tween class T its forms of Begin.
template <class... Rows>
template <class T>
struct TweenForms<Rows...>::Of : tween_forms::Form<T, Rows>... {
  using tween_forms::Form<T, Rows>::Begin...;
  static MemberList beginForms() { return {tween_forms::Form<T, Rows>::member()...}; }
  /// The function of one row, by its number from 0.
  template <std::size_t Row>
  static constexpr auto form = &std::tuple_element_t<Row, std::tuple<tween_forms::Form<T, Rows>...>>::Begin;
};

}  // namespace dance
