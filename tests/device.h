// The device that tests write to. It can be full, and it remembers which files it was told to store at once.
#pragma once
#include <atomic>
#include <string>

namespace device {
inline std::atomic<bool> isFull = false;
bool hasStored(const std::string& file);
}  // namespace device
