// Streams of bytes that host code and scripts share.
#pragma once
#include "engine/binding/class_table.h"
#include "foundation/bytes/open_file.h"

namespace dance {

class FileStream : public Object {
  PLAIN_CLASS(FileStream, Object)
 public:
  explicit FileStream(OpenFile file) : file(std::move(file)) {}

  std::int64_t get_Length() const { return file.size(); }
  std::int64_t get_Position() const { return file.position(); }
  void set_Position(std::int64_t position) { file.seek(position); }
  /// So many bytes from the position on, or fewer where the file ends.
  Bytes Read(int count);
  void Write(const Bytes& bytes) { file.write(bytes); }
  void Close() { file.close(); }

 private:
  OpenFile file;
};

class MemoryStream : public Object {
  PLAIN_CLASS(MemoryStream, Object)
 public:
  Bytes bytes;

  MemoryStream() = default;
  explicit MemoryStream(Bytes from) : bytes(std::move(from)) {}

  std::int64_t get_Length() const { return std::int64_t(bytes.size()); }
  std::int64_t get_Position() const { return std::int64_t(position); }
  void set_Position(std::int64_t value);
  Bytes ToArray() const { return bytes; }
  /// So many bytes from the position on, or fewer where the stream ends.
  Bytes Read(int count);
  /// Over what stands at the position, and on behind the end.
  void Write(const Bytes& more) { write(more); }
  void write(std::span<const std::uint8_t> more);
  /// What lies ahead of the position.
  std::span<const std::uint8_t> rest() const { return std::span(bytes).subspan(std::min(position, bytes.size())); }

 private:
  std::size_t position = 0;
};

}  // namespace dance
