// The script value that stands for a host object. It exists from when a script is handed the object until the VM has cleared
// it away; without one no script can hold the object. And when objects end that only scripts held.
#pragma once

namespace dance {

class Object;
struct Twin;
Twin* scriptTwin(const Object& object);

/// Host code may still work with an object that a script handed it and nobody holds any more. Such objects end with the frame.
void endUnheld();

}  // namespace dance
