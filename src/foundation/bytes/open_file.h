// Files of the system, as the client opens them: every opener says what others may do with the file meanwhile, and
// fails where that does not suit those who have it open. For any thread; all failures are exceptions.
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
  /// Fills `to`, or less where the file ends; answers how much.
  std::size_t read(std::span<std::uint8_t> to);
  void write(std::span<const std::uint8_t> bytes);
  /// All bytes where they lie, until the file is closed. For a file that nobody changes meanwhile.
  std::span<const std::uint8_t> content();
  void close();

 private:
  std::string path_;
  int file_;
  std::span<const std::uint8_t> content_;
};

/// Folders are none, and neither is what can not be looked at.
bool isFile(const std::string& path);
Bytes readFile(const std::string& path);
/// The new content stands beside the old one until it is complete, then takes its place.
void replaceFile(const std::string& path, std::span<const std::uint8_t> content);

}  // namespace dance
