/*
 * Moves single field values between `Any` and the Thrift compact protocol, steered by the declared
 * type of the field. Structures call in once per field, and a struct value calls back into
 * Structure::Read or Structure::Write, so nested records, lists and maps recurse through readValue
 * and writeValue. A value of the wrong type is skipped on reading, which leaves the stream at the
 * next field, but throws ProtocolError on writing. The three public functions look for a script's
 * replacement before they do anything else.
 */
#include "data/records/protocol_file.h"

#include <set>

#include "engine/binding/fixed_methods.h"

namespace dance {

namespace {

/// Whole numbers of all sizes look alike on the wire, so inside a container they are accepted for one another.
bool fits(const FieldType& declared, ThriftType arrived) {
  // Byte is left out because the compact protocol stores it as one raw byte, while the other whole
  // numbers are of variable length. A list declared as i64 may thus arrive with I16 elements, and
  // is then read by its declared type.
  const auto isWhole = [](ThriftType t) { return t == ThriftType::I16 || t == ThriftType::I32 || t == ThriftType::I64; };
  return arrived == declared.wire || (isWhole(arrived) && isWhole(declared.wire));
}

// The number is not checked against the enumeration, so a value without a name survives reading
// and writing.
Any numberOf(const FieldType& declared, std::int64_t value) {
  if (declared.enumeration) return Any::EnumMember{&declared.enumeration(), value};
  return value;
}

bool readValue(const FieldType& declared, Any& value, TProtocol& from);

// Containers are filled in place: after a failure they hold what arrived before it.

bool readList(const FieldType& declared, Any& value, TProtocol& from) {
  const auto head = from.in.readList();
  // The element type matters only if there are elements: in this protocol an empty map, for
  // instance, carries no types at all.
  if (head.count && !fits(*declared.element, head.element)) {
    // The elements must still be consumed, or the next field header would be read from the middle
    // of this container. `value` keeps what it held.
    for (auto i = head.count; i--;) from.in.skip(head.element);
    return false;
  }
  const auto list = make<List<Any>>();
  value = list;
  std::set<Map::Key> held;
  for (auto i = head.count; i--;) {
    Any element;
    // An inner container that doesn't fit has already been skipped, so only its place is lost: of
    // three inner lists whose second has the wrong element type, two remain.
    if (!readValue(*declared.element, element, from)) continue;
    // Only sets of values other than records drop duplicates. The first of equal elements stays in
    // its place, so 3, 5, 3 becomes 3, 5.
    const bool again = declared.wire == ThriftType::Set && !declared.element->record &&
                       !held.insert(Map::keyOf(element)).second;
    if (!again) list->items.push_back(std::move(element));
  }
  return true;
}

bool readMap(const FieldType& declared, Any& value, TProtocol& from) {
  const auto head = from.in.readMap();
  if (head.count && !(fits(*declared.key, head.key) && fits(*declared.element, head.value))) {
    for (auto i = head.count; i--;) from.in.skip(head.key), from.in.skip(head.value);
    return false;
  }
  const auto map = make<Map>();
  value = map;
  for (auto i = head.count; i--;) {
    // Key and element are both consumed before the entry is kept or dropped, as they alternate in
    // the stream.
    Any key, element;
    readValue(*declared.key, key, from);
    if (readValue(*declared.element, element, from)) map->set_Item(std::move(key), std::move(element));
  }
  return true;
}

/// Reads a value whose type fits. Returns false for a container whose elements don't fit, which it skips.
bool readValue(const FieldType& declared, Any& value, TProtocol& from) {
  using enum ThriftType;
  switch (declared.wire) {
    case Bool: value = from.in.readBool(); break;
    case Byte:
      // Only 0 to 127 is accepted, the same range that writeValue enforces. A byte below zero ends
      // the whole reading instead of being skipped.
      if (const auto byte = from.in.readByte(); byte >= 0)
        value = std::int64_t(byte);
      else
        throw ProtocolError("a byte below zero");
      break;
    case I16: value = numberOf(declared, from.in.readInteger<std::int16_t>()); break;
    case I32: value = numberOf(declared, from.in.readInteger<std::int32_t>()); break;
    case I64: value = numberOf(declared, from.in.readInteger<std::int64_t>()); break;
    case Double: value = from.in.readDouble(); break;
    case String: value = from.in.readString(); break;
    case Struct: {
      // A new record is made each time, so nothing of a record that the field held before is
      // merged into it. It is stored before it is read, so a failure inside leaves the part that
      // arrived.
      const Shared<Structure> record = static_cast<Structure*>(declared.record->create(*declared.record));
      value = record;
      record->Read(&from);
      break;
    }
    case Map: return readMap(declared, value, from);
    // Lists and sets both end up here, and both are held as a List.
    default: return readList(declared, value, from);
  }
  return true;
}

[[noreturn]] void misfit(const Any& value) { throw ProtocolError(value.toText() + " does not fit its field"); }

// Checks the range before narrowing: 40000 in an I16 field throws, where a plain cast would write
// -25536.
template <std::signed_integral T>
T within(const Any& value, T least = std::numeric_limits<T>::min()) {
  const auto whole = wholeNumber(value);
  if (whole < least || whole > std::numeric_limits<T>::max()) misfit(value);
  return T(whole);
}
template <class T>
const T& exactly(const Any& value) {
  if (auto* same = value.exactly<T>()) return *same;
  misfit(value);
}
// Null fails here too. The class is compared as well, so a record of an unrelated class is not
// written under this field's type.
template <class T>
T& objectOf(const Any& value, const ClassInfo& type = classOf<T>()) {
  if (auto* object = value.object<T>(); object && object->classInfo().is(type)) return *object;
  misfit(value);
}

void writeValue(const FieldType& declared, const Any& value, TProtocol& to) {
  using enum ThriftType;
  // WriteField leaves out a missing field, but a container has already announced its count, so a
  // gap in it can not be left out.
  if (value.missing()) throw ProtocolError("a container with a missing element can not be written");
  switch (declared.wire) {
    case Bool: return to.out.writeBool(exactly<bool>(value));
    case Byte: return to.out.writeByte(within<std::int8_t>(value, 0));
    case I16: return to.out.writeInteger(within<std::int16_t>(value));
    case I32: return to.out.writeInteger(within<std::int32_t>(value));
    case I64: return to.out.writeInteger(wholeNumber(value));
    case Double: return to.out.writeDouble(exactly<double>(value));
    case String: return to.out.writeString(exactly<std::string>(value));
    case Struct: return objectOf<Structure>(value, *declared.record).Write(&to);
    case Map: {
      auto& items = objectOf<dance::Map>(value).items;
      // The header names the declared types, not those of the values at hand. Each key and element
      // is therefore checked against them as it is written.
      to.out.writeMapHeader(declared.key->wire, declared.element->wire, std::uint32_t(items.size()));
      for (auto& [key, element] : items) {
        // Keys are held as a variant, and become an `Any` again to pass the same checks as other
        // values.
        writeValue(*declared.key, std::visit([](auto& k) { return Any(k); }, key), to);
        writeValue(*declared.element, element, to);
      }
      return;
    }
    default: {
      auto& items = objectOf<dance::List<Any>>(value).items;
      to.out.writeListHeader(declared.element->wire, std::uint32_t(items.size()));
      for (auto& element : items) writeValue(*declared.element, element, to);
    }
  }
}

// A field itself must match exactly, unlike the elements of a container: an i32 field that arrives
// as I64 is skipped.
bool take(const FieldType& declared, Any& param, ThriftType type, TProtocol& from) {
  if (type == declared.wire) return readValue(declared, param, from);
  from.in.skip(type);
  return false;
}

}  // namespace

bool TProtocolFile::ReadFile(const FieldType& declared, Any& param, ThriftType type, TProtocol* iprot) {
  // The replacement gets `param` by reference, so that it can fill it, and the wire type as a
  // number, but not `declared`.
  if (const Slot& fix = slot<Self, "ReadFile">; fix) [[unlikely]]
    return fix.call<bool>(nullptr, Ref<Any>(param), int(type), iprot);
  return take(declared, param, type, *iprot);
}

bool TProtocolFile::ReadFileTL(const FieldType& declared, Any& param, ThriftType type, TProtocol* iprot) {
  if (const Slot& fix = slot<Self, "ReadFileTL">; fix) [[unlikely]]
    return fix.call<bool>(nullptr, Ref<Any>(param), int(type), iprot);
  // The declared type is shared by all records of the layout, so the class is exchanged in a copy.
  // If `param` holds no record, the declared class stays.
  FieldType same = declared;
  if (auto* held = param.object<Structure>()) same.record = &held->classInfo();
  return take(same, param, type, *iprot);
}

void TProtocolFile::WriteField(TProtocol* oprot, const Field& field, const Any& param, bool isset) {
  if (const Slot& fix = slot<Self, "WriteField">; fix) [[unlikely]]
    return fix.call<void>(nullptr, oprot, int(field.type.wire), int(field.id), param, isset);
  if (!isset || param.missing()) return;
  // The header goes out before the value is checked, so if writeValue throws, the output ends in
  // an unfinished field.
  oprot->out.writeField(field.type.wire, field.id);
  writeValue(field.type, param, *oprot);
}

MEMBERS(TProtocolFile) {
  return withFixed(
      {"HashSetReplace", "HashSetAndList", "ReadList", "ReadMap", "MapGetType", "ReadClass", "ReadClassTL",
       "SetWriteField", "GetTType", "SetMapListComPlex", "SetMapDicComPlex"},
      {METHOD(WriteTStruct), GENERIC(ReadFile), GENERIC(ReadFileTL), GENERIC(WriteField), CONSTRUCTOR()});
}

}  // namespace dance
