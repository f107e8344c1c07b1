// Whole numbers of which the bits count and not the amount: masks of layers, colours, checksums. Scripts may give all 32 bits
// with a sign or without, and read them with one.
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
