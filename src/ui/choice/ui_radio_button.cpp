/*
 * A tap passes the button's click limit and reaches the group, which turns the look of its buttons
 * to normal and then shows the tapped one as selected. The group looks for buttons below itself
 * and each button looks for its group above itself, so RefreshChild has to run again after the
 * hierarchy changes. A disabled button keeps its look through both steps of a selection.
 */
#include "ui/choice/ui_radio_button.h"

#include "engine/physics/collider.h"

namespace dance {

void UIRadioButtonTab::RefreshChild() {
  HOTFIX(RefreshChild);
  m_lstChilds = onLevelsBelow<UIRadioButtonContents>(get_sceneObject(), MaxChildLevel);
  forEach(m_lstChilds, [](UIRadioButtonContents& button) { button.RefreshChild(); });
}
void UIRadioButtonTab::Reset() {
  HOTFIX(Reset);
  forEach(choices(), [](UIRadioButtonContents& button) { button.OnNormalState(); });
}
void UIRadioButtonTab::Select(UIRadioButtonContents* selected) {
  HOTFIX(Select, selected);
  if (!selected) return;
  // The reset has to come first: the selected button is normally among the choices, and would lose
  // its selected look again.
  Reset();
  selected->OnSelectedState();
  m_currSelected = selected;
}

MEMBERS(UIRadioButtonTab) { return {METHOD(RefreshChild), METHOD(Select), METHOD(Reset), HOST_CONSTRUCTOR}; }

void UIRadioButtonContents::Awake() {
  HOTFIX(Awake);
  startLimit();
  RefreshChild();
}
void UIRadioButtonContents::RefreshChild() {
  HOTFIX(RefreshChild);
  m_RadioTab = owner().componentAbove<UIRadioButtonTab>();
  findBelow(get_sceneObject(), MaxChildLevel);
}

void UIRadioButtonContents::OnClick() {
  HOTFIX(OnClick);
  if (takeClick() && m_RadioTab) m_RadioTab->Select(this);
}
void UIRadioButtonContents::OnSelectedState() {
  HOTFIX(OnSelectedState);
  if (!m_bDisabled) show(true, true);
}
void UIRadioButtonContents::OnNormalState() {
  HOTFIX(OnNormalState);
  if (!m_bDisabled) show(false, true);
}
void UIRadioButtonContents::OnDisableState(bool bDisable) {
  HOTFIX(OnDisableState, bDisable);
  m_bDisabled = bDisable;
  forEach(m_listChildStates, [&](UIStateContents& look) { look.OnDisableState(bDisable); });
  // OnClick doesn't test m_bDisabled, so it is the switched-off collider that keeps taps away.
  if (auto* box = owner().component<BoxCollider>()) box->set_enabled(!bDisable);
}

MEMBERS(UIRadioButtonContents) {
  return {METHOD(RefreshChild), METHOD(OnSelectedState), METHOD(OnNormalState), METHOD(OnDisableState), HIDDEN(Awake),
          HIDDEN(OnClick), HIDDEN_FIELD(m_RadioTab), HIDDEN_FIELD(m_bDisabled), HOST_CONSTRUCTOR};
}

}  // namespace dance
