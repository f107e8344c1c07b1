// Bytes that are appended as they arrive and read as far as they go: Put, Flip, Get what is whole, Compact.
#pragma once
#include "foundation/bytes/streams.h"

namespace dance {

class ByteBuffer : public Object {
  CLASS(ByteBuffer, Object)
 public:
  /// With room for so many bytes; it grows.
  explicit ByteBuffer(int maxSize);

  // Over what stands at the position, and on behind the end.
  void Put(const Bytes& bytes, int length);
  void Put(const Bytes& bytes) { HOTFIX(Put, bytes); m_leftRecvMsgBuf->Write(asText(bytes)); }
  /// So many bytes from the stream's position on.
  void Put(Shared<MemoryStream> stream, int iLength);
  /// Fills the array as far as there is something. Answers how many bytes it got.
  int Get(Ref<Bytes> bytes);
  /// Appends so many bytes to the stream.
  void Get(Shared<MemoryStream> stream, int iLength);

  void Flip() { HOTFIX(Flip); m_leftRecvMsgBuf->set_Position(0); }
  void Clear();
  std::int64_t Remaining() { HOTFIX(Remaining); return Length() - Position(); }
  bool HasRemaining() { HOTFIX(HasRemaining); return Length() > Position(); }
  std::int64_t Position() { HOTFIX(Position); return m_leftRecvMsgBuf->get_Position(); }
  std::int64_t Length() { HOTFIX(Length); return m_leftRecvMsgBuf->get_Length(); }
  void SetPosition(std::int64_t position) { HOTFIX(SetPosition, position); m_leftRecvMsgBuf->set_Position(position); }
  /// Drops what was read. The rest moves to the front, and the position behind it.
  void Compact();

  /// What lies ahead of the position.
  std::span<const std::uint8_t> ahead() const { return m_leftRecvMsgBuf->rest(); }

 private:
  Shared<MemoryStream> m_leftRecvMsgBuf = make<MemoryStream>();
};

}  // namespace dance
