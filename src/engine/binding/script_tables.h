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

/// Makes the host table and the global classes of a new VM.
void installClasses(lua_State* L);

/// Fills the table at the top with the members of a class's objects, or of the class itself: functions stand as they are,
/// fields and properties as the address of their row.
void fillMembers(lua_State* L, const ClassInfo& info, bool ofObjects);
/// After non-public members were opened: the tables that scripts have got already show them as well.
void refillObjects(lua_State* L, const ClassInfo& info);
void refillClass(lua_State* L, const ClassInfo& info);

/// Hears, once for each line, of names that a script looked up in vain, where most calls would take the nil for a value.
inline void (*onMisspelt)(const std::string& what) = [](const std::string&) {};

int replaceFromScript(lua_State* L);
int baseFromScript(lua_State* L);

}  // namespace vm
}  // namespace dance
