/*
 * Shows which tab is selected by playing a tween, moving a marker or switching a highlight on and
 * off. The effects look for their tween or sprite on their own object, in Awake or earlier if a
 * selection comes before it.
 */
#include "ui/choice/tab_effects.h"

namespace dance {

MEMBERS(TabEffectBase) { return {METHOD(OnSelectTabButton), METHOD(OnDeselectTabButton), HOST_CONSTRUCTOR}; }

template <class Tween>
MemberList TabTweenEffect<Tween>::members() {
  return {METHOD(OnSelectTabButton),
          METHOD(OnDeselectTabButton),
          HIDDEN(Awake),
          BASE_CALL(OnSelectTabButton),
          BASE_CALL(OnDeselectTabButton),
          CARRIED(tween_),
          CARRIED_FIELD(m_From),  // a clone can't read m_From and m_To from its tween, whose ends may be swapped
          CARRIED_FIELD(m_bLastSelected),
          CARRIED_FIELD(m_To)};
}
MEMBERS(TabScale) { return {thunks::value<&Self::tween_>("m_TweenScale", false, false), HOST_CONSTRUCTOR}; }
MEMBERS(TabSideAnim) { return {thunks::value<&Self::tween_>("m_TweenPos", false, false), HOST_CONSTRUCTOR}; }

void TabTopAnim::Awake() {
  HOTFIX(Awake);
  m_TweenPos = owner().component<TweenPosition>();
}
void TabTopAnim::OnSelectTabButton(SceneObject* selected) {
  HOTFIX(OnSelectTabButton, selected);
  UIAutoAlign::applyTo(owner());  // a tab may be selected before Awake
  if (!m_TweenPos) m_TweenPos = owner().component<TweenPosition>();
  if (!selected || !m_TweenPos) return;
  // Both positions are relative to a parent, so the marker only lands on the tab if the two have
  // the same parent or parents that line up.
  const Vector3 here = get_transform()->get_localPosition(), there = selected->get_transform()->get_localPosition();
  m_TweenPos->Reset();
  m_TweenPos->from = here;
  // The marker keeps its own z: from (0, 0, -2), a tab at (120, 40, 0) sends it to (120, 40, -2).
  m_TweenPos->to = {there.x, there.y, here.z};
  m_TweenPos->Play(true);
}
MEMBERS(TabTopAnim) {
  return {METHOD(OnSelectTabButton), HIDDEN(Awake), BASE_CALL(OnSelectTabButton), HIDDEN_FIELD(m_TweenPos), HOST_CONSTRUCTOR};
}

void TabSelectedBack::Awake() {
  HOTFIX(Awake);
  // A cached sprite means that SetBackState has run before Awake. Hiding the highlight now would
  // undo that selection.
  if (!CachedSprite) SetBackState(false);
}
void TabSelectedBack::SetBackState(bool isSelect) {
  HOTFIX(SetBackState, isSelect);
  if (!CachedSprite) CachedSprite = owner().component<Sprite>();
  if (CachedSprite) CachedSprite->set_enabled(isSelect);
}
void TabSelectedBack::OnSelectTabButton(SceneObject* selected) {
  HOTFIX(OnSelectTabButton, selected);
  SetBackState(true);
}
void TabSelectedBack::OnDeselectTabButton(SceneObject* deselected) {
  HOTFIX(OnDeselectTabButton, deselected);
  SetBackState(false);
}
MEMBERS(TabSelectedBack) {
  return {METHOD(OnSelectTabButton), METHOD(OnDeselectTabButton), METHOD(SetBackState), HIDDEN(Awake),
          BASE_CALL(OnSelectTabButton), BASE_CALL(OnDeselectTabButton), HIDDEN_FIELD(CachedSprite), HOST_CONSTRUCTOR};
}

}  // namespace dance
