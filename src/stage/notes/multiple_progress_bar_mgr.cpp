/*
 * Spreads one progress value over a row of bars that fill one after another. RefreshProgress gives
 * out the value up to the first bar that still moves and empties those after it; when that bar is
 * full, UpdateFillAmount calls it again for the next.
 */
#include "stage/notes/multiple_progress_bar_mgr.h"

namespace dance {

void BarsInTurn::SetProgress(float value) {
  HOTFIX(SetProgress, value);
  curValue = value > 0 ? std::min(value, 1.f) : 0;
  if (!isLock) RefreshProgress();
}

void BarsInTurn::RefreshProgress() {
  HOTFIX(RefreshProgress);
  auto bars = spriteArray;  // a copy, as a script that replaces a method of the bars may change the list
  bars.resize(SpriteCount);
  // A value of 0.5 over 3 bars gives 1.5: the first bar aims at 1 and, once that is full, the
  // second at 0.5.
  float left = curValue * SpriteCount;
  UIFilledSprite_MoveProgress* moving = nullptr;
  for (const auto& bar : bars) {
    if (!bar) continue;
    if (moving) {
      bar->set_fillAmount(0);
      continue;
    }
    const float target = std::min(left, 1.f);
    // Taken off first, so that setting the target can't call back into this loop.
    bar->FillAmountUpdateCallBack = nullptr;
    bar->set_TargetFilled(target);
    if (bar->IsMoveing())
      moving = bar;
    else
      left -= target;
  }
  if (moving)
    moving->FillAmountUpdateCallBack = decltype(moving->FillAmountUpdateCallBack)::to<&BarsInTurn::UpdateFillAmount>(this);
}

void BarsInTurn::UpdateFillAmount(UIFilledSprite_MoveProgress* bar, float amount) {
  HOTFIX(UpdateFillAmount, bar, amount);
  if (amount == 1 && bar && !bar->IsMoveing()) RefreshProgress();
}

MemberList BarsInTurn::members() {
  return {FIELD(SpriteCount),  FIELD(spriteArray),      FIELD(curValue),         FIELD(isLock),
          METHOD(SetProgress), METHOD(RefreshProgress), METHOD(UpdateFillAmount)};
}

static const ScriptClass bars{.name = "MultipleProgressBarMgr",
                              .base = extends<BarsInTurn>(),
                              .handlers = {on("AddProgress").takes(Arg::Float), on("Lock").takes(Arg::Bool)}};

}  // namespace dance
