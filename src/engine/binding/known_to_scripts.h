// Whether a script may hold an object: it has been handed one, and the VM has not cleared it away yet.
#pragma once

namespace dance {

class Object;
bool knownToScripts(const Object& object);

}  // namespace dance
