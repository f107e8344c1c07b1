/*
 * Waits in game time and then shows, hides or grows an object, or calls a script. UIDelayActive
 * puts the object into its starting state, stores the end time and finishes in Update. Since it
 * may hide the very object it sits on, delays that aren't running go into a shared list, which
 * updateAsleep works through. UIDelayEvent has no such list and disables itself while it has
 * nothing to wait for.
 */
#include "ui/motion/delays.h"

#include "engine/engine.h"

namespace dance {

void UIDelayActive::sleep() {
  if (!running() && std::ranges::find(asleep, Handle(this)) == asleep.end()) asleep.push_back(this);
}
void UIDelayActive::updateAsleep() {
  // The list is emptied first, because Update can call scripts that start other delays, and
  // sleep() would then add to the vector being walked.
  for (const auto& each : std::exchange(asleep, {})) {
    if (!each || each->running() || !(each->m_fDelayTime > 0)) continue;
    if (each->get_enabled()) guardCallback(*each, [&] { each->Update(); });
    // The handle is tested again, since the script may have destroyed the component. A delay that
    // has just ended can be listed once more; the next round drops it.
    if (each) each->sleep();
  }
}
const bool UIDelayActive::steps = (Engine::at(Engine::Animators, updateAsleep), true);

void UIDelayActive::StartDelay() {
  HOTFIX(StartDelay);
  begun_ = true;
  using enum DelayActiveStyle;
  if (delayObj && delyStyle == Scale) {
    auto& at = *delayObj->get_transform();
    // If restarted while the object is still small or growing, it will grow to the size that it had at first.
    const bool onItsWay = shrunk_ == delayObj && (!grows_ || grows_->get_enabled());
    // Measuring an object that is still at 0 or half grown would make that its full size. With a
    // size of 1, a restart at 0.4 still grows to 1.
    if (!onItsWay) m_vOldScale = at.get_localScale();
    if (onItsWay && grows_) grows_->set_enabled(false);
    shrunk_ = delayObj, grows_ = nullptr;
    at.set_localScale({});
  } else if (delayObj) {
    // This is the opposite of the final state: ActiveFalse shows the object now and hides it
    // later, Active hides it now.
    delayObj->SetActive(delyStyle == ActiveFalse);
  }
  m_fDelayTime = gameClock.time + std::max(0.f, delayTime);
  // Must follow SetActive, which may have hidden this component's own object.
  sleep();
}
void UIDelayActive::Start() {
  HOTFIX(Start);
  if (playAtStart && !begun_) StartDelay();
}
void UIDelayActive::OnEnable() {
  HOTFIX(OnEnable);
  if (playOnEnable && !ending_) Play();  // not when the end of its own delay has just made it appear
}
void UIDelayActive::Play() {
  HOTFIX(Play);
  // Update does nothing while both flags are false, so a start by hand has to set them.
  playAtStart = playOnEnable = true;
  StartDelay();
}

void UIDelayActive::Update() {
  HOTFIX(Update);
  if ((!playAtStart && !playOnEnable) || !delayObj || !(m_fDelayTime > 0) || !(gameClock.time > m_fDelayTime)) return;
  const Handle<UIDelayActive> self(this);
  m_fDelayTime = 0;  // first, since the script may start it again
  if (!playEndFunctionName.empty())
    guardCallback(*this, [&] { MonoToScript::GetInstance()->CallFunctionNoParam(playEndFunctionName, nullptr); });
  // The script may have destroyed this component or its target, or begun a new delay, which must
  // then run its own course.
  if (!self || !delayObj || m_fDelayTime > 0) return;
  using enum DelayActiveStyle;
  if (delyStyle == Scale) {
    grows_ = TweenScale::Begin(delayObj, scaleTime, m_vOldScale);
    return;
  }
  ending_ = true;
  delayObj->SetActive(delyStyle == Active);
  // SetActive may run code that destroys this component, so the member is written only if the
  // handle still holds.
  if (self) ending_ = false;
}

Component* UIDelayActive::GetOrAddComponent(SceneObject* go, const ClassInfo* type) {
  HOTFIX_STATIC(GetOrAddComponent, go, type);
  if (!go || !type) return nullptr;
  auto* found = go->component(*type);
  return found ? found : go->add(*type);
}
UIDelayActive* UIDelayActive::DelayActive(SceneObject* go, SceneObject* delayObj, DelayActiveStyle style, float duration,
                                          bool bPlay) {
  HOTFIX_STATIC(DelayActive, go, delayObj, style, duration, bPlay);
  auto* delay = Any(GetOrAddComponent(go, &classOf<UIDelayActive>())).object<UIDelayActive>();
  if (!delay) return nullptr;
  delay->delayObj = delayObj, delay->delyStyle = style, delay->delayTime = duration;
  delay->playAtStart = delay->playOnEnable = bPlay;
  return delay;
}
UIDelayActive* UIDelayActive::DelayActiveFalse(SceneObject* go, float duration, bool bPlay) {
  HOTFIX_STATIC(DelayActiveFalse, go, duration, bPlay);
  return DelayActive(go, go, DelayActiveStyle::ActiveFalse, duration, bPlay);
}

/// The copy of an object that is still small or growing starts at its full size.
void UIDelayActive::restoreSize(const UIDelayActive& original, const CloneMap& map) {
  Handle<SceneObject> copy = original.shrunk_;
  map.turn(copy);
  // An unchanged handle means that the object wasn't copied along, and a disabled tween is taken
  // to mean that growing is over. Neither case needs a new size.
  if (!copy || copy == original.shrunk_ || (original.grows_ && !original.grows_->get_enabled())) return;
  copy->get_transform()->set_localScale(original.m_vOldScale);
  if (auto* grows = copy->component<TweenScale>()) grows->set_enabled(false);
}

// ---- calling a script function

void UIDelayEvent::Start() {
  HOTFIX(Start);
  CallScript = owner().component<MonoToScriptBase>();
  if (PlayAtStart) {
    m_fDelayTime = gameClock.time + std::max(0.f, DelayTime);
  } else if (!(m_fDelayTime > 0)) {  // no script has started it meanwhile
    set_enabled(false);
  }
}
void UIDelayEvent::Play() {
  HOTFIX(Play);
  m_fDelayTime = gameClock.time + std::max(0.f, DelayTime);
  set_enabled(true);
}
void UIDelayEvent::Play(float fDelay) {
  HOTFIX(Play, fDelay);
  DelayTime = fDelay;
  Play();
}
void UIDelayEvent::Update() {
  HOTFIX(Update);
  if (!(m_fDelayTime > 0) || !(gameClock.time > m_fDelayTime)) return;
  // Cleared and disabled before the call, so that a Play() from within the script stays in force.
  m_fDelayTime = 0;
  set_enabled(false);
  if (CallScript) CallScript->WidgetCallNoParam();
}

MEMBERS(UIDelayActive) {
  return {FIELD(delayObj), FIELD(delayTime), FIELD(scaleTime), FIELD(delyStyle), FIELD(playAtStart), FIELD(playOnEnable),
          FIELD(playEndFunctionName), HIDDEN_FIELD(m_fDelayTime), HIDDEN_FIELD(m_vOldScale), CLONED(restoreSize), METHOD(Play),
          METHOD(DelayActive, true), METHOD(DelayActiveFalse, true), METHOD(GetOrAddComponent), HIDDEN(Start), HIDDEN(OnEnable),
          HIDDEN(Update), HIDDEN(StartDelay), HOST_CONSTRUCTOR};
}
MEMBERS(UIDelayEvent) {
  return {FIELD(DelayTime), FIELD(PlayAtStart), HIDDEN_FIELD(m_fDelayTime), HIDDEN_FIELD(CallScript), OVERLOAD(Play),
          OVERLOAD(Play, float), HIDDEN(Start), HIDDEN(Update), HOST_CONSTRUCTOR};
}

}  // namespace dance
