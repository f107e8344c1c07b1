// One of several methods of a name whose last parameter may be left out, and is then the value given first:
//
//   SHORT_OVERLOAD(0.f, Begin, SceneObject*, Vector3, float)
//
// A form that the arguments fill wins over one that they leave short.
#pragma once
#include "engine/binding/class_table.h"

namespace dance::thunks {

template <class... A>
int fitShort(lua_State* L, int first) {
  if (const int whole = fit<A...>(L, first)) return whole;
  const int most = [&]<std::size_t... I>(std::index_sequence<I...>) {
    return fit<std::tuple_element_t<I, std::tuple<A...>>...>(L, first);
  }(std::make_index_sequence<sizeof...(A) - 1>());
  return std::max(most - 1, int(most > 0));
}

}  // namespace dance::thunks

#define SHORT_OVERLOAD(value, m, ...)                                                                               \
  ::dance::thunks::method<::dance::thunks::Pick<Self, __VA_ARGS__>{}(&Self::m), DEFAULTS_(value)>(#m, true, SLOT_(#m), \
                                                                                                  &::dance::thunks::fitShort<__VA_ARGS__>)
