/*
 * Opens files through POSIX calls and enforces the sharing rules with a table of all files that
 * this program holds open. The constructor adds an entry and `close` removes it, both under one
 * lock, while reading and writing use the descriptor without it. The rules bind only those who
 * open files through this class. The functions at the end handle whole files on top of it, and
 * replace a file through a `PartFile`.
 */
#include "foundation/bytes/open_file.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <mutex>
#include <optional>
#include <system_error>

#include "engine/part_file.h"
#include "foundation/bytes/byte_reader.h"

namespace dance {

namespace {

struct Holder {
  int file;
  dev_t device;
  ino_t node;
  int access, share;
};
// Guards `holders`.
std::mutex lock;
auto& holders = *new std::vector<Holder>;  // never destroyed, as static objects may still hold open files

// The default argument takes errno at the call, so nothing that could change errno may come
// between the failed call and this one.
[[noreturn]] void fail(const std::string& what, int error = errno) {
  throw std::system_error(error, std::generic_category(), what);
}

/// Closes the file unless it is handed on.
struct Opening {
  int file;
  ~Opening() {
    if (file >= 0) ::close(file);
  }
};

}  // namespace

OpenFile::OpenFile(const std::string& path, FileMode mode, int access, int share) : path_(path) {
  static constexpr int modes[] = {O_CREAT | O_EXCL, O_CREAT, 0, O_CREAT, 0, O_CREAT | O_APPEND};
  const bool changes = mode != FileMode::Open && mode != FileMode::OpenOrCreate;
  if (mode < FileMode::CreateNew || mode > FileMode::Append || access < reading || access > (reading | writing) ||
      (changes && !(access & writing)))
    fail(path, EINVAL);
  const int how = access == reading ? O_RDONLY : access == writing ? O_WRONLY : O_RDWR;
  // Create and Truncate don't empty the file here, since the sharing rules haven't been checked
  // yet. Truncate also lacks O_CREAT, so the file must exist.
  Opening opening{::open(path.c_str(), how | modes[int(mode) - 1] | O_CLOEXEC, 0666)};
  struct stat facts;
  if (opening.file < 0 || ::fstat(opening.file, &facts)) fail(path);
  const std::lock_guard guard(lock);
  // Conflicts count in both directions. If one holder reads and shares reading (1, 1), a request
  // to write gives 2 & ~1 = 2 and fails. Files are compared by device and inode, so different
  // paths to one file still conflict.
  for (auto& other : holders)
    if (other.device == facts.st_dev && other.node == facts.st_ino && ((access & ~other.share) || (other.access & ~share)))
      fail(path, EBUSY);
  if ((mode == FileMode::Create || mode == FileMode::Truncate) && ::ftruncate(opening.file, 0)) fail(path);
  // The descriptor is handed over only after the entry exists. If adding it throws, `opening`
  // still closes the file.
  holders.push_back({opening.file, facts.st_dev, facts.st_ino, access, share});
  file_ = std::exchange(opening.file, -1);
}

OpenFile::~OpenFile() {
  try {
    // A destructor must not throw, so whoever needs to know about a failure has to call `close`
    // first.
    close();
  } catch (const std::exception&) {
  }
}

void OpenFile::close() {
  if (const auto mapped = std::exchange(content_, {}); !mapped.empty())
    ::munmap(const_cast<std::uint8_t*>(mapped.data()), mapped.size());
  // Marks the object as closed, which makes a second call harmless, as well as the destructor of
  // an object that was moved from.
  const int file = std::exchange(file_, -1);
  if (file < 0) return;
  // Held over both steps, because another thread's open can get the same number as soon as it is
  // free, and its entry must survive.
  const std::lock_guard guard(lock);
  std::erase_if(holders, [=](const Holder& h) { return h.file == file; });
  if (::close(file)) fail(path_);
}

std::int64_t OpenFile::size() const {
  struct stat facts;
  if (::fstat(file_, &facts)) fail(path_);
  return facts.st_size;
}

std::int64_t OpenFile::position() const {
  const auto at = ::lseek(file_, 0, SEEK_CUR);
  if (at < 0) fail(path_);
  return at;
}
void OpenFile::seek(std::int64_t position) {
  if (::lseek(file_, position, SEEK_SET) < 0) fail(path_);
}

std::size_t OpenFile::read(std::span<std::uint8_t> to) {
  std::size_t done = 0;
  while (done < to.size()) {
    const auto count = ::read(file_, to.data() + done, to.size() - done);
    // An interrupted call is repeated, and a short read continues where it stopped.
    if (count < 0 && errno != EINTR) fail(path_);
    if (count == 0) break;
    if (count > 0) done += std::size_t(count);
  }
  return done;
}

void OpenFile::write(std::span<const std::uint8_t> bytes) {
  while (!bytes.empty()) {
    const auto count = ::write(file_, bytes.data(), bytes.size());
    if (count < 0 && errno != EINTR) fail(path_);
    if (count > 0) bytes = bytes.subspan(std::size_t(count));
  }
}

std::span<const std::uint8_t> OpenFile::content() {
  if (!content_.empty()) return content_;
  const auto length = std::size_t(size());
  // mmap refuses a length of zero.
  if (!length) return {};
  void* const start = ::mmap(nullptr, length, PROT_READ, MAP_SHARED, file_, 0);
  if (start == MAP_FAILED) fail(path_);
  return content_ = {static_cast<const std::uint8_t*>(start), length};
}

bool isFile(const std::string& path) {
  std::error_code none;
  return std::filesystem::is_regular_file(path, none);
}

Bytes readFile(const std::string& path) {
  OpenFile file(path, FileMode::Open, OpenFile::reading, OpenFile::reading);
  Bytes content(std::size_t(file.size()));
  // The size is taken once, so a file that shrinks in between is an error and not a shorter
  // result.
  if (file.read(content) != content.size()) throw std::runtime_error(path + " was cut short while it was read");
  return content;
}

static void writeWhole(const std::string& path, std::span<const std::uint8_t> content, void (PartFile::*keep)()) {
  // Fails if the old file couldn't be written in place, as when it is in use or write-protected.
  std::optional<OpenFile> old;
  // Opening without truncation leaves the old content intact. `old` stays open until the function
  // returns, so nobody else can open that file through `OpenFile` during the exchange.
  if (std::filesystem::exists(path)) old.emplace(path, FileMode::Open, OpenFile::writing, OpenFile::nobody);
  PartFile file;
  file.open(path);
  file.write(asText(content));
  (file.*keep)();
}
void replaceFile(const std::string& path, std::span<const std::uint8_t> content) { writeWhole(path, content, &PartFile::keep); }
void storeFile(const std::string& path, std::span<const std::uint8_t> content) { writeWhole(path, content, &PartFile::store); }

}  // namespace dance
