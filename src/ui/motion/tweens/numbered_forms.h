// Facades give each form of a tween's Begin a name with its number, TweenPositionBegin1 and so on, in the order of the rows:
//
//   addNumbered<TweenScale, "TweenScaleBegin", Plain, 1, 2, 3, 4, 5>(members);
//
// Forms may share a number; they are told apart by how many arguments the script gives. The facade says how a form becomes a
// member, and how many arguments that takes:
//
//   struct Plain {
//     template <auto Form, Name name>
//     static Member member();
//     template <auto Form>
//     static constexpr int arguments = 3;
//   };
#pragma once
#include "ui/motion/tweens/tween_forms.h"

namespace dance {

namespace tween_forms {

template <Name text, int number>
consteval auto numbered() {
  constexpr int length = sizeof text.text - 1, digits = number < 10 ? 1 : 2;
  char all[length + digits + 1] = {};
  std::copy_n(text.text, length, all);
  for (int i = digits, rest = number; i > 0; rest /= 10) all[length + --i] = char('0' + rest % 10);
  return Name(all);
}
template <int arguments>
int fitCount(lua_State* L, int first) {
  return lua_gettop(L) - first + 1 == arguments;
}

}  // namespace tween_forms

template <class Tween, Name text, class Facade, int... number>
void addNumbered(MemberList& all) {
  constexpr auto shared = [](int one) { return ((one == number) + ...) > 1; };
  [&]<std::size_t... row>(std::index_sequence<row...>) {
    const auto member = [&]<auto Form, int n>() {
      all.push_back(Facade::template member<Form, tween_forms::numbered<text, n>()>());
      if constexpr (shared(n)) all.back().fit = &tween_forms::fitCount<Facade::template arguments<Form>>;
    };
    (member.template operator()<Tween::template form<row>, number>(), ...);
  }
  (std::make_index_sequence<sizeof...(number)>());
}

}  // namespace dance
