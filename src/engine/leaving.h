// What SceneObject::destroy has been told: these objects and components stay until the frame is drawn. Copies of what they
// belong to do without them, and so do lists that are laid out meanwhile.
#pragma once
#include <vector>

namespace dance {

class Object;
class SceneObject;
bool isLeaving(const Object& object);
/// Those that have not been told.
std::vector<SceneObject*> stayingChildren(const SceneObject& parent);

}  // namespace dance
