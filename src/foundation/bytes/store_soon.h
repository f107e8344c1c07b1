// Has the device store files without delay. Otherwise it keeps them in memory for up to half a minute, and a dead battery takes
// them.
#pragma once
#include <string>

namespace dance {

/// Returns at once: another thread waits for the device. storeFile() in open_file.h waits itself.
void storeSoon(const std::string& path);

}  // namespace dance
