// The script value that stands for a host object. It exists from the moment a script is given the object until the VM has
// collected it; without one, no script can hold the object. Objects that only scripts held are also deleted here.
#pragma once

namespace dance {

class Object;
struct Twin;
Twin* scriptTwin(const Object& object);

/// Ends the objects that scripts have dropped and nobody else holds. That waits for the end of the frame, since host code may
/// still be working with an object that a script gave it.
void endUnheld();

}  // namespace dance
