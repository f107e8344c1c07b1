// The Thrift compact protocol over plain bytes. Reader and writer are inlined and avoid copies. Malformed data throws
// ProtocolError, and neither a wrong count nor deep nesting makes a few bytes cost much memory or time.
//
//   CompactReader in(bytes);
//   in.readStruct([&](CompactReader::Field field) {
//     if (field.id == 1 && field.type == ThriftType::I32) id = in.readInteger<std::int32_t>();
//     else in.skip(field.type);
//   });
//
//   CompactWriter out;
//   out.writeStruct([&] { out.writeField(ThriftType::I32, 1), out.writeInteger(id); });
#pragma once
#include <bit>
#include <concepts>
#include <cstdint>
#include <cstring>
#include <limits>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace dance {

/// The types of values. Their numbers are those of the Thrift library, and schema files use them, too.
enum class ThriftType : std::uint8_t {
  Stop = 0, Void = 1, Bool = 2, Byte = 3, Double = 4, I16 = 6, I32 = 8, I64 = 10, String = 11, Struct = 12, Map = 13,
  Set = 14, List = 15
};

struct ProtocolError : std::runtime_error {
  using runtime_error::runtime_error;
};

namespace compact {

/// A type's number on the wire is its index here. A bool field has its value in the header: type 1 is true, type 2 false.
inline constexpr ThriftType types[] = {ThriftType::Stop,   ThriftType::Bool, ThriftType::Bool, ThriftType::Byte,
                                       ThriftType::I16,    ThriftType::I32,  ThriftType::I64,  ThriftType::Double,
                                       ThriftType::String, ThriftType::List, ThriftType::Set,  ThriftType::Map,
                                       ThriftType::Struct};
inline constexpr std::uint8_t wireTypes[16] = {0, 0, 1, 3, 7, 0, 4, 0, 5, 0, 6, 8, 12, 11, 10, 9};

inline constexpr int deepest = 64;

/// Counts one level of nested structures and containers for as long as it is in scope.
class Level {
 public:
  explicit Level(int& depth) : depth_(depth) {
    if (depth_ >= deepest) throw ProtocolError("compact protocol: nested too deeply");
    ++depth_;
  }
  Level(const Level&) = delete;
  ~Level() { --depth_; }

 private:
  int& depth_;
};

}  // namespace compact

class CompactReader {
 public:
  struct Field {
    ThriftType type;
    std::int16_t id;
  };
  struct List {  // also describes a set
    ThriftType element;
    std::uint32_t count;
  };
  struct Map {
    ThriftType key, value;
    std::uint32_t count;
  };

  explicit CompactReader(std::span<const std::uint8_t> bytes) : at_(bytes.data()), end_(at_ + bytes.size()) {}

  std::size_t left() const { return std::size_t(end_ - at_); }

  /// Calls `onField` for every field; it must read or skip the field's value.
  template <class F>
  void readStruct(F&& onField) {
    const compact::Level level(depth_);
    const std::int16_t outer = std::exchange(lastId_, 0);
    for (Field field = readField(); field.type != ThriftType::Stop; field = readField()) onField(field);
    lastId_ = outer;
  }

  List readList() {
    const std::uint8_t head = take();
    const std::uint32_t count = checked(head >> 4 == 15 ? readVarint() : head >> 4);
    return {elementType(head & 15, count), count};
  }
  Map readMap() {
    const std::uint32_t count = checked(readVarint());
    if (!count) return {ThriftType::Stop, ThriftType::Stop, 0};  // an empty map carries no types
    const std::uint8_t both = take();
    return {elementType(both >> 4, count), elementType(both & 15, count), count};
  }
  /// Limits how deeply containers may be nested. A recursive reader keeps the returned Level while it is inside a container.
  [[nodiscard]] compact::Level enter() { return compact::Level(depth_); }

