/*
 * A tap flips mSwitch, sends the knob off on a spring and tells the receiver. While the knob
 * moves, fill() makes the bar follow; when it stops, arrived() reads mSwitch back from the knob's
 * place and tells the receiver again. Dragging scripts use MoveTarget and then Recenter, which
 * leave mSwitch alone until the knob arrives. Start has to run first, since it sets the distance
 * and the bar's sprite that fill() uses.
 */
#include "ui/choice/ui_switch_button.h"

#include "foundation/log/client_log.h"
#include "widgets/events/springs.h"

namespace dance {

static constexpr float gently = 8, atOnce = 100;  // spring strengths

void UISwitchButton::Start() {
  HOTFIX(Start);
  startLimit();
  if (mForeground) mFGFilled = mForeground->owner().component<FilledSprite>();
  mDist = mEndPos.x - mBeginPos.x;
  Reset(true);
}
void UISwitchButton::Update() {
  HOTFIX(Update);
  if (std::exchange(ResetNow, false)) Reset(true);
}

void UISwitchButton::OnClick() {
  HOTFIX(OnClick);
  if (!takeClick()) return;
  mSwitch = !mSwitch;
  Reset(false);
  tell();
}
void UISwitchButton::tell() {
  if (!mEventRecv) return;
  ClientLog::Instance->LogErrorEx(std::string("UISwitchButton : ") + (mSwitch ? "True" : "False"));
  mEventRecv->send(Function, mSwitch);
}

// ---- the knob

void UISwitchButton::Reset(bool bIm) {
  HOTFIX(Reset, bIm);
  // An immediate reset asks for no arrival, so Start and ResetNow don't send a message when the
  // knob stops.
  spring(mSwitch ? mEndPos : mBeginPos, bIm ? atOnce : gently, !bIm);
  if (mFGFilled) mFGFilled->MarkAsChanged();
}

void UISwitchButton::spring(Vector3 to, float strength, bool settles) {
  if (!target) return;
  auto* spring = ObjectSpring::Begin(&target->owner(), to, strength);
  // Listeners of an earlier move are dropped first. Otherwise an immediate reset during a slow
  // move could still end in arrived().
  spring->moved.clear();
  spring->finished.clear();
  spring->moved.add(Callback<void()>::to<&UISwitchButton::fill>(this));
  if (settles) spring->finished.add(Callback<void()>::to<&UISwitchButton::arrived>(this));
}
bool UISwitchButton::nearEnd(Vector3 place) const {
  const glm::vec3 toEnd = glm::vec3(mEndPos) - glm::vec3(place), toBegin = glm::vec3(mBeginPos) - glm::vec3(place);
  // Squared distances are enough for comparing. A knob exactly in the middle counts as on.
  return glm::dot(toEnd, toEnd) <= glm::dot(toBegin, toBegin);
}
void UISwitchButton::arrived() {
  if (target) mSwitch = nearEnd(target->get_localPosition());
  tell();
}
void UISwitchButton::fill() {
  if (!mFGFilled || !target) return;
  // With ends at 0 and 40, a knob at x = 10 fills a quarter. Ends with the same x would divide by
  // zero, so the bar is then full or empty.
  mFGFilled->set_fillAmount(mDist != 0 ? (target->get_localPosition().x - mBeginPos.x) / mDist : float(mSwitch));
}

void UISwitchButton::MoveTarget(Vector3 offset) {
  HOTFIX(MoveTarget, offset);
  if (!target) return;
  target->set_position(glm::vec3(target->get_position()) + glm::vec3(offset));
  Vector3 place = target->get_localPosition();
  // The tests expect mEndPos to the right of mBeginPos. The direction counts too, so a knob beyond
  // an end can be moved back.
  const bool atEnd = offset.x > 0 && place.x >= mEndPos.x, atBegin = offset.x < 0 && place.x <= mBeginPos.x;
  if (atEnd || atBegin) {
    mMomentum = {};
    place.x = atEnd ? mEndPos.x : mBeginPos.x;
    target->set_localPosition(place);
    // A spring that is still running would pull the knob away from the end.
    if (auto* spring = target->owner().component<ObjectSpring>()) spring->set_enabled(false);
  }
  fill();
}
void UISwitchButton::Recenter() {
  HOTFIX(Recenter);
  if (!target) return;
  // Momentum counts once and is subtracted. With the default amount its factor is 3.5, so with
  // ends at 0 and 40, a knob at 15 with a momentum of -2 is judged as if at 22 and goes to
  // mEndPos.
  const glm::vec3 carried = glm::vec3(std::exchange(mMomentum, {})) * (momentumAmount * 0.1f);
  spring(nearEnd(glm::vec3(target->get_localPosition()) - carried) ? mEndPos : mBeginPos, gently, true);
}

MEMBERS(UISwitchButton) {
  return {FIELD(mEventRecv), FIELD(mSwitch), FIELD(mBeginPos), FIELD(mEndPos), FIELD(momentumAmount), FIELD(Function),
          FIELD(mForeground), FIELD(target), FIELD(scale), FIELD(ResetNow), METHOD(Reset), METHOD(MoveTarget), METHOD(Recenter),
          HIDDEN(Start), HIDDEN(Update), HIDDEN(LateUpdate), HIDDEN(OnPress), HIDDEN(OnDrag), HIDDEN(OnClick),
          HIDDEN_FIELD(mMomentum), HIDDEN_FIELD(mFGFilled), HIDDEN_FIELD(mDist), HOST_CONSTRUCTOR};
}

}  // namespace dance
