// Methods that scripts can't replace, because worker threads run them or because they can't be separated from their callers. A
// class lists their names, so that a script that tries to replace one is told so, and not that there is no such method.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

inline MemberList withFixed(std::initializer_list<const char*> names, MemberList members) {
  for (const char* name : names) members.push_back({.name = name, .open = false});
  return members;
}

}  // namespace dance
