// Streams of bytes that host code and scripts share.
#pragma once
#include "engine/binding/class_table.h"
#include "foundation/bytes/byte_reader.h"
#include "foundation/bytes/open_file.h"

namespace dance {

class Stream : public Object {
  PLAIN_CLASS(Stream, Object)
 public:
  virtual std::int64_t get_Length() const = 0;
  virtual std::int64_t get_Position() const = 0;
  virtual void set_Position(std::int64_t position) = 0;
  /// Reads up to `count` bytes from the position on, fewer at the end of the stream.
  virtual Bytes Read(int count) = 0;
  /// Overwrites what is at the position. The stream becomes longer if necessary.
  virtual void Write(std::string_view bytes) = 0;
  virtual void Close() {}

  /// A view of all bytes, valid while the stream is open and nobody changes it.
  virtual std::span<const std::uint8_t> content() = 0;
};

class FileStream : public Stream {
  PLAIN_CLASS(FileStream, Stream)
 public:
  explicit FileStream(OpenFile file) : file(std::move(file)) {}

  std::int64_t get_Length() const override { return file.size(); }
  std::int64_t get_Position() const override { return file.position(); }
  void set_Position(std::int64_t position) override { file.seek(position); }
  Bytes Read(int count) override;
  void Write(std::string_view bytes) override { file.write(asBytes(bytes)); }
  std::span<const std::uint8_t> content() override { return file.content(); }
  void Close() override { file.close(); }

 private:
  OpenFile file;
};

class MemoryStream : public Stream {
  PLAIN_CLASS(MemoryStream, Stream)
 public:
  Bytes bytes;

  MemoryStream() = default;
  explicit MemoryStream(Bytes from) : bytes(std::move(from)) {}

  std::int64_t get_Length() const override { return std::int64_t(bytes.size()); }
  std::int64_t get_Position() const override { return std::int64_t(position); }
  void set_Position(std::int64_t value) override;
  Bytes ToArray() const { return bytes; }
  Bytes Read(int count) override;
  void Write(std::string_view more) override;
  std::span<const std::uint8_t> content() override { return bytes; }
  /// The bytes from the position on.
  std::span<const std::uint8_t> rest() const { return std::span(bytes).subspan(std::min(position, bytes.size())); }

 private:
  std::size_t position = 0;
};

}  // namespace dance
