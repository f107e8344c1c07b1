// The decimal digits of a number, by their places: 1 is the units, and 9 the highest.
#pragma once
#include <cstdint>

namespace dance {

struct MyInt {
  /// 0 for a place that doesn't exist.
  static constexpr int GetInt(int StateInt, int Index) { return isPlace(Index) ? StateInt / power(Index - 1) % 10 : 0; }
  /// The number with another digit at the place. Unchanged if there is no such place.
  static constexpr int ChangeInt(int StateInt, int Index, int Value) {
    if (!isPlace(Index)) return StateInt;
    const std::int64_t unit = power(Index - 1), above = power(Index);
    return int(Value * unit + StateInt % unit + StateInt / above * above);
  }
  static constexpr int GetNegative(float State) { return (State > 0) - (State < 0); }

 private:
  static constexpr bool isPlace(int index) { return index >= 1 && index <= 9; }
  static constexpr int power(int exponent) {
    int value = 1;
    while (exponent--) value *= 10;
    return value;
  }
};

}  // namespace dance
