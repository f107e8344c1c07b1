// Swiping, which is left to scripts: these methods do nothing until a script replaces them.
#pragma once
#include "engine/scene_object.h"

namespace dance {

class UISwipe : public Component {
  CLASS(UISwipe, Component)
 public:
  UISwipe() { HOTFIX_NEW(); }
  void Awake() override { HOTFIX(Awake); }
  void Start() override { HOTFIX(Start); }
  void Update() override { HOTFIX(Update); }

 private:
  Shared<List<Handle<SceneObject>>> m_lstChild = make<List<Handle<SceneObject>>>();
};

}  // namespace dance
