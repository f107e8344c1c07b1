/*
 * Shows one of six child objects according to a validity period and hides the others. A table
 * pairs each child's name with the handle that holds it, and both the search and the switching
 * walk that table.
 */
#include "ui/items/ui_valid_date.h"

namespace dance {

const UIValidDate::Badge UIValidDate::badges[] = {{"1", &UIValidDate::mDay1},   {"3", &UIValidDate::mDay3},
                                                  {"7", &UIValidDate::mDay7},   {"15", &UIValidDate::mDay15},
                                                  {"30", &UIValidDate::mDay30}, {"Forever", &UIValidDate::mForever}};

void UIValidDate::findChildren() {
  // Only empty handles are filled, so children assigned in the design stay, and a repeated call
  // searches just for those still missing.
  for (auto& badge : badges)
    if (!(this->*badge.child)) this->*badge.child = owner().child(badge.name);
}
void UIValidDate::Awake() {
  HOTFIX(Awake);
  findChildren();
}
void UIValidDate::SetValidDate(EValidTimeType eValidDate) {
  HOTFIX(SetValidDate, eValidDate);
  findChildren();  // this may be called before Awake
  nowDate = eValidDate;
  // The 30-day child is the default: MONTH, like any value without a case below, ends up here.
  auto shown = &UIValidDate::mDay30;
  switch (eValidDate) {
    case EValidTimeType::ONE_DAY: shown = &UIValidDate::mDay1; break;
    case EValidTimeType::THREE_DAY: shown = &UIValidDate::mDay3; break;
    case EValidTimeType::WEEK: shown = &UIValidDate::mDay7; break;
    case EValidTimeType::FIFTEEN_DAY: shown = &UIValidDate::mDay15; break;
    case EValidTimeType::FOREVER: shown = &UIValidDate::mForever; break;
    default: break;
  }
  // The member pointers are compared, not the objects, and a child that was not found is skipped.
  for (auto& badge : badges)
    if (const auto child = this->*badge.child) child->SetActive(badge.child == shown);
}

MEMBERS(UIValidDate) {
  return {FIELD(nowDate), DESIGNED_FIELD(mDay1), DESIGNED_FIELD(mDay3), DESIGNED_FIELD(mDay7), DESIGNED_FIELD(mDay15),
          DESIGNED_FIELD(mDay30), DESIGNED_FIELD(mForever), METHOD(SetValidDate), HIDDEN(Awake), HOST_CONSTRUCTOR};
}

}  // namespace dance
