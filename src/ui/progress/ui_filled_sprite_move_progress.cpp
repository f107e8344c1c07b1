/*
 * Setting TargetFilled picks a direction and starts a move, which OnUpdate carries on by one step
 * per frame until the target is reached or passed. Both an arrival and a target that is already
 * shown finish in end, which gives the callback its last call.
 */
#include "ui/progress/ui_filled_sprite_move_progress.h"

#include "engine/clock.h"

namespace dance {

float UIFilledSprite_MoveProgress::get_TargetFilled() {
  HOTFIX(get_TargetFilled);
  return targetPro;
}
void UIFilledSprite_MoveProgress::set_TargetFilled(float value) {
  HOTFIX(set_TargetFilled, value);
  targetPro = value > 0 ? std::min(value, 1.f) : 0;  // it would never arrive at more than 1, or at not-a-number
  if (targetPro == 0) set_fillAmount(0);
  if (targetPro == get_fillAmount()) return end();
  isMoveing = true;
  // From 0.5 to 0.8 at a speed of 0.2 takes 1.5 s.
  realMoveSpeed = get_fillAmount() < targetPro ? moveSpeed : -moveSpeed;
}
bool UIFilledSprite_MoveProgress::IsMoveing() {
  HOTFIX(IsMoveing);
  return isMoveing;
}

void UIFilledSprite_MoveProgress::step() {
  const float next = get_fillAmount() + realMoveSpeed * gameClock.delta;
  // The sign of the speed tells which side counts as passed. The bar is then set to the target
  // itself, so it doesn't overshoot.
  const bool there = realMoveSpeed > 0 ? next >= targetPro : realMoveSpeed < 0 && next <= targetPro;
  set_fillAmount(there ? targetPro : next);
  if (there) return end();
  if (FillAmountUpdateCallBack) FillAmountUpdateCallBack(this, get_fillAmount());
}
void UIFilledSprite_MoveProgress::end() {
  isMoveing = false;
  // The callback may start the next move, and set a callback for it.
  if (const auto hears = std::exchange(FillAmountUpdateCallBack, nullptr)) hears(this, get_fillAmount());
}
void UIFilledSprite_MoveProgress::BreakMove() {
  HOTFIX(BreakMove);
  // When nothing moves, a callback that was already set for the next move is kept.
  if (!std::exchange(isMoveing, false)) return;
  set_fillAmount(targetPro);
  FillAmountUpdateCallBack = nullptr;
}

bool UIFilledSprite_MoveProgress::OnUpdate() {
  HOTFIX(OnUpdate);
  // The step comes first, so the base class updates with the new amount.
  if (isMoveing) step();
  return Super::OnUpdate();
}

MEMBERS(UIFilledSprite_MoveProgress) {
  return {FIELD(moveSpeed), FIELD(FillAmountUpdateCallBack), PROPERTY(TargetFilled), METHOD(IsMoveing), METHOD(BreakMove),
          METHOD(OnUpdate), BASE_CALL(OnUpdate), CARRIED_FIELD(realMoveSpeed), CARRIED_FIELD(targetPro),
          CARRIED_FIELD(isMoveing), HOST_CONSTRUCTOR};
}

}  // namespace dance
