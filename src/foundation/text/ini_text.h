// Settings in the form of INI files: lines of key=value under heads of [section]. Names of both are the same
// in small and capital letters, and a line that begins with ";" is a comment.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace dance::ini {

std::optional<std::string> value(std::string_view text, std::string_view section, std::string_view key);

/// Puts the line in its place and leaves all others as they are. Without a value the line goes.
void setValue(std::string& text, std::string_view section, std::string_view key,
              std::optional<std::string_view> value);

}  // namespace dance::ini
