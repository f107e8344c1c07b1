// Methods without a body of their own: a script that replaces one does all the work, and gets all the arguments. Until then the
// method returns nothing, 0, false or an empty text. Such a method only needs a row in the member list:
//
//   MEMBERS(ClientNetwork) { return {HOOK(ShowWallowTip), HOOK(CanTryConnect, bool)}; }
#pragma once
#include "engine/binding/class_table.h"

namespace dance::thunks {

template <class C, Name name, class R = void>
int hook(lua_State* L) {
  return guarded(L, [L] {
    C* self = vm::self<C>(L);
    const auto go = [self](Rest& arguments) -> R {
      REPLACED_((slot<C, name>), R, self, arguments);
      return R();
    };
    return run<R, NoDefaults, Rest>(L, 2, go, std::index_sequence<0>{});
  });
}

}  // namespace dance::thunks

#define HOOK(m, ...) \
  ::dance::Member { .name = #m, .call = &::dance::thunks::hook<Self, #m __VA_OPT__(, ) __VA_ARGS__>, .slot = SLOT_(#m) }