  bool readBool() {
    const std::uint8_t wire = pendingBool_ ? std::exchange(pendingBool_, 0) : take();
    return wire == 1;
  }
  std::int8_t readByte() { return std::int8_t(take()); }
  /// I16, I32 and I64 look alike on the wire.
  template <std::signed_integral T>
  T readInteger() {
    const std::uint64_t folded = readVarint();
    const auto value = std::int64_t(folded >> 1) ^ -std::int64_t(folded & 1);
    if (!std::in_range<T>(value)) [[unlikely]]
      fail("integer out of range");
    return T(value);
  }
  double readDouble() {
    std::uint64_t bits = 0;
    const std::uint8_t* from = take(8);
    for (int i = 0; i < 8; ++i) bits |= std::uint64_t(from[i]) << 8 * i;
    return std::bit_cast<double>(bits);
  }
  /// Text or bytes; they live as long as the input.
  std::string_view readString() {
    const std::uint64_t size = readVarint();
    return {reinterpret_cast<const char*>(take(size)), std::size_t(size)};
  }

  void skip(ThriftType type) {
    switch (type) {
      case ThriftType::Bool: readBool(); return;
      case ThriftType::Byte: take(); return;
      case ThriftType::Double: take(8); return;
      case ThriftType::I16:
      case ThriftType::I32:
      case ThriftType::I64: readVarint(); return;
      case ThriftType::String: readString(); return;
      case ThriftType::Struct: readStruct([this](Field field) { skip(field.type); }); return;
      case ThriftType::List:
      case ThriftType::Set: {
        const auto level = enter();
        const List list = readList();
        for (std::uint32_t i = 0; i < list.count; ++i) skip(list.element);
        return;
      }
      case ThriftType::Map: {
        const auto level = enter();
        const Map map = readMap();
        for (std::uint32_t i = 0; i < map.count; ++i) skip(map.key), skip(map.value);
        return;
      }
      default: fail("unknown type");
    }
  }

 private:
  [[noreturn]] static void fail(const char* what) { throw ProtocolError(std::string("compact protocol: ") + what); }

  std::uint8_t take() {
    if (at_ == end_) [[unlikely]]
      fail("the data ends early");
    return *at_++;
  }
  const std::uint8_t* take(std::uint64_t size) {
    if (size > left()) [[unlikely]]
      fail("the data ends early");
    return std::exchange(at_, at_ + size);
  }
  std::uint64_t readVarint() {
    std::uint64_t value = take();
    if (value < 0x80) [[likely]]
      return value;
    value &= 0x7f;
    for (int shift = 7; shift < 64; shift += 7) {
      const std::uint8_t next = take();
      value |= std::uint64_t(next & 0x7f) << shift;
      if (next < 0x80) return value;
    }
    fail("a number without end");
  }
  std::uint32_t checked(std::uint64_t count) const {
    if (count > left()) [[unlikely]]  // the smallest element is one byte
      fail("more elements than bytes");
    return std::uint32_t(count);
  }
  static ThriftType typeOf(std::uint8_t wire) {
    if (wire >= std::size(compact::types)) [[unlikely]]
      fail("unknown type");
    return compact::types[wire];
  }
  static ThriftType elementType(std::uint8_t wire, std::uint32_t count) {
    const ThriftType type = typeOf(wire);
    if (type == ThriftType::Stop && count) [[unlikely]]
      fail("elements without a type");
    return type;
  }
  Field readField() {
    const std::uint8_t head = take();
    const std::uint8_t wire = head & 15;
    if (!wire) return {ThriftType::Stop, 0};
    lastId_ = head >> 4 ? std::int16_t(lastId_ + (head >> 4)) : readInteger<std::int16_t>();
    pendingBool_ = wire <= 2 ? wire : 0;
    return {typeOf(wire), lastId_};
  }

  const std::uint8_t* at_;
  const std::uint8_t* end_;
  int depth_ = 0;
  std::int16_t lastId_ = 0;
  std::uint8_t pendingBool_ = 0;  // a bool field's value, read with its header
};

class CompactWriter {
 public:
  std::span<const std::uint8_t> bytes() const { return {buffer_.data(), size_}; }
  /// Moves the written bytes out. After that, the writer is empty.
  std::vector<std::uint8_t> take() {
    buffer_.resize(std::exchange(size_, 0));
    return std::exchange(buffer_, {});
  }
  /// Writes zeros, as room for a header that the caller fills in.
  void reserve(std::size_t count) { std::memset(room(count), 0, count), size_ += count; }

