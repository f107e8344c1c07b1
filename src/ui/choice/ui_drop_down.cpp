/*
 * Runs drop-down lists with one or several chosen options. Awake numbers the options; a tap on one
 * reaches UIDropDownEvent, which passes the option's number to SetCurCheckIndex of its drop-down.
 * The single kind shows the option's text in checkedLbl and closes the box, while the multiple
 * kind flips the option and leaves the box open. Both report through OnValueChanged.
 */
#include "ui/choice/ui_drop_down.h"

#include "engine/engine.h"
#include "widgets/controls/check_box.h"

namespace dance {

void UIDropDownBase::Awake() {
  HOTFIX(Awake);
  // OnClickDropBoxItem reads this number back, so a tap on the third option sends 2.
  eachOption<MonoToScriptBase>([](MonoToScriptBase& option, int i) { option.SetProgramParam1(i); });
  HideDropBox();
  OnAwake();
}
void UIDropDownBase::open(bool down) {
  isDown = down;
  if (dropBoxObj) dropBoxObj->SetActive(down);
}
void UIDropDownBase::ShowDropBox() {
  HOTFIX(ShowDropBox);
  open(true);
}
void UIDropDownBase::HideDropBox() {
  HOTFIX(HideDropBox);
  open(false);
}
void UIDropDownBase::OnClickCheckedBtn() {
  HOTFIX(OnClickCheckedBtn);
  isDown ? HideDropBox() : ShowDropBox();
}
MEMBERS(UIDropDownBase) {
  return {FIELD(checkedLbl),   FIELD(dropBoxObj),    FIELD(dropListTrans),     METHOD(OnClickCheckedBtn),
          METHOD(ShowDropBox), METHOD(HideDropBox),  METHOD(SetCurCheckIndex), HIDDEN(Awake),
          HIDDEN(OnAwake),     HIDDEN_FIELD(isDown), HOST_CONSTRUCTOR};
}

void UIDropDownSingle::InitDropDownState(int checkedIndex) {
  HOTFIX(InitDropDownState, checkedIndex);
  SetCurCheckIndex(checkedIndex);
}
void UIDropDownSingle::SetCurCheckIndex(int value) {
  HOTFIX(SetCurCheckIndex, value);
  // Stored before choose checks it: with four options, a value of 5 is kept, but the label stays
  // as it is and OnValueChanged isn't called.
  m_curCheckedIndex = value;
  guardCallback(*this, [&] { choose(value); });
  HideDropBox();  // even if OnValueChanged has failed
}
void UIDropDownSingle::choose(int value) {
  if (!dropListTrans || !checkedLbl) return;
  const auto options = stayingChildren(dropListTrans->owner());
  if (value < 0 || value >= int(options.size())) return;
  const auto labels = options[value]->componentsBelow<UILabel>(true);
  if (labels.empty()) return;
  checkedLbl->set_text(labels.front()->get_text());
  // Comes last, so that the handler finds the new index and text already in place.
  if (OnValueChanged) OnValueChanged(value);
}
MEMBERS(UIDropDownSingle) {
  return {FIELD(OnValueChanged),       METHOD(InitDropDownState),       METHOD(SetCurCheckIndex),
          BASE_CALL(SetCurCheckIndex), HIDDEN_FIELD(m_curCheckedIndex), HOST_CONSTRUCTOR};
}

void UIDropDownMultiple::OnAwake() {
  HOTFIX(OnAwake);
  // With told_ set, indexes were chosen before Awake, and the default of 0 to 3 mustn't replace
  // them.
  if (!told_) m_curCheckedIndexs->items = {0, 1, 2, 3};
}
void UIDropDownMultiple::InitDropDownState(Indexes checkedIndex) {
  HOTFIX(InitDropDownState, checkedIndex);
  if (!checkedIndex) return;
  m_curCheckedIndexs = checkedIndex;
  changed();
}
void UIDropDownMultiple::SetCurCheckIndex(int value) {
  HOTFIX(SetCurCheckIndex, value);
  // Remove tells whether the value was in the list. From 0, 1, 2, 3, a tap on 2 leaves 0, 1, 3;
  // the next tap adds it at the end, giving 0, 1, 3, 2.
  if (!m_curCheckedIndexs->Remove(value)) m_curCheckedIndexs->Add(value);
  changed();
}
void UIDropDownMultiple::changed() {
  told_ = true;
  eachOption<CheckBox>([&](CheckBox& box, int i) {
    // The boxes only mirror the list, so a click mustn't turn them as well.
    box.turnsByClick = false;
    box.set_isChecked(m_curCheckedIndexs->Contains(i));
  });
  if (OnValueChanged) OnValueChanged(m_curCheckedIndexs);
}
MEMBERS(UIDropDownMultiple) {
  return {FIELD(OnValueChanged), METHOD(InitDropDownState), METHOD(SetCurCheckIndex), HIDDEN(OnAwake),
          BASE_CALL(SetCurCheckIndex), BASE_CALL(OnAwake), CARRIED_FIELD(m_curCheckedIndexs), CARRIED(told_), HOST_CONSTRUCTOR};
}

void UIDropDownEvent::Awake() {
  HOTFIX(Awake);
  mono_ = owner().component<MonoToScriptBase>();
}
void UIDropDownEvent::OnClickCheckedBtn() {
  HOTFIX(OnClickCheckedBtn);
  if (uiDropDown) uiDropDown->OnClickCheckedBtn();
}
void UIDropDownEvent::OnClickDropBox() {
  HOTFIX(OnClickDropBox);
  if (uiDropDown) uiDropDown->HideDropBox();
}
void UIDropDownEvent::OnClickDropBoxItem() {
  HOTFIX(OnClickDropBoxItem);
  // mono_ is found in Awake, so until then a tap on an option does nothing.
  if (mono_ && uiDropDown) uiDropDown->SetCurCheckIndex(mono_->GetProgramParam1Int(0));
}
MEMBERS(UIDropDownEvent) {
  return {FIELD(uiDropDown), METHOD(OnClickCheckedBtn), METHOD(OnClickDropBox), METHOD(OnClickDropBoxItem),
          HIDDEN(Awake),     HOST_CONSTRUCTOR};
}

}  // namespace dance
