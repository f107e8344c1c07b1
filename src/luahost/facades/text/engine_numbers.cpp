/*
 * Gives scripts arithmetic on vectors, rotations, colours and numbers, and turns numbers into
 * bytes, following the host's rules where Lua's own numbers differ. Most of it is small functions
 * without state that the member table at the end puts under script names. Cloning works
 * differently: the rows for it are attached to the value types themselves by a static object, and
 * the table refers to them by a generic entry.
 */
#include "luahost/facades/text/engine_numbers.h"

#include <bit>
#include <charconv>
#include <cmath>
#include <cstring>

#include "engine/binding/bits.h"
#include "engine/binding/operation.h"
#include "engine/drawing/mesh.h"

namespace dance {

namespace {

// ---- vectors and colours

Vector3 sum(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
Vector3 scaled(Vector3 v, float f) { return {v.x * f, v.y * f, v.z * f}; }
Quaternion turnProduct(Quaternion a, Quaternion b) { return glm::quat(a) * glm::quat(b); }
// Keeps the low eight bits and doesn't limit the value: 300 becomes 44 and -1 becomes 255.
int lowByte(Bits v) { return v & 0xFF; }
/// The components stay 0 to 255 instead of 0 to 1: the scripts expect that.
Color byteColor(Bits r, Bits g, Bits b, Bits a) {
  return {float(lowByte(r)), float(lowByte(g)), float(lowByte(b)), float(lowByte(a))};
}

// The copy is made by passing the argument by value.
template <class T>
T copy(T value) {
  return value;
}
// Expands to one row per type, which adds __clone__ to the class of that type.
template <class... T>
struct Copied {
  Extension rows[sizeof...(T)]{{classOf<T>(), [] {
                                  using Self = EngineNumbers;
                                  return MemberList{OPERATION(__clone__, copy<T>)};
                                }}...};
};
// A further value type becomes clonable when it is added to this list.
const Copied<Vector2, Vector3, Vector4, ByteColor, Color, Rect, Bounds, Quaternion, MeshPart> copied;

// ---- numbers

/// With two digits or more, halves are rounded away from zero. With fewer, the result is the nearest whole number, and halves
/// go to the even one.
double round(double v, int digits) {
  // Digits of 1, 0 or less end here. In the default rounding mode 2.5 gives 2 and 3.5 gives 4.
  if (digits < 2) return std::nearbyint(v);
  if (digits > 15) throw std::out_of_range("more than 15 digits");
  // The comparison is negated so that NaN returns here too. Doubles of this size have no fraction
  // left to round.
  if (!(std::abs(v) < 1e16)) return v;
  const double power = std::pow(10, digits);
  // For example, 1.125 with 2 digits becomes 112.5, then 113, then 1.13.
  return std::round(v * power) / power;
}
int larger(int a, int b) { return std::max(a, b); }
int smaller(int a, int b) { return std::min(a, b); }
template <class T>
T clamp(T v, T low, T high) {  // std::clamp doesn't allow swapped bounds
  // The lower bound is tested first: 5 between the swapped bounds 10 and 0 gives 10, while 12
  // gives 0. A NaN passes through unchanged.
  return v < low ? low : v > high ? high : v;
}
// Negating the smallest int directly would be undefined. As an unsigned number it wraps, so that
// one value stays negative.
float magnitude(int v) { return float(v < 0 ? int(0u - unsigned(v)) : v); }
int quotient(float a, float b) {
  const float q = a / b;
  // Positive infinity, as from 1 / 0, becomes the smallest int and not the largest.
  return q == HUGE_VALF ? std::numeric_limits<int>::min() : saturate<int>(q);
}
std::string inBase(Bits value, int base) {
  if (base == 10) return std::to_string(value);
  if (base != 2 && base != 8 && base != 16) throw std::invalid_argument("no such base: " + std::to_string(base));
  char text[32];
  // Written from the unsigned bit pattern, so -1 in base 16 is "ffffffff". Base 2 needs at most 32
  // digits, which fills the buffer exactly; no terminator is needed, since the end is passed
  // along.
  return {text, std::to_chars(text, std::end(text), unsigned(value), base).ptr};
}

// bytesOf copies memory as it lies, low byte first: the 32-bit number 1 gives 1, 0, 0, 0. The
// build stops on a machine with the other order.
static_assert(std::endian::native == std::endian::little);
template <class T>
Bytes bytesOf(T value) {
  Bytes bytes(sizeof value);
  std::memcpy(bytes.data(), &value, sizeof value);
  return bytes;
}

}  // namespace

// BitConverterGetBytes without a type in its name yields eight bytes, the same as the Long form.
MemberList EngineNumbers::members() {
  return {
      GENERIC(__clone__),
      OPERATION(Vector3_op_Addition, sum),
      OPERATION(Quaternion_op_Multiply, turnProduct),
      OPERATION(Vector3_op_Multiply, scaled),
      OPERATION(GetByte, lowByte),
      OPERATION(ColorByByte, byteColor),
      OPERATION(Round, round),
      OPERATION(MaxValue, larger),
      OPERATION(MinValue, smaller),
      OPERATION(Clamp, clamp<int>),
      OPERATION(Clamp1, clamp<float>),
      OPERATION(Abs, magnitude),
      OPERATION(FloatConverToInt32, quotient),
      OPERATION(ConvertToString, inBase),
      OPERATION(BitConverterGetBytes, bytesOf<std::int64_t>),
      OPERATION(BitConverterGetLongBytes, bytesOf<std::int64_t>),
      OPERATION(BitConverterGetULongBytes, bytesOf<std::uint64_t>),
      OPERATION(BitConverterGetIntBytes, bytesOf<Bits>),
      OPERATION(BitConverterGetUIntBytes, bytesOf<std::uint32_t>),
      OPERATION(BitConverterGetShortBytes, bytesOf<std::int16_t>),
      OPERATION(BitConverterGetUShortBytes, bytesOf<std::uint16_t>),
      OPERATION(BitConverterGetCharBytes, bytesOf<char16_t>),
      OPERATION(BitConverterGetBoolBytes, bytesOf<bool>),
      OPERATION(BitConverterGetFloatBytes, bytesOf<float>),
      OPERATION(BitConverterGetDoubleBytes, bytesOf<double>),
  };
}

}  // namespace dance
