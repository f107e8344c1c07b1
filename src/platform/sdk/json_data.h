// A JSON object whose members keep their order, as the outside services read it.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class JsonData : public Object {
  PLAIN_CLASS(JsonData, Object)
 public:
  JsonData() = default;
  using Members = std::initializer_list<std::pair<std::string, Any>>;
  JsonData(Members members) : members_(members) {}
  /// The pairs of a table, as texts.
  static Shared<JsonData> of(const LuaTableRef& table);

  Any get_Item(std::string name) const;
  /// A text, number, truth value, null or JsonData.
  void set_Item(std::string name, Any value);
  std::string ToJson() const;

 private:
  std::vector<std::pair<std::string, Any>> members_;
};

}  // namespace dance
