// An effect that shows which tab or radio button is selected: a tween, a highlight, a marker that moves there. Scripts can make
// effects of their own by replacing the two methods.
#pragma once
#include "engine/scene_object.h"

namespace dance {

class TabEffectBase : public Component {
  CLASS(TabEffectBase, Component)
 public:
  TabEffectBase() { HOTFIX_NEW(); }
  /// Both get the object of the tab or radio button.
  virtual void OnSelectTabButton(SceneObject* selected) { HOTFIX(OnSelectTabButton, selected); }
  virtual void OnDeselectTabButton(SceneObject* deselected) { HOTFIX(OnDeselectTabButton, deselected); }
};

}  // namespace dance
