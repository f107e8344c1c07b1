// Settings in the form of INI files: lines of key=value under [section] headings. Letter case doesn't matter in keys and
// section names, and a line that begins with ";" is a comment.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace dance::ini {

std::optional<std::string> value(std::string_view text, std::string_view section, std::string_view key);

/// Writes the setting's line and leaves all others as they are. Without a value the line is removed.
void setValue(std::string& text, std::string_view section, std::string_view key,
              std::optional<std::string_view> value);

}  // namespace dance::ini
