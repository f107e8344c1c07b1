/*
 * Frames the fields that subclasses write and read. Encode puts a four-byte header before what
 * WriteImpl appends, and Decode takes the same header off before ReadImpl runs.
 */
#include "net/connection/base_message.h"

namespace dance::MusicCodec {

namespace {
template <class T>
T checked(std::size_t length) {
  if (!std::in_range<T>(length)) throw std::length_error(std::to_string(length) + " bytes are too long for a message");
  return T(length);
}
}  // namespace

Bytes BaseMessage::Encode() {
  writeStream.clear();
  WriteShort(0);
  WriteShort(GetMsgType());
  WriteImpl();
  // The length is known only now, so it replaces the two zero bytes written first: 300 bytes give
  // 1 and 44. More than 32767 bytes throw.
  msgLen = checked<std::int16_t>(writeStream.size());
  writeStream[0] = std::uint8_t(msgLen >> 8);
  writeStream[1] = std::uint8_t(msgLen);
  return writeStream;
}

void BaseMessage::Decode(const Bytes& bytes) {
  readStream = bytes;
  reader = ByteReader(readStream);
  msgLen = ReadShort();
  ReadShort();  // the type, by which the caller chose this class
  ReadImpl();
}

void BaseMessage::WriteString(std::string_view text) {
  ReverseWrite(checked<std::uint16_t>(text.size()));
  writeStream.insert(writeStream.end(), text.begin(), text.end());
}

Bytes BaseMessage::ReadBytes(int count) {
  const auto bytes = reader.take(count);
  return {bytes.begin(), bytes.end()};
}

}  // namespace dance::MusicCodec
