/*
 * Checks the compact reader and writer against bytes that the Thrift library wrote. One sample
 * struct serves two tests: copied through reader and writer it must come out byte for byte the
 * same, and skipped it must be used up exactly. Cut short at any point, it must raise
 * ProtocolError, as must a few handmade inputs. The last test covers lists whose count is known
 * only after their elements are written.
 */
#include "data/codec/compact_protocol.h"

#include <gtest/gtest.h>
#include <thrift/protocol/TCompactProtocol.h>
#include <thrift/transport/TBufferTransports.h>

namespace dance {
namespace {

using Bytes = std::vector<std::uint8_t>;

/// Copies whatever the input holds, value by value.
void copyValue(ThriftType type, CompactReader& in, CompactWriter& out) {
  switch (type) {
    case ThriftType::Bool: return out.writeBool(in.readBool());
    case ThriftType::Byte: return out.writeByte(in.readByte());
    case ThriftType::Double: return out.writeDouble(in.readDouble());
    case ThriftType::I16: return out.writeInteger(in.readInteger<std::int16_t>());
    case ThriftType::I32: return out.writeInteger(in.readInteger<std::int32_t>());
    case ThriftType::I64: return out.writeInteger(in.readInteger<std::int64_t>());
    case ThriftType::String: return out.writeString(in.readString());
    case ThriftType::Struct:
      return out.writeStruct([&] {
        in.readStruct([&](CompactReader::Field field) {
          // In a struct a bool has no byte of its own: its value sits in the field header. So
          // writeBool has to follow writeField directly.
          out.writeField(field.type, field.id);
          copyValue(field.type, in, out);
        });
      });
    case ThriftType::Map: {
      const auto map = in.readMap();
      out.writeMapHeader(map.key, map.value, map.count);
      for (auto i = map.count; i--;) copyValue(map.key, in, out), copyValue(map.value, in, out);
      return;
    }
    default: {
      const auto list = in.readList();
      out.writeListHeader(list.element, list.count);
      for (auto i = list.count; i--;) copyValue(list.element, in, out);
    }
  }
}

/// Makes a struct with every kind of field, written by the Thrift library itself.
Bytes writtenByLibrary() {
  using namespace apache::thrift;
  using namespace apache::thrift::protocol;
  auto buffer = std::make_shared<transport::TMemoryBuffer>();
  TCompactProtocol out(buffer);
  out.writeStructBegin("");
  int id = 0;
  // Steps from 1 to 15 fit in the field header, others need the id written out. Below, 15 still
  // fits, 16 doesn't, and -3 goes back, from 101 to 98.
  const auto field = [&](TType type, int step = 1) { out.writeFieldBegin("", type, std::int16_t(id += step)); };
  for (bool value : {true, false}) field(T_BOOL), out.writeBool(value);
  for (int value : {0, 127, -128}) field(T_BYTE), out.writeByte(std::int8_t(value));
  for (int value : {0, -1, 32767, -32768}) field(T_I16), out.writeI16(std::int16_t(value));
  // 63 becomes 126 in zigzag form and fits in one byte; 64 becomes 128 and needs two.
  for (int value : {63, 64, INT32_MAX, INT32_MIN}) field(T_I32, 15), out.writeI32(value);
  for (std::int64_t value : {INT64_MAX, INT64_MIN}) field(T_I64, 16), out.writeI64(value);
  for (double value : {0.0, -1.5, 1e300}) field(T_DOUBLE, -3), out.writeDouble(value);
  for (std::size_t size : {0, 5, 200}) field(T_STRING), out.writeString(std::string(size, '\xe5'));
  // Up to 14 elements a list's count fits in its header; from 15 on it follows as a number. An
  // empty map is a single zero byte without types.
  for (std::uint32_t count : {0, 14, 15, 300}) {
    field(T_LIST), out.writeListBegin(T_I32, count);
    for (std::uint32_t i = 0; i < count; ++i) out.writeI32(-int(i));
    field(T_MAP), out.writeMapBegin(T_STRING, T_BOOL, count);
    for (std::uint32_t i = 0; i < count; ++i) out.writeString(std::to_string(i)), out.writeBool(i % 2);
  }
  field(T_SET), out.writeSetBegin(T_STRUCT, 2);
  for (int value : {1, 2}) {
    out.writeStructBegin("");
    out.writeFieldBegin("", T_I32, 1), out.writeI32(value);
    out.writeFieldStop(), out.writeStructEnd();
  }
  // After the nested structs the ids go on from 104, the set's own, not from the 1 used inside
  // them.
  field(T_BOOL), out.writeBool(true);
  out.writeFieldStop();
  std::uint8_t* bytes;
  std::uint32_t size;
  // The pointer leads into `buffer`, so the bytes are copied out while it still exists.
  buffer->getBuffer(&bytes, &size);
  return {bytes, bytes + size};
}

TEST(CompactProtocol, AgreesWithTheLibrary) {
  const Bytes original = writtenByLibrary();
  CompactReader in(original);
  CompactWriter out;
  copyValue(ThriftType::Struct, in, out);
  EXPECT_EQ(in.left(), 0u);
  EXPECT_EQ(Bytes(out.bytes().begin(), out.bytes().end()), original);

  CompactReader again(original);
  again.skip(ThriftType::Struct);
  EXPECT_EQ(again.left(), 0u);
}

TEST(CompactProtocol, RefusesBadBytes) {
  const Bytes original = writtenByLibrary();
  // The outer stop byte comes last, so each shorter piece is incomplete.
  for (std::size_t cut = 0; cut < original.size(); ++cut) {
    CompactReader in({original.data(), cut});
    EXPECT_THROW(in.skip(ThriftType::Struct), ProtocolError) << cut;
  }
  // In the first case each 19 after the field header is a list holding one list, so the nesting
  // needs a limit. F0 announces 2147483647 elements of type 0, which names nothing to read, so the
  // end of the data can't be relied on to stop the loop. The text's length is 2^64-1, which would
  // wrap if added to a position.
  const std::pair<const char*, Bytes> cases[] = {
      {"endless nesting", Bytes(100000, 0x19)},
      {"a huge count of elements without a type", {0x19, 0xF0, 0xFF, 0xFF, 0xFF, 0xFF, 0x07}},
      {"a huge count of bytes", {0x19, 0xF3, 0xFF, 0xFF, 0xFF, 0xFF, 0x0F, 0, 0}},
      {"an unknown type", {0x1D, 0}},
      {"a text longer than the data", {0x18, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0x01, 0}},
      {"a number without end", Bytes(30, 0xFF)},
  };
  for (auto& [name, bytes] : cases) {
    CompactReader in(bytes);
    EXPECT_THROW(in.skip(ThriftType::Struct), ProtocolError) << name;
  }
}

TEST(CompactProtocol, CountsWhatWasWritten) {
  for (std::uint32_t expected : {3u, 20u, 200u}) {
    CompactWriter out, plain;
    // The callback returns the true count, 2. The expected count may need a longer header: 3 fits
    // in one byte, 20 needs two and 200 three. None of that may show in the result.
    out.writeList(ThriftType::I32, expected, [&] { return out.writeInteger(5), out.writeInteger(6), 2u; });
    plain.writeListHeader(ThriftType::I32, 2), plain.writeInteger(5), plain.writeInteger(6);
    EXPECT_TRUE(std::ranges::equal(out.bytes(), plain.bytes())) << expected;
  }
}

}  // namespace
}  // namespace dance
