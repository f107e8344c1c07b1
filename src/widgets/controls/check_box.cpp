/*
 * Keeps the box's state, its mark and its receiver in step.
 */
#include "widgets/controls/check_box.h"

#include "engine/scene_object.h"

namespace dance {

void CheckBox::set_isChecked(bool checked) {
  // The new state is stored before anything else happens, so the receiver already sees it. Setting
  // the same value again sends nothing.
  if (checked == std::exchange(checked_, checked)) return;
  show();
  if (running()) (eventReceiver ? *eventReceiver : owner()).send(functionName, checked);
}

void CheckBox::OnClick() {
  if (running() && turnsByClick) set_isChecked(!checked_);
}

void CheckBox::show() {
  if (mark) mark->set_alpha(checked_ ? 1 : 0);
}

MEMBERS(CheckBox) {
  return {FIELD(mark),         FIELD(eventReceiver),     FIELD(functionName), FIELD(turnsByClick),
          PROPERTY(isChecked), DESIGNED_FIELD(checked_), HIDDEN(OnClick)};
}

}  // namespace dance
