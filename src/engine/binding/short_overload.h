// Overloaded methods and constructors whose last parameters may be left out. The defaults for these come first:
//
//   SHORT_OVERLOAD((0.f), Begin, SceneObject*, Vector3, float)
//   SHORT_CONSTRUCTOR((false, std::string()), float, Vector3, bool, std::string)
//
// If the arguments fit two overloads equally well, the one that needs no defaults wins.
#pragma once
#include "engine/binding/class_table.h"

namespace dance::thunks {

/// How well the arguments fit all parameters, where up to `Spare` of the last ones may be missing.
template <std::size_t Spare, class... A>
int fitShort(lua_State* L, int first) {
  const int whole = fit<A...>(L, first);
  if constexpr (Spare == 0) {
    return whole;
  } else {
    if (whole) return whole;
    const int most = [&]<std::size_t... I>(std::index_sequence<I...>) {
      return fitShort<Spare - 1, std::tuple_element_t<I, std::tuple<A...>>...>(L, first);
    }(std::make_index_sequence<sizeof...(A) - 1>());
    return std::max(most - 1, int(most > 0));
  }
}
template <class T, class Defaults, class... A>
int constructShort(lua_State* L) {
  return guarded(L, [L] {
    return run<Shared<T>, Defaults, A...>(L, 1, [](auto&... x) { return make<T>(x...); }, std::index_sequence_for<A...>{});
  });
}

}  // namespace dance::thunks

#define SHORT_OVERLOAD(defaults, m, ...)                                                                              \
  ::dance::thunks::method<::dance::thunks::Pick<Self, __VA_ARGS__>{}(&Self::m), DEFAULTS_ defaults>(                  \
      #m, true, SLOT_(#m), &::dance::thunks::fitShort<std::tuple_size_v<decltype(DEFAULTS_ defaults{}())>, __VA_ARGS__>)
#define SHORT_CONSTRUCTOR(defaults, ...)                                                                        \
  ::dance::Member {                                                                                             \
    .name = ".ctor", .kind = ::dance::Member::Constructor, .isStatic = true,                                    \
    .call = &::dance::thunks::constructShort<Self, DEFAULTS_ defaults, __VA_ARGS__>, .slot = SLOT_(".ctor"),    \
    .fit = &::dance::thunks::fitShort<std::tuple_size_v<decltype(DEFAULTS_ defaults{}())>, __VA_ARGS__>         \
  }
