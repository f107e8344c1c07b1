// Twins lead from script values to their host objects (see vm.h). An object has one from the moment a script is given the
// object until the VM has collected the script value. Without a twin, no script can hold the object.
#pragma once

namespace dance {

class Object;
struct Twin;
Twin* scriptTwin(const Object& object);

/// Ends the objects that scripts have dropped and nobody else holds. That waits for the end of the frame, since host code may
/// still be working with an object that a script gave it.
void endUnheld();

}  // namespace dance
