// A tab or radio button: one of several, of which a group lets one be chosen (see choice_group.h). The looks and effects below
// it show whether it is.
#pragma once
#include "engine/engine.h"
#include "foundation/scene/tree_tools.h"
#include "ui/buttons/click_limited.h"
#include "ui/buttons/ui_state_contents.h"
#include "ui/choice/tab_effect_base.h"

namespace dance {

using TabEffects = Shared<List<Handle<TabEffectBase>>>;

/// The components of a class on so many levels of objects below one.
template <class T>
std::vector<Handle<T>> onLevelsBelow(SceneObject* object, int levels) {
  std::vector<Handle<T>> found;
  for (auto& each : TreeTools::FindSpecifiedLevelChildComponents(object, levels, &classOf<T>()))
    found.emplace_back(static_cast<T*>(each.get()));
  return found;
}
/// The same step for each that still stands. What a step calls may change the list, and may fail.
template <class T, class Step>
void forEach(std::vector<Handle<T>> items, const Step& step) {
  for (auto& each : items)
    if (each) guardCallback(*each, [&] { step(*each); });
}

class Choice : public ClickLimited {
  CLASS(Choice, ClickLimited)
 public:
  int MaxChildLevel = 1;  // so deep below it its looks and effects are

 protected:
  void findBelow(SceneObject* object, int levels);
  /// Some looks are left to the scripts, where the kind of choice respects that.
  void show(bool chosen, bool manualOnes);

  TabEffects m_listEffectBase = make<List<Handle<TabEffectBase>>>();
  std::vector<Handle<UIStateContents>> m_listChildStates;
};

}  // namespace dance
