/*
 * Reads and changes single settings directly in the text, so that comments and order survive. Both
 * value and setValue rely on find, which walks through the lines and gives the place of the
 * setting's line, or the place where a new one belongs.
 */
#include "foundation/text/ini_text.h"

#include "foundation/text/culture.h"
#include "foundation/text/parse.h"

namespace dance::ini {

namespace {

/// Where a setting's line is, or where it would go: then `size` is 0. `at` is npos when the section is missing.
struct Place {
  std::size_t at = std::string_view::npos, size = 0;
  std::string_view value;
};

Place find(std::string_view text, std::string_view section, std::string_view key) {
  const auto same = [](std::string_view a, std::string_view b) {
    return culture::lower(trimmed(a)) == culture::lower(trimmed(b));
  };
  Place place;
  bool inside = false;
  for (std::size_t at = 0, end; at < text.size(); at = end) {
    end = std::min(text.find('\n', at), text.size() - 1) + 1;
    const auto line = trimmed(text.substr(at, end - at));
    if (line.starts_with('[')) {
      // The search ends at the next heading, so a later section of the same name isn't looked at.
      if (inside) break;
      inside = same(line.substr(1, line.find(']') - 1), section);
      if (inside) place.at = end;
    } else if (inside && !line.empty()) {
      place.at = end;  // a new setting goes behind the section's last line, before any empty ones
      const auto equals = line.find('=');
      if (equals != line.npos && !line.starts_with(';') && same(line.substr(0, equals), key))
        return {at, end - at, trimmed(line.substr(equals + 1))};
    }
  }
  return place;
}

}  // namespace

std::optional<std::string> value(std::string_view text, std::string_view section, std::string_view key) {
  auto [at, size, value] = find(text, section, key);
  if (!size) return std::nullopt;
  // A lone quote is a value of its own, hence the check of the length.
  const bool quoted =
      value.size() > 1 && value.front() == value.back() && (value.front() == '"' || value.front() == '\'');
  return std::string(quoted ? value.substr(1, value.size() - 2) : value);
}

void setValue(std::string& text, std::string_view section, std::string_view key,
              std::optional<std::string_view> value) {
  for (const auto part : {section, key, value.value_or("")})
    if (part.find_first_of("\r\n") != part.npos) throw std::invalid_argument("a line break would begin another setting");
  // An added line must not join an unfinished last one. This comes before find, so that the places
  // it gives fit the changed text.
  if (!text.empty() && !text.ends_with('\n')) text += "\r\n";
  Place place = find(text, section, key);
  std::string line;
  // Without a value the line stays empty, and the replacement below removes the line that was
  // found or changes nothing.
  if (value) line.append(key).append("=").append(*value).append("\r\n");
  if (place.at == text.npos) {
    if (value) line = "[" + std::string(section) + "]\r\n" + line;
    place.at = text.size();
  }
  text.replace(place.at, place.size, line);
}

}  // namespace dance::ini
