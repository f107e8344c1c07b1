// JSON as the outside services read and write it. An object is a JsonData, whose members keep their order, and a list a
// List<Any>; whole numbers are integers.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

/// A text that may be missing, as JSON has it.
inline Any orNull(const std::optional<std::string>& text) { return text ? Any(*text) : Any(); }

class JsonData : public Object {
  PLAIN_CLASS(JsonData, Object)
 public:
  using Members = std::vector<std::pair<std::string, Any>>;
  Members items;

  JsonData() = default;
  explicit JsonData(Members items) : items(std::move(items)) {}
  /// The pairs of a table, as texts.
  static Shared<JsonData> of(const LuaTableRef& table);
  /// Whatever scripts hold: tables, maps and lists, and other objects by their public fields.
  static Any from(const Any& value, int level = 0);
  /// A text's value, of any kind. Throws for what is no JSON, with the line of the fault.
  static Any read(std::string_view text);
  static std::string write(const Any& value);

  /// Null when there is no such member.
  const Any* find(std::string_view name) const;
  /// A member that must be there.
  const Any& at(std::string_view name) const;

  Any get_Item(std::string name) const;
  void set_Item(std::string name, Any value);
  std::string ToJson() const;
};

}  // namespace dance
