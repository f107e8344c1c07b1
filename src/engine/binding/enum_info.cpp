#include "engine/binding/enum_info.h"

#include <charconv>

namespace dance {

EnumInfo::EnumInfo(std::string_view name, std::string_view text, bool global) : text(text) {
  type.enumeration = this;
  type.isGlobal = global;
  type.valueSize = sizeof(std::int64_t);
  ClassRegistry::add(type, name);
}

// `text` is copied from the declaration: names, some of them followed by "= number" or "= an earlier name".
const std::vector<std::pair<std::string, std::int64_t>>& EnumInfo::entries() const {
  auto& all = *entries_;
  if (!all.empty()) return all;
  const auto trim = [](std::string_view t) {
    const auto from = t.find_first_not_of(" \n\t"), to = t.find_last_not_of(" \n\t");
    return from == t.npos ? std::string_view() : t.substr(from, to - from + 1);
  };
  std::int64_t next = 0;
  for (auto rest = text; !rest.empty();) {
    const auto comma = std::min(rest.find(','), rest.size());
    auto name = trim(rest.substr(0, comma));
    rest.remove_prefix(std::min(comma + 1, rest.size()));
    if (name.empty()) continue;
    if (const auto equals = name.find('='); equals != name.npos) {
      auto value = trim(name.substr(equals + 1));
      name = trim(name.substr(0, equals));
      const bool hex = value.starts_with("0x");
      if (hex) value.remove_prefix(2);
      if (std::from_chars(value.data(), value.data() + value.size(), next, hex ? 16 : 10).ec != std::errc())
        for (auto& [earlier, number] : all)
          if (earlier == value) next = number;
    }
    all.emplace_back(name, next++);
  }
  return all;
}

std::optional<std::int64_t> EnumInfo::valueOf(std::string_view name) const {
  for (auto& [entry, value] : entries())
    if (entry == name) return value;
  return std::nullopt;
}

std::string EnumInfo::nameOf(std::int64_t value) const {
  for (auto& [entry, number] : entries())
    if (number == value) return entry;
  return std::to_string(value);
}

}  // namespace dance
