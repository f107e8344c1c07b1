// One field of a generated structure, as a row of its table: {12, i32, "switchUIID"}.
#pragma once
#include "data/codec/compact_protocol.h"
#include "engine/binding/class_table.h"

namespace dance {

struct FieldType {
  ThriftType wire;
  bool isText = false;                                 // if not, a string is bytes
  const ClassInfo* record = nullptr;                   // for a structure
  const EnumInfo& (*enumeration)() = nullptr;          // for an i32 with named values
  const FieldType *element = nullptr, *key = nullptr;  // for a container
};

/// The words for types in the tables. A container inside another needs a name first: constexpr FieldType numbers = list(i32).
struct FieldTypes {
  static constexpr FieldType boolean{ThriftType::Bool}, u8{ThriftType::Byte}, i16{ThriftType::I16}, i32{ThriftType::I32},
      i64{ThriftType::I64}, real{ThriftType::Double}, text{ThriftType::String, true}, bytes{ThriftType::String};
  template <class Structure>
  static constexpr FieldType record{.wire = ThriftType::Struct, .record = &classOf<Structure>()};
  template <NamedEnum E>
  static constexpr FieldType enumeration{.wire = ThriftType::I32,
                                         .enumeration = []() -> const EnumInfo& { return enumInfo(E()); }};

  static consteval FieldType list(const FieldType& element) { return {.wire = ThriftType::List, .element = &element}; }
  static consteval FieldType setOf(const FieldType& element) { return {.wire = ThriftType::Set, .element = &element}; }
  static consteval FieldType map(const FieldType& key, const FieldType& value) {
    return {.wire = ThriftType::Map, .element = &value, .key = &key};
  }
};

struct Field {
  std::int16_t id;
  FieldType type;
  const char* name;     // as in the definition; the presence flag has the same name
  char property[32]{};  // the same, with a capital first letter
  mutable Slot get{}, set{};  // replacements by scripts, the only part of a table that changes

  consteval Field(int id, const FieldType& type, const char* name) : id(std::int16_t(id)), type(type), name(name) {
    if (id < 1 || id > 64) throw "presence flags are the bits of one number";
    for (int i = 0; name[i]; ++i) property[i] = name[i];
    if (property[0] >= 'a' && property[0] <= 'z') property[0] -= 'a' - 'A';
  }
  std::uint64_t flag() const { return std::uint64_t(1) << (id - 1); }
};

}  // namespace dance
