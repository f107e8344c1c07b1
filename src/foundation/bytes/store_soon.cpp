#include "foundation/bytes/store_soon.h"

#include <fcntl.h>
#include <unistd.h>

#include <mutex>
#include <set>
#include <thread>
#include <utility>

namespace dance {

namespace {

std::mutex storing;
auto& unsafeFiles = *new std::set<std::string>;  // never destroyed, as the thread may still run when the program ends
bool isStoring = false;

void storeAll() {
  std::unique_lock guard(storing);
  while (!unsafeFiles.empty()) {
    const auto files = std::exchange(unsafeFiles, {});
    guard.unlock();
    for (auto& path : files) {
      const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
      ::fsync(file);
      ::close(file);
    }
    guard.lock();
  }
  isStoring = false;
}

}  // namespace

void storeSoon(const std::string& path) {
  const std::lock_guard guard(storing);
  unsafeFiles.insert(path);
  if (!isStoring) std::thread(storeAll).detach();
  isStoring = true;
}

}  // namespace dance
