// Enumerations with names. ENUM declares one at namespace scope, NESTED_ENUM inside a class:
//
//   ENUM(EUpdatePriority, Realtime, High, Normal, Low, Max);
//
// The names come from the text of the declaration and are read on first use. Scripts see the members as typed
// values under the enumeration's name.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/binding/class_info.h"

namespace dance {

struct EnumInfo {
  ClassInfo type;
  std::string_view text;

  EnumInfo(std::string_view name, std::string_view text, bool global);
  const std::vector<std::pair<std::string, std::int64_t>>& entries() const;
  std::optional<std::int64_t> valueOf(std::string_view name) const;
  /// The member's name, or the number where no member has the value.
  std::string nameOf(std::int64_t value) const;

 private:
  Lasting<std::vector<std::pair<std::string, std::int64_t>>> entries_;
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) { enumInfo(e); };

template <NamedEnum E>
std::string nameOf(E value) {
  return enumInfo(value).nameOf(std::int64_t(value));
}

#define ENUM(name, ...)                                          \
  enum class name : int { __VA_ARGS__ };                         \
  inline ::dance::EnumInfo info_##name{#name, #__VA_ARGS__, true}; \
  inline const ::dance::EnumInfo& enumInfo(name) { return info_##name; }

/// `outer` is the class the declaration stands in, with its own outer classes before it: Outer.Inner.
#define NESTED_ENUM(outer, name, ...)                                                \
  enum class name : int { __VA_ARGS__ };                                             \
  inline static ::dance::EnumInfo info_##name{#outer "." #name, #__VA_ARGS__, false}; \
  friend const ::dance::EnumInfo& enumInfo(name) { return info_##name; }

}  // namespace dance
