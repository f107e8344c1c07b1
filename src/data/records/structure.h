// Generated structures: server messages and table rows that travel in the Thrift compact protocol. Each is a class whose
// members are the rows of a table, written as in an interface definition:
//
//   STRUCTURE(MusicVolumeCfg, Row, {1, text, "name"}, {2, real, "time"}, {3, real, "volume"});
//
// Reading, writing, the text form, and all that scripts see and replace follow from the table: here the properties
// Name, Time and Volume, and the presence flags name, time and volume in __isset. Host code writes
// row->get<"Volume">(); a wrong name does not compile.
#pragma once
#include <span>

#include "data/records/field.h"
#include "data/records/protocol.h"
#include "engine/binding/map.h"

namespace dance {

/// The families differ in what a field's presence flag means:
///                                   Row                  Message              Plain
///   the field is assigned           the flag is set      the flag is set      the flag stays
///   it arrives with a wrong type    the flag stays       the flag is cleared  the flag is cleared
///   it is written                   if set and not null  if set and not null  if not null
enum class Family { Row, Message, Plain };

struct Layout {
  const char* name;
  Family family;
  std::span<const Field> fields;
  const ClassInfo* flags;  // the class of __isset
  mutable Slot constructed{}, read{}, write{}, text{};

  /// Returns the members that scripts see: those of the table, and the class's `own`.
  MemberList members(const ClassInfo& type, const MemberList& own = {}) const;
  MemberList flagMembers() const;
  const Field* find(int id) const;
  consteval const Field& named(std::string_view property) const {
    for (auto& field : fields)
      if (field.property == property) return field;
    throw "no such field";
  }
};

class Structure : public Object, protected FieldTypes {
 public:
  using Self = Structure;
  using Super = Object;
  using enum Family;
  ~Structure() override;

  const Layout& layout() const { return layout_; }
  Any value(const Field& field) const;
  void assign(const Field& field, Any value);
  std::uint64_t flags = 0;  // see Field::flag

  /// Overwrites the fields that arrive, and keeps the others.
  void Read(TProtocol* iprot);
  void Write(TProtocol* oprot);
  std::string ToString();

 protected:
  explicit Structure(const Layout& layout);
  /// Belongs on the last line of every constructor, so that a script that replaces one sees the finished object.
  void made() const {
    if (layout_.constructed) [[unlikely]]
      layout_.constructed.call<void>(this);
  }

 private:
  static std::size_t place(const Field& field) { return std::size_t(field.id - 1); }

  const Layout& layout_;
  std::vector<Any> values_;
};

/// Returns the value if it is a whole number of any kind. Anything else throws.
std::int64_t wholeNumber(const Any& value);

/// Converts a field's value to the type that host code uses for it.
template <ThriftType wire>
auto fromField(const Any& value) {
  using enum ThriftType;
  if constexpr (wire == Bool) return value.as<bool>();
  if constexpr (wire == Byte) return std::uint8_t(wholeNumber(value));
  if constexpr (wire == I16) return std::int16_t(wholeNumber(value));
  if constexpr (wire == I32) return std::int32_t(wholeNumber(value));
  if constexpr (wire == I64) return wholeNumber(value);
  if constexpr (wire == Double) return value.as<double>();
  if constexpr (wire == String) return value.as<std::string>();
  if constexpr (wire == Struct) return Shared<Structure>(value.object<Structure>());
  if constexpr (wire == List || wire == Set) return value.as<Shared<dance::List<Any>>>();
  if constexpr (wire == Map) return value.as<Shared<dance::Map>>();
}

/// Typed access to the fields of one structure.
template <class T>
class StructureOf : public Structure {
 public:
  template <Name Property>
  auto get() const {
    constexpr const Field& field = T::layout.named(Property.text);
    return fromField<field.type.wire>(value(field));
  }
  template <Name Property, class V>
  void set(V value) {
    constexpr const Field& field = T::layout.named(Property.text);
    if constexpr (std::is_enum_v<V> || (std::is_integral_v<V> && !std::is_same_v<V, bool>))
      assign(field, std::int64_t(value));
    else
      assign(field, std::move(value));
  }

 protected:
  StructureOf() : Structure(T::layout) {}
};

/// The presence flags of a structure, as scripts copy and assign them.
template <class T>
struct Isset {
  using Self = Isset;
  using Super = void;
  static MemberList members() { return T::layout.flagMembers(); }
  std::uint64_t flags = 0;
};

/// Declares the table inside a class that has other members as well.
#define FIELDS(structure, family, ...)                                                                  \
 public:                                                                                                \
  using Self = structure;                                                                               \
  using Super = ::dance::Structure;                                                                     \
  static constexpr bool replaceable = true;                                                             \
  static constexpr ::dance::Field fields[] = {__VA_ARGS__};                                             \
  static constexpr ::dance::Layout layout{#structure, family, fields,                                   \
                                          &::dance::classOf<::dance::Isset<structure>>()};              \
  static ::dance::MemberList members();                                                                 \
                                                                                                        \
 private:                                                                                               \
  inline static const ::dance::thunks::Registration flagsRegistered{                                    \
      ::dance::classOf<::dance::Isset<structure>>(), #structure ".Isset", false}

#define STRUCTURE(structure, family, ...)                                                                   \
  class structure : public ::dance::StructureOf<structure> {                                                \
    FIELDS(structure, family, __VA_ARGS__);                                                                 \
                                                                                                            \
   public:                                                                                                  \
    structure() { made(); }                                                                                 \
  };                                                                                                        \
  inline ::dance::MemberList structure::members() { return layout.members(::dance::classOf<structure>()); } \
  inline const ::dance::thunks::Registration registered_##structure{::dance::creatable<structure>(), #structure, false}

}  // namespace dance
