#include "engine/part_file.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>
#include <mutex>
#include <system_error>
#include <utility>

namespace dance {

namespace {
std::recursive_mutex opening;  // removeLostParts() runs on another thread, and must not take a part that is just being opened
[[noreturn]] void failToWrite(const std::string& what) { throw std::system_error(errno, std::generic_category(), what); }
}  // namespace

void makeFolderFor(const std::string& file) {
  std::error_code missing;  // not reported here: opening the file will fail, and say why
  std::filesystem::create_directories(std::filesystem::path(file).parent_path(), missing);
}

void removeLostParts(const std::string& folder) {
  std::error_code failed;
  for (std::filesystem::recursive_directory_iterator at(folder, failed), end; !failed && at != end; at.increment(failed)) {
    if (auto file = at->path(); file.extension() == ".part") try {
        const std::lock_guard guard(opening);
        PartFile().open(file.replace_extension());  // never kept, so this deletes the part
      } catch (const std::system_error&) {
      }
  }
}

void PartFile::open(std::string name, bool isPrivate) {
  name_ = std::move(name);
  const std::lock_guard guard(opening);
  handle_ = ::open(part().c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, isPrivate ? 0600 : 0644);
  if (handle_ < 0) failToWrite(part());
  // The lock ends with the handle, so the part of a killed client blocks nobody. If something else had the lock until just now,
  // this file has been renamed or deleted since, and is no longer the part.
  struct stat locked, named;
  const bool ours = ::flock(handle_, LOCK_EX | LOCK_NB) == 0 && ::fstat(handle_, &locked) == 0 &&
                    ::stat(part().c_str(), &named) == 0 && locked.st_ino == named.st_ino;
  if (!ours) {
    close();
    errno = EBUSY;
    failToWrite(part());
  }
  if (isPrivate) ::fchmod(handle_, 0600);  // a killed client's part may be readable by everybody
  if (::ftruncate(handle_, 0) < 0) failToWrite(part());
}

void PartFile::write(std::string_view bytes) {
  while (!bytes.empty()) {
    const auto written = ::write(handle_, bytes.data(), bytes.size());
    if (written < 0 && errno != EINTR) failToWrite(part());
    if (written > 0) bytes.remove_prefix(std::size_t(written));
  }
}

void PartFile::keep() {
  if (handle_ < 0) return;
  std::filesystem::rename(part(), name_);
  close();
}

void PartFile::store() {
  if (::fsync(handle_) < 0) failToWrite(part());
  std::filesystem::rename(part(), name_);
  ::fsync(handle_);  // for its new name
  close();
}

void PartFile::discard() {
  if (handle_ < 0) return;
  ::unlink(part().c_str());
  close();
}

void PartFile::close() { ::close(std::exchange(handle_, -1)); }

}  // namespace dance
