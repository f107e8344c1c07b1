// Encodes and decodes the structures of messages.h in the compact protocol, by their lists of fields. Apache Thrift's own
// implementation does the work, and so tests the client's.
#pragma once
#include <thrift/protocol/TCompactProtocol.h>
#include <thrift/transport/TBufferTransports.h>

#include <type_traits>

namespace server {

using namespace apache::thrift::protocol;

// Picks the wire type at compile time. What matches no other case counts as a list, so a field of
// an unsupported plain type, such as a double, fails to compile at value_type.
template <class T>
constexpr TType kindOf() {
  if constexpr (std::is_same_v<T, bool>) return T_BOOL;
  else if constexpr (std::is_same_v<T, std::int32_t>) return T_I32;
  else if constexpr (std::is_same_v<T, std::int64_t>) return T_I64;
  else if constexpr (std::is_same_v<T, std::string>) return T_STRING;
  else if constexpr (requires(T value) { value.fields(); }) return T_STRUCT;
  else return T_LIST;
}

template <class T>
void write(TProtocol& to, T& value) {
  constexpr TType kind = kindOf<T>();
  if constexpr (kind == T_BOOL) to.writeBool(value);
  else if constexpr (kind == T_I32) to.writeI32(value);
  else if constexpr (kind == T_I64) to.writeI64(value);
  else if constexpr (kind == T_STRING) to.writeString(value);
  else if constexpr (kind == T_LIST) {
    to.writeListBegin(kindOf<typename T::value_type>(), std::uint32_t(value.size()));
    for (auto& each : value) write(to, each);
  } else {
    // Names stay empty because the compact protocol sends only the IDs of fields.
    to.writeStructBegin("");
    // A field's ID is its place in fields(), from 1: the third gets 3. Inserting or reordering
    // fields there renumbers those behind, and the other side would then misread or skip them.
    std::int16_t id = 0;
    const auto field = [&](auto& content) {
      to.writeFieldBegin("", kindOf<std::remove_reference_t<decltype(content)>>(), ++id);
      write(to, content);
    };
    // The comma fold runs from left to right, which the counting of IDs relies on.
    std::apply([&](auto&... all) { (field(all), ...); }, value.fields());
    to.writeFieldStop();
    to.writeStructEnd();
  }
}

/// Reads a value. Fields that its structure doesn't have are skipped.
template <class T>
void read(TProtocol& from, T& value) {
  constexpr TType kind = kindOf<T>();
  if constexpr (kind == T_BOOL) from.readBool(value);
  else if constexpr (kind == T_I32) from.readI32(value);
  else if constexpr (kind == T_I64) from.readI64(value);
  else if constexpr (kind == T_STRING) from.readString(value);
  else if constexpr (kind == T_LIST) {
    TType type;
    std::uint32_t count;
    from.readListBegin(type, count);
    // Elements of another type would be read as garbage. An empty list has none, so its type
    // doesn't matter.
    if (count && type != kindOf<typename T::value_type>()) throw std::runtime_error("a list with elements of another type");
    while (count--) read(from, value.emplace_back());
  } else {
    std::string name;
    TType type;
    std::int16_t id;
    from.readStructBegin(name);
    while (from.readFieldBegin(name, type, id), type != T_STOP) {
      std::int16_t at = 0;
      // Counts through the members until one has the ID and type that came. For ID 2 the first
      // call returns false, the second reads, and || stops there. If the type differs, no member
      // takes the field: it is skipped, and the member keeps its value.
      const auto taken = [&](auto& content) {
        if (++at != id || type != kindOf<std::remove_reference_t<decltype(content)>>()) return false;
        read(from, content);
        return true;
      };
      if (!std::apply([&](auto&... all) { return (taken(all) || ...); }, value.fields())) from.skip(type);
      from.readFieldEnd();
    }
    from.readStructEnd();
  }
}

// Takes a copy because write needs an object that it may change, while frame passes a const
// message.
template <class T>
std::string encoded(T value) {
  auto bytes = std::make_shared<apache::thrift::transport::TMemoryBuffer>();
  TCompactProtocol to(bytes);
  write(to, value);
  return bytes->getBufferAsString();
}

// The buffer only points into `bytes`, which therefore has to live until read is done. Bytes after
// the end of the structure are ignored.
template <class T>
T decoded(std::string bytes) {
  TCompactProtocol from(std::make_shared<apache::thrift::transport::TMemoryBuffer>(
      reinterpret_cast<std::uint8_t*>(bytes.data()), std::uint32_t(bytes.size())));
  T value;
  read(from, value);
  return value;
}

// A frame consists of its whole length and its type, two bytes each, and the encoded structure.

constexpr std::size_t headerSize = 4;
constexpr std::size_t longestFrame = 32767;  // the client reads the length as a signed number

// The length counts the header too and goes high byte first: a payload of 300 bytes makes 304,
// sent as 1 and 48. The type has just its low byte, so it can't exceed 255. Too long a payload
// throws instead of sending a length that the client would misread.
inline std::string frame(int type, const std::string& payload) {
  const std::size_t size = headerSize + payload.size();
  if (size > longestFrame) throw std::runtime_error("the answer is too long for a frame");
  return std::string{char(size >> 8), char(size), '\0', char(type)} + payload;
}
template <class Message>
std::string frame(const Message& message) { return frame(Message::type, encoded(message)); }

}  // namespace server
