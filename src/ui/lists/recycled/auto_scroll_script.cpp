/*
 * Runs a label's text through its panel over and over. Start notes the panel's width and the
 * label's resting place, MoveNow starts the first run from Update, and the end of each tween calls
 * move again, which measures the text anew.
 */
#include "ui/lists/recycled/auto_scroll_script.h"

#include "foundation/log/client_log.h"
#include "ui/motion/tweens/transform_tweens.h"
#include "ui/text/label/ui_label.h"

namespace dance {

void AutoScrollScript::Start() {
  HOTFIX(Start);
  if (!ClipPanel) ClipPanel = owner().componentAbove<Panel>();
  if (ClipPanel)
    mClipWidth = ClipPanel->clipRange.z;
  else
    ClientLog::Instance->LogError("=====>>> Cannot Find Auto Scroll Object[" + owner().get_name() + "] Clip Panel");
  mLabel = owner().component<UILabel>();
  mLabelPos = get_transform()->get_localPosition();
}
void AutoScrollScript::Update() {
  HOTFIX(Update);
  // The flag is cleared as it is read, so setting it once starts one run.
  if (std::exchange(MoveNow, false)) move();
}
void AutoScrollScript::LateUpdate() {
  HOTFIX(LateUpdate);
  if (mLabel) mLabel->takeAlong();
}
void AutoScrollScript::OnFinished(UITweener* tween) {
  HOTFIX(OnFinished, tween);
  move();
}

void AutoScrollScript::move() {
  if (!mLabel) return;
  const float width = mLabel->get_realTextSize().x;
  // Text that became short enough ends the loop here: the tween is stopped so that it can't pull
  // the label away from its resting place. Text exactly as wide as the panel still runs.
  if (width < mClipWidth) {
    if (auto* running = owner().component<TweenPosition>()) running->set_enabled(false);
    return get_transform()->set_localPosition(mLabelPos);
  }
  // With a text of 300, a panel of 200 and a speed of 50, way is 250: the label goes from 270
  // right of its resting place to 250 left of it in 6 seconds.
  const float way = (width + mClipWidth) / 2;
  constexpr float gap = 20;
  get_transform()->set_localPosition({mLabelPos.x + way + gap, mLabelPos.y, mLabelPos.z});
  TweenPosition::Begin(&owner(), width / MoveSpeed, {mLabelPos.x - way, mLabelPos.y, mLabelPos.z},
                       UITweener::OnFinished::to<&Self::OnFinished>(this));
}

/// The copy of a running text has the same resting place, and starts a run of its own.
void AutoScrollScript::runAnew(const AutoScrollScript& original, const CloneMap&) {
  const auto* running = original.owner().component<TweenPosition>();
  if (!original.mLabel || !running || !running->get_enabled()) return;
  // The copied label may stand in mid-run, and Start would take that for its resting place.
  get_transform()->set_localPosition(original.mLabelPos);
  if (auto* copy = owner().component<TweenPosition>()) copy->set_enabled(false);
  MoveNow = true;
}

MEMBERS(AutoScrollScript) {
  return {FIELD(MoveNow), FIELD(ClipPanel), FIELD(MoveSpeed), METHOD(OnFinished), HIDDEN(Start), HIDDEN(Update),
          HIDDEN(LateUpdate), HIDDEN_FIELD(mClipWidth), HIDDEN_FIELD(mLabel), HIDDEN_FIELD(mLabelPos), CLONED(runAnew), HOST_CONSTRUCTOR};
}

}  // namespace dance
