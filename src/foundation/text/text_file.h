// Text files: UTF-8, unless a byte order mark at the beginning names another encoding. Failures are exceptions.
#pragma once
#include <string>
#include <vector>

namespace dance {

std::string readText(const std::string& path);
/// Accepts any of the usual line ends.
std::vector<std::string> readLines(const std::string& path);

}  // namespace dance
