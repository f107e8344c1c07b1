// Names that come from other players and become names of files.
#pragma once
#include <algorithm>
#include <string_view>

namespace dance {

/// Whether the name can't lead into another folder, and has no characters that would break a request's header or a log line.
inline bool isPlainName(std::string_view name) {
  return !name.empty() && name.size() <= 200 && name != "." && name != ".." && std::ranges::none_of(name, [](unsigned char c) {
    return c < ' ' || c == 127 || std::string_view("/\\\"':").find(char(c)) != std::string_view::npos;
  });
}

}  // namespace dance
