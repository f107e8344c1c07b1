// Methods that scripts can not replace, since workers run them or they are one with those that call them. A
// class lists their names, so that a script which tries is told so and does not look for a misspelt name.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

inline MemberList withFixed(std::initializer_list<const char*> names, MemberList members) {
  for (const char* name : names) members.push_back({.name = name, .open = false});
  return members;
}

}  // namespace dance
