/*
 * Finds the looks and effects below a choice and passes each change of selection on to them, the
 * looks first.
 */
#include "ui/choice/choice.h"

namespace dance {

void Choice::findBelow(SceneObject* object, int levels) {
  m_listEffectBase = make<List<Handle<TabEffectBase>>>(onLevelsBelow<TabEffectBase>(object, levels));
  m_listChildStates = onLevelsBelow<UIStateContents>(object, levels);
}

void Choice::show(bool chosen, bool manualOnes) {
  forEach(m_listChildStates, [&](UIStateContents& look) {
    // A disabled look ignores either call, while the effects below are run all the same.
    if (!look.manualControl || manualOnes) chosen ? look.OnSelectedState() : look.OnNormalState();
  });
  forEach(m_listEffectBase->items, [&](TabEffectBase& effect) {
    chosen ? effect.OnSelectTabButton(get_sceneObject()) : effect.OnDeselectTabButton(get_sceneObject());
  });
}

MemberList Choice::members() {
  return {FIELD(MaxChildLevel), HIDDEN_FIELD(m_listEffectBase), HIDDEN_FIELD(m_listChildStates)};
}

}  // namespace dance
