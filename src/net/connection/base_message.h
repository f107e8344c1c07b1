// Messages that are written field by field, after the header of a game-server frame: the whole length and the type, two bytes
// each. Every number has its high byte first.
#pragma once
#include <bit>

#include "foundation/bytes/byte_reader.h"

namespace dance::MusicCodec {

class BaseMessage {
 public:
  virtual ~BaseMessage() = default;

  /// Fails when the message is too long for its length field, as WriteString does for a text.
  Bytes Encode();
  /// Fails when the bytes end too early.
  void Decode(const Bytes& bytes);
  std::int16_t getMsgLength() const { return msgLen; }

  virtual int GetReadPos() const { return int(readStream.size() - reader.left()); }
  virtual int GetWritePos() const { return int(writeStream.size()); }
  virtual void WriteImpl() = 0;
  virtual void ReadImpl() = 0;
  virtual std::int16_t GetMsgType() const = 0;

 protected:
  void WriteByte(int value) { writeStream.push_back(std::uint8_t(value)); }
  void WriteBytes(const Bytes& bytes) { writeStream.insert(writeStream.end(), bytes.begin(), bytes.end()); }
  void WriteShort(std::int16_t value) { ReverseWrite(value); }
  void WriteInt(std::int32_t value) { ReverseWrite(value); }
  void WriteLong(std::int64_t value) { ReverseWrite(value); }
  void WriteDouble(double value) { ReverseWrite(value); }
  void WriteBoolean(bool value) { WriteByte(value); }
  void WriteString(std::string_view text);

  std::uint8_t ReadByte() { return reader.number<std::uint8_t>(); }
  Bytes ReadBytes(int count);
  std::int16_t ReadShort() { return reversed<std::int16_t>(); }
  std::int32_t ReadInt() { return reversed<std::int32_t>(); }
  std::int64_t ReadLong() { return reversed<std::int64_t>(); }
  double ReadDouble() { return reversed<double>(); }
  bool ReadBoolean() { return ReadByte() != 0; }
  std::string ReadString() { return reader.text(reversed<std::uint16_t>()); }

 private:
  template <class T>
  void ReverseWrite(T value) {
    appendNumber(writeStream, value);
    std::reverse(writeStream.end() - sizeof value, writeStream.end());
  }
  template <class T>
  T reversed() {
    std::array<std::uint8_t, sizeof(T)> raw;
    std::ranges::reverse_copy(reader.take(sizeof(T)), raw.begin());
    return std::bit_cast<T>(raw);
  }

  Bytes readStream, writeStream;
  ByteReader reader{{}};
  std::int16_t msgLen = 0;
};

}  // namespace dance::MusicCodec