  /// `fields` writes the fields: for each, it calls writeField and then writes the value.
  template <class F>
  void writeStruct(F&& fields) {
    const compact::Level level(depth_);
    const std::int16_t outer = std::exchange(lastId_, 0);
    fields();
    put(0);
    lastId_ = outer;
  }
  void writeField(ThriftType type, std::int16_t id) {
    pendingBool_ = type == ThriftType::Bool;
    if (pendingBool_)
      pendingId_ = id;
    else
      writeFieldHeader(compact::wireTypes[std::size_t(type)], id);
  }

  void writeListHeader(ThriftType element, std::uint32_t count) {
    const std::uint8_t wire = compact::wireTypes[std::size_t(element)];
    put(std::uint8_t((count < 15 ? count : 15) << 4 | wire));
    if (count >= 15) writeVarint(count);
  }
  void writeMapHeader(ThriftType key, ThriftType value, std::uint32_t count) {
    writeVarint(count);
    if (count) put(std::uint8_t(compact::wireTypes[std::size_t(key)] << 4 | compact::wireTypes[std::size_t(value)]));
  }
  /// For lists that may have to leave elements out: `elements` returns how many it has written, at most `expected`.
  template <class F>
  void writeList(ThriftType element, std::uint32_t expected, F&& elements) {
    writeCounted(expected, [&](std::uint32_t count) { writeListHeader(element, count); }, elements);
  }
  template <class F>
  void writeMap(ThriftType key, ThriftType value, std::uint32_t expected, F&& entries) {
    writeCounted(expected, [&](std::uint32_t count) { writeMapHeader(key, value, count); }, entries);
  }

  void writeBool(bool value) {
    const std::uint8_t wire = value ? 1 : 2;
    if (std::exchange(pendingBool_, false))
      writeFieldHeader(wire, pendingId_);
    else
      put(wire);
  }
  void writeByte(std::int8_t value) { put(std::uint8_t(value)); }
  void writeInteger(std::int64_t value) { writeVarint(std::uint64_t(value) << 1 ^ std::uint64_t(value >> 63)); }
  void writeDouble(double value) {
    const auto bits = std::bit_cast<std::uint64_t>(value);
    std::uint8_t* to = room(8);
    for (int i = 0; i < 8; ++i) to[i] = std::uint8_t(bits >> 8 * i);
    size_ += 8;
  }
  void writeString(std::string_view text) {
    writeVarint(text.size());
    std::memcpy(room(text.size()), text.data(), text.size());
    size_ += text.size();
  }

 private:
  std::uint8_t* room(std::size_t count) {
    if (buffer_.size() - size_ <= count) [[unlikely]]
      buffer_.resize(2 * (size_ + count) + 64);
    return buffer_.data() + size_;
  }
  void put(std::uint8_t byte) { *room(1) = byte, ++size_; }
  void writeVarint(std::uint64_t value) {
    std::uint8_t* to = room(10);
    for (; value >= 0x80; value >>= 7) *to++ = std::uint8_t(value | 0x80);
    *to++ = std::uint8_t(value);
    size_ = std::size_t(to - buffer_.data());
  }
  void writeFieldHeader(std::uint8_t wire, std::int16_t id) {
    const int step = id - lastId_;
    if (step > 0 && step <= 15) {
      put(std::uint8_t(step << 4 | wire));
    } else {
      put(wire);
      writeInteger(id);
    }
    lastId_ = id;
  }
  template <class Header, class F>
  void writeCounted(std::uint32_t expected, const Header& header, F& elements) {
    const compact::Level level(depth_);
    const std::size_t start = size_;
    header(expected);
    const std::size_t body = size_;
    const std::uint32_t count = elements();
    if (count == expected) return;
    // The header of a shorter list is never longer, so the body can only move towards the front.
    const std::size_t length = size_ - body;
    size_ = start;
    header(count);
    std::memmove(room(length), buffer_.data() + body, length);
    size_ += length;
  }

  std::vector<std::uint8_t> buffer_;
  std::size_t size_ = 0;
  int depth_ = 0;
  std::int16_t lastId_ = 0, pendingId_ = 0;
  bool pendingBool_ = false;
};

}  // namespace dance
