#include "device.h"

#include <unistd.h>

#include <cerrno>
#include <filesystem>
#include <mutex>
#include <set>

namespace {
std::mutex storing;
std::set<std::string> stored;
}  // namespace

bool device::hasStored(const std::string& file) {
  const std::lock_guard guard(storing);
  return stored.contains(file);
}

/// Takes the place of the system's function for all tests.
int fsync(int file) {
  const std::lock_guard guard(storing);
  std::error_code closed;
  stored.insert(std::filesystem::read_symlink("/proc/self/fd/" + std::to_string(file), closed));
  errno = ENOSPC;
  return device::isFull ? -1 : 0;
}
