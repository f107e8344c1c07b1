// Objects and components that were given to SceneObject::destroy stay until later in the frame. Meanwhile they are left out
// when the objects that they belong to are copied, and when lists are laid out.
#pragma once
#include <vector>

namespace dance {

class Object;
class SceneObject;
bool isLeaving(const Object& object);
/// The children without those that are leaving.
std::vector<SceneObject*> stayingChildren(const SceneObject& parent);

}  // namespace dance
