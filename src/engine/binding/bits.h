// Whole numbers that stand for 32 bits and not for an amount: layer masks, colours, checksums. Scripts may pass them with or
// without a sign, and read them with one.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

struct Bits {
  int value;
  constexpr Bits(int value = 0) : value(value) {}
  constexpr operator int() const { return value; }
};
template <>
struct Type<Bits> : Type<int> {
  static Bits get(lua_State* L, int i) { return int(Type<std::uint32_t>::get(L, i)); }
};
template <>
constexpr auto thunks::checker<Bits>() -> decltype(Member::check) {
  return checker<int>();
}

}  // namespace dance
