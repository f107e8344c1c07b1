/*
 * Each move runs between two ends: the place and clip window recorded when findWay first meets a
 * panel, and MoveToPos with the window shifted the opposite way. Play measures this and starts the
 * clock, and Update turns the time after the delay into a part that show applies. Backwards, the
 * same part runs from 1 to 0.
 */
#include "ui/motion/ui_move_panel_contents.h"

#include "engine/clock.h"

namespace dance {

void UIMovePanelContents::findWay() {
  if (!Panel) Panel = owner().component<dance::Panel>();
  if (!Panel) return;
  // The start is recorded only when the panel changes. Measured in every Play, the place that the
  // last move reached would become the new start.
  if (Panel != known_) {
    known_ = Panel;
    const glm::vec3 slid = std::exchange(slid_, {});
    mInitPos = glm::vec3(Panel->get_transform()->get_localPosition()) - slid;
    mInitCenter = {Panel->clipRange.x + slid.x, Panel->clipRange.y + slid.y};
  }
  mMoveCenter = {mInitCenter.x - (MoveToPos.x - mInitPos.x), mInitCenter.y - (MoveToPos.y - mInitPos.y)};
}
void UIMovePanelContents::Awake() {
  HOTFIX(Awake);
  findWay();
}
void UIMovePanelContents::Play(bool Forword) {
  HOTFIX(Play, Forword);
  findWay();
  mForword = Forword;
  mTick = 0;
  mPlay = true;
  if (InitFrom && Panel) show(Forword ? 0 : 1);
}
void UIMovePanelContents::Update() {
  HOTFIX(Update);
  if (!mPlay || !Panel) return;
  mTick += gameClock.delta;
  if (mTick < Delay) return;
  // An Interval of 0 is over as soon as the delay has passed, so the division below is never done
  // with it.
  const bool over = mTick >= Delay + Interval;
  const float part = over ? 1 : (mTick - Delay) / Interval;
  show(mForword ? part : 1 - part);
  if (!over) return;
  mPlay = false;
  mTick = 0;
}
void UIMovePanelContents::show(float part) {
  const glm::vec2 from(mInitPos.x, mInitPos.y), moved = (glm::vec2(MoveToPos.x, MoveToPos.y) - from) * part;
  // Only x and y slide; z changes in one step on arrival.
  Panel->get_transform()->set_localPosition({from.x + moved.x, from.y + moved.y, part == 1 ? MoveToPos.z : mInitPos.z});
  const bool there = part == 1;
  Panel->clipRange.x = there ? mMoveCenter.x : mInitCenter.x - moved.x;
  Panel->clipRange.y = there ? mMoveCenter.y : mInitCenter.y - moved.y;
}

/// If the panel was copied as well, the new panel may be moved before it wakes, so its way is only measured then.
void UIMovePanelContents::beginAs(const UIMovePanelContents& original, const CloneMap& map) {
  known_ = original.known_, slid_ = original.slid_;
  map.turn(known_);
  if (known_ == original.known_) return;
  known_ = nullptr;
  const auto& panel = *original.known_;
  // If the original slid from x 0 to 40, its window centre went from 0 to -40, so this gives 0 -
  // -40 = 40. findWay takes that off the copy's place and gets 0 again.
  slid_ = {original.mInitCenter.x - panel.clipRange.x, original.mInitCenter.y - panel.clipRange.y,
           panel.get_transform()->get_localPosition().z - original.mInitPos.z};
}

MEMBERS(UIMovePanelContents) {
  return {FIELD(Panel), FIELD(Delay), FIELD(Interval), FIELD(MoveToPos), FIELD(InitFrom), CARRIED_FIELD(mTick),
          CARRIED_FIELD(mInitCenter), CARRIED_FIELD(mMoveCenter), CARRIED_FIELD(mInitPos), CARRIED_FIELD(mPlay),
          CARRIED_FIELD(mForword), CLONED(beginAs), METHOD(Play), HIDDEN(Awake), HIDDEN(Update), HOST_CONSTRUCTOR};
}

}  // namespace dance
