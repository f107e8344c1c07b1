// Classes of constants that only scripts read. Host code has no use for their names, so each class is just a list:
//
//   const Constants keys{"USER_ID", {"UID", "UIN"}, {"MAX_PRICE", 10000}};  // a name without a value is its own value
//   MEMBERS(Keys) { return keys.members(); }
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

struct Constant {
  const char* name;
  Any value;
  Constant(const char* name) : name(name), value(name) {}
  Constant(const char* name, Any value) : name(name), value(std::move(value)) {}
};

class Constants {
 public:
  Constants(std::initializer_list<Constant> all) : all_(all) {}

  MemberList members() const {
    MemberList rows;
    for (auto& each : all_)
      rows.push_back({.name = each.name, .kind = Member::Value, .isStatic = true, .call = read, .data = &each});
    return rows;
  }

 private:
  static int read(lua_State* L) {
    static_cast<const Constant*>(lua_touserdata(L, lua_upvalueindex(1)))->value.push(L);
    return 1;
  }
  std::vector<Constant> all_;
};

}  // namespace dance
