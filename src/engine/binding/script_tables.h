// The scripts' view of the classes: a table per class, which is filled when a script first uses it, and one value per host
// object.
#pragma once
#include "engine/binding/vm.h"

namespace dance {

/// The host table of the scripts. Many host classes share their name with a script class, so only facades and enumerations are
/// globals as well. The table also holds two functions:
///   Host.replace(class, "name", function)   or   Host.replace(class, {name = function, ...})
///   Host.base(class, "name")                the base class's implementation of an overridden method
inline constexpr const char* hostTable = "Host";

namespace vm {

/// Makes the host table and the global classes of a new VM.
void installClasses(lua_State* L);

/// Fills the table on top of the stack with the members of a class's objects, or of the class itself: functions as they are,
/// fields and properties as the addresses of their rows.
void fillMembers(lua_State* L, const ClassInfo& info, bool ofObjects);
/// These two add members that have just been opened to the tables that scripts already have.
void refillObjects(lua_State* L, const ClassInfo& info);
void refillClass(lua_State* L, const ClassInfo& info);

/// Called when a script reads a name that an enumeration or the host table doesn't have, once for each line of script. The
/// script only gets nil, which it may take for a value.
inline void (*onMisspelt)(const std::string& what) = [](const std::string&) {};

/// What stands at the position, for error texts: "Transform", "number"
std::string kindAt(lua_State* L, int i);
/// The same for all arguments from there on: "(Transform, number)"
std::string kindsFrom(lua_State* L, int first);

int replaceFromScript(lua_State* L);
int baseFromScript(lua_State* L);

}  // namespace vm
}  // namespace dance
