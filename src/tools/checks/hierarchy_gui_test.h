// A developer's button that shows and hides the tree of scene objects.
#pragma once
#include "engine/scene_object.h"

namespace dance {

class HierarchyGUITest : public Component {
  PLAIN_CLASS(HierarchyGUITest, Component)
 public:
  void OnGUI() override;

 private:
  Handle<SceneObject> HierarchyGoClone;
};

}  // namespace dance
