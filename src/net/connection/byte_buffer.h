// Collects bytes as they arrive until they can be read: Put them, Flip, Get what is complete, then Compact.
#pragma once
#include "foundation/bytes/streams.h"

namespace dance {

class ByteBuffer : public Object {
  CLASS(ByteBuffer, Object)
 public:
  /// Begins with room for `maxSize` bytes, and grows when it has to.
  explicit ByteBuffer(int maxSize);

  // Writes at the position, over the bytes that are there, and makes the buffer longer when necessary.
  void Put(const Bytes& bytes, int length);
  void Put(const Bytes& bytes) { HOTFIX(Put, bytes); m_leftRecvMsgBuf->Write(asText(bytes)); }
  /// Takes `iLength` bytes from the stream's position on.
  void Put(Shared<MemoryStream> stream, int iLength);
  /// Fills the array with as many bytes as there are, and returns how many it got.
  int Get(Ref<Bytes> bytes);
  /// Appends `iLength` bytes to the stream.
  void Get(Shared<MemoryStream> stream, int iLength);

  void Flip() { HOTFIX(Flip); m_leftRecvMsgBuf->set_Position(0); }
  void Clear();
  std::int64_t Remaining() { HOTFIX(Remaining); return Length() - Position(); }
  bool HasRemaining() { HOTFIX(HasRemaining); return Length() > Position(); }
  std::int64_t Position() { HOTFIX(Position); return m_leftRecvMsgBuf->get_Position(); }
  std::int64_t Length() { HOTFIX(Length); return m_leftRecvMsgBuf->get_Length(); }
  void SetPosition(std::int64_t position) { HOTFIX(SetPosition, position); m_leftRecvMsgBuf->set_Position(position); }
  /// Drops the bytes that were read, and moves the others to the front. The next Put appends to them. If none were read,
  /// it does nothing, and the next Put overwrites them.
  void Compact();

  /// The bytes from the position on, which have not been read.
  std::span<const std::uint8_t> ahead() const { return m_leftRecvMsgBuf->rest(); }

 private:
  Shared<MemoryStream> m_leftRecvMsgBuf = make<MemoryStream>();
};

}  // namespace dance
