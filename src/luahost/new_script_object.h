// Makes the script instances of host objects, such as script components.
#pragma once
#include <string>

#include "engine/binding/table_ref.h"

namespace dance {

/// Makes an object of the global script class with that dotted name. The name may come from stored data, so it is looked up and
/// never becomes script text.
LuaTableRef newScriptObject(const std::string& className);

}  // namespace dance
