// What SceneObject::destroy has been told: these objects and components stay to the end of the frame. Copies of what they
// belong to do without them.
#pragma once

namespace dance {

class Object;
bool isLeaving(const Object& object);

}  // namespace dance
