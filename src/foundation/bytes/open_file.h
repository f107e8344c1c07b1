// Opens files. Whoever opens one says what the rest of the program may do with it meanwhile. Opening fails if that conflicts
// with those who already have the file open. Works on any thread; all failures are exceptions.
#pragma once
#include <span>
#include <string>

#include "engine/binding/marshal.h"

namespace dance {

enum class FileMode { CreateNew = 1, Create, Open, OpenOrCreate, Truncate, Append };

class OpenFile {
 public:
  static constexpr int nobody = 0, reading = 1, writing = 2;  // `access` and `share` are sums of these

  OpenFile(const std::string& path, FileMode mode, int access, int share);
  OpenFile(OpenFile&& other) noexcept
      : path_(std::move(other.path_)), file_(std::exchange(other.file_, -1)), content_(std::exchange(other.content_, {})) {}
  ~OpenFile();

  std::int64_t size() const;
  std::int64_t position() const;
  void seek(std::int64_t position);
  /// Fills `to`, or less of it if the file ends. Returns the number of bytes.
  std::size_t read(std::span<std::uint8_t> to);
  void write(std::span<const std::uint8_t> bytes);
  /// A view of the whole file, valid until the file is closed. Nobody may change the file meanwhile.
  std::span<const std::uint8_t> content();
  void close();

 private:
  std::string path_;
  int file_;
  std::span<const std::uint8_t> content_;
};

/// False for folders, and for anything that can't be accessed.
bool isFile(const std::string& path);
Bytes readFile(const std::string& path);
/// Writes the new content beside the old file, which is only replaced once that is complete.
void replaceFile(const std::string& path, std::span<const std::uint8_t> content);
/// Like replaceFile, for what exists nowhere else: a power cut can't take both the old and the new content. This waits until
/// the device has stored the file, which may take longer than a frame.
void storeFile(const std::string& path, std::span<const std::uint8_t> content);

}  // namespace dance
