// Files of text: UTF-8, unless the mark at the beginning names another encoding. Failures are exceptions.
#pragma once
#include <string>
#include <vector>

namespace dance {

std::string readText(const std::string& path);
/// Lines end in any of the usual ways.
std::vector<std::string> readLines(const std::string& path);

}  // namespace dance
