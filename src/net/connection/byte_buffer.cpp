/*
 * Keeps bytes in one memory stream whose single position serves both writing and reading. A Put
 * leaves the position behind the new bytes, so Flip has to come before Get, and Compact after it.
 */
#include "net/connection/byte_buffer.h"

#include "engine/binding/operation.h"

namespace dance {

namespace {
// Returns a view, and throws for a negative length or one beyond the bytes rather than giving
// fewer than were asked for.
std::span<const std::uint8_t> first(std::span<const std::uint8_t> bytes, int length) {
  if (length < 0 || std::size_t(length) > bytes.size())
    throw std::out_of_range(std::to_string(length) + " of " + std::to_string(bytes.size()) + " bytes");
  return bytes.first(std::size_t(length));
}
}  // namespace

ByteBuffer::ByteBuffer(int maxSize) {
  m_leftRecvMsgBuf->bytes.reserve(std::size_t(std::clamp(maxSize, 0, 1 << 20)));  // scripts may ask for any size
  HOTFIX_NEW(maxSize);
}

void ByteBuffer::Put(const Bytes& bytes, int length) {
  HOTFIX(Put, bytes, length);
  m_leftRecvMsgBuf->Write(asText(first(bytes, length)));
}
void ByteBuffer::Put(Shared<MemoryStream> stream, int iLength) {
  HOTFIX(Put, stream, iLength);
  m_leftRecvMsgBuf->Write(asText(first(needed(stream, "stream").rest(), iLength)));
  // The bytes were taken through a view, which does not move the stream.
  stream->set_Position(stream->get_Position() + iLength);
}

int ByteBuffer::Get(Ref<Bytes> bytes) {
  HOTFIX(Get, bytes);
  // With 10 bytes ahead and an array of 4, this takes 4; with nothing ahead it takes none.
  const auto got = ahead().first(std::min(ahead().size(), bytes.value.size()));
  std::ranges::copy(got, bytes.value.begin());
  SetPosition(Position() + std::int64_t(got.size()));
  return int(got.size());
}
void ByteBuffer::Get(Shared<MemoryStream> stream, int iLength) {
  HOTFIX(Get, stream, iLength);
  needed(stream, "stream").set_Position(stream->get_Length());
  stream->Write(asText(first(ahead(), iLength)));
  SetPosition(Position() + iLength);
}

void ByteBuffer::Clear() {
  HOTFIX(Clear);
  m_leftRecvMsgBuf->bytes.clear();
  m_leftRecvMsgBuf->set_Position(0);
}

void ByteBuffer::Compact() {
  HOTFIX(Compact);
  if (!Position()) return;
  auto& bytes = m_leftRecvMsgBuf->bytes;
  // With 10 bytes and the position at 6, the first 6 go and 4 stay. The count comes from the old
  // position, so that may change only afterwards.
  bytes.erase(bytes.begin(), bytes.end() - std::ptrdiff_t(ahead().size()));
  SetPosition(Length());
}

MEMBERS(ByteBuffer) {
  return {OVERLOAD(Put, const Bytes&, int), OVERLOAD(Put, const Bytes&), OVERLOAD(Put, Shared<MemoryStream>, int),
          OVERLOAD(Get, Ref<Bytes>), OVERLOAD(Get, Shared<MemoryStream>, int), METHOD(Flip), METHOD(Clear), METHOD(Remaining),
          METHOD(HasRemaining), METHOD(Position), METHOD(Length), METHOD(SetPosition), METHOD(Compact),
          HIDDEN_FIELD(m_leftRecvMsgBuf), CONSTRUCTOR(int)};
}

}  // namespace dance
