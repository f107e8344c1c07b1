// A tab or radio button: a choice in a group that lets one be selected at a time (see choice_group.h). The looks and effects
// below it show whether it is selected.
#pragma once
#include "engine/engine.h"
#include "foundation/scene/tree_tools.h"
#include "ui/buttons/click_limited.h"
#include "ui/buttons/ui_state_contents.h"
#include "ui/choice/tab_effect_base.h"

namespace dance {

using TabEffects = Shared<List<Handle<TabEffectBase>>>;

/// The components of class T on the objects below `object`, up to `levels` deep.
template <class T>
std::vector<Handle<T>> onLevelsBelow(SceneObject* object, int levels) {
  std::vector<Handle<T>> found;
  for (auto& each : TreeTools::FindSpecifiedLevelChildComponents(object, levels, &classOf<T>()))
    found.emplace_back(static_cast<T*>(each.get()));
  return found;
}
/// Runs the step on each item that still exists. A step may change the list that the items came from, and may fail.
template <class T, class Step>
void forEach(std::vector<Handle<T>> items, const Step& step) {
  for (auto& each : items)
    if (each) guardCallback(*each, [&] { step(*each); });
}

class Choice : public ClickLimited {
  CLASS(Choice, ClickLimited)
 public:
  int MaxChildLevel = 1;  // how many levels below it are searched for looks and effects

 protected:
  void findBelow(SceneObject* object, int levels);
  /// Looks that are left to scripts (see manualControl) only change with `manualOnes`.
  void show(bool chosen, bool manualOnes);

  TabEffects m_listEffectBase = make<List<Handle<TabEffectBase>>>();
  std::vector<Handle<UIStateContents>> m_listChildStates;
};

}  // namespace dance
