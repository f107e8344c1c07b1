// Makes the script objects that stand behind host objects.
#pragma once
#include <string>

#include "engine/binding/table_ref.h"

namespace dance {

/// What the global script class of that dotted name makes. The name may come from stored data, so it is looked up and never
/// becomes script text.
LuaTableRef newScriptObject(const std::string& className);

}  // namespace dance
