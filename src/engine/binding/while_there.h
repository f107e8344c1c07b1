// Lets scripts call a method of a component that is gone: it does nothing, and returns nothing, 0 or false. In a member list:
//
//   Member focus = METHOD(OnInputFocus);
//   focus.call = thunks::whileThere<&Self::OnInputFocus>;
#pragma once
#include "engine/binding/class_table.h"

namespace dance::thunks {

template <auto Method>
int whileThere(lua_State* L) {
  const Box* self = vm::boxAt(L, 1);
  if (!self || !self->type->sceneOwned || self->object()) return call<Method>(L);
  using Answer = typename Result<decltype(Method)>::Value;
  if constexpr (std::is_void_v<Answer>)
    return 0;
  else
    return push(L, Answer()), 1;
}

}  // namespace dance::thunks
