// Animators know their states and parameters by numbers that are made from the names.
#pragma once
#include "engine/binding/marshal.h"

namespace dance {

/// 32-bit FNV-1 of the bytes; 0 for an empty text.
constexpr int hashOfName(std::string_view name) {
  if (name.empty()) return 0;
  std::uint32_t hash = 0x811C9DC5;
  for (const char each : name) hash = hash * 0x01000193 ^ std::uint8_t(each);
  return int(hash);
}

/// A state or a parameter, given by its name or by its number.
struct NameHash {
  int value;
  std::string_view name;  // empty when a number was given; valid only during the call
  NameHash(int value) : value(value) {}
  NameHash(std::string_view name) : value(hashOfName(name)), name(name) {}
  NameHash(const std::string& name) : NameHash(std::string_view(name)) {}
  NameHash(const char* name) : NameHash(std::string_view(name)) {}
  std::string shown() const { return name.empty() ? std::to_string(value) : std::string(name); }
};
template <>
struct Type<NameHash> {
  static constexpr std::string_view name = "name or its number";
  static void push(lua_State* L, NameHash v) { dance::push(L, v.value); }
  static NameHash get(lua_State* L, int i) {
    return lua_type(L, i) == LUA_TNUMBER ? NameHash(dance::get<int>(L, i)) : NameHash(dance::get<std::string_view>(L, i));
  }
};

}  // namespace dance
