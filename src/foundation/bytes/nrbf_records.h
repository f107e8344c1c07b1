// The numbers of the [MS-NRBF] format.
#pragma once
#include <cstdint>

namespace dance::nrbf {

enum Record : std::uint8_t {
  Header, ObjectOfKnownType, SystemObjectWithType = 4, ObjectWithType, Text, Array, LoneNumber, Reference, Null, End, Library,
  ShortNulls, Nulls, NumberArray, ObjectArray, TextArray
};
/// What the fields of a type, or the elements of an array, hold.
enum Kind : std::uint8_t { Primitive, TextField, ObjectField, SystemField, ClassField, ObjectsField, TextsField, NumbersField };
enum PrimitiveKind : std::uint8_t {
  Boolean = 1, Byte, Double = 6, Int16, Int32, Int64, SByte, Single, TimeSpan, DateTime, UInt16, UInt32, UInt64
};

}  // namespace dance::nrbf
