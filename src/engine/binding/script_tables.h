// The scripts' view of the classes: a table per class under the host table, made when a script first names the
// class, and one value per host object.
#pragma once
#include "engine/binding/vm.h"

namespace dance {

/// The host table of the scripts. Many host classes share their name with a script class, so they do not stand
/// among the globals; facades and enumerations do as well. It also holds two functions:
///   Host.replace(class, "name", function)   or   Host.replace(class, {name = function, ...})
///   Host.base(class, "name")                the base class's implementation of an overridden method
inline constexpr const char* hostTable = "Host";

namespace vm {
void installClasses(lua_State* L);
}

}  // namespace dance
