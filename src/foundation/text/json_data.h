// JSON as external services read and write it. An object is a JsonData, whose members keep their order, and an array is a
// List<Any>. Whole numbers are integers.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

/// A text, or null when it is missing.
inline Any orNull(const std::optional<std::string>& text) { return text ? Any(*text) : Any(); }

class JsonData : public Object {
  PLAIN_CLASS(JsonData, Object)
 public:
  using Members = std::vector<std::pair<std::string, Any>>;
  Members items;

  JsonData() = default;
  explicit JsonData(Members items) : items(std::move(items)) {}
  /// Makes an object of a table's pairs, with keys and values as texts.
  static Shared<JsonData> of(const LuaTableRef& table);
  /// Converts whatever scripts hold: tables, maps and lists, and other objects by their public fields.
  static Any from(const Any& value, int level = 0);
  /// Parses a JSON value of any kind. Throws when the text isn't JSON, and names the line of the error.
  static Any read(std::string_view text);
  static std::string write(const Any& value);

  /// Null when there is no such member.
  const Any* find(std::string_view name) const;
  /// Throws when there is no such member.
  const Any& at(std::string_view name) const;

  Any get_Item(std::string name) const;
  void set_Item(std::string name, Any value);
  std::string ToJson() const;
};

}  // namespace dance
