// States and parameters of animators go by numbers, which are made of their names.
#pragma once
#include <cstdint>
#include <string_view>

namespace dance {

/// 32-bit FNV-1 of the bytes; 0 for an empty text.
constexpr int hashOfName(std::string_view name) {
  if (name.empty()) return 0;
  std::uint32_t hash = 0x811C9DC5;
  for (const char each : name) hash = hash * 0x01000193 ^ std::uint8_t(each);
  return int(hash);
}

/// What stands for a state or a parameter: its name or its number.
struct NameHash {
  int value;
  NameHash(int value) : value(value) {}
  NameHash(std::string_view name) : value(hashOfName(name)) {}
  NameHash(const std::string& name) : NameHash(std::string_view(name)) {}
  NameHash(const char* name) : NameHash(std::string_view(name)) {}
};

}  // namespace dance
