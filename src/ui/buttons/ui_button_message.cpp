/*
 * Turns touches on a button into messages to a target object and switches the button's look
 * between enabled and disabled. Clicks, hovering, presses and releases go through Send when they
 * match the trigger. Holds are followed by OnPress and Update through mHoldState and go through
 * SendHoldEvent; both ways end in deliver. Start sets the click limit and learns the enabled
 * sprite, so it belongs before the first touch. The code is a template over the button class, and
 * the classes at the end supply what differs, such as how a locked button explains itself.
 */
#include "ui/buttons/ui_button_message.h"

#include "engine/clock.h"
#include "foundation/calls/script_calls.h"
#include "luahost/message_box.h"
#include "media/recorder/replay_kit.h"
#include "ui/buttons/feature_lock.h"
#include "ui/text/label/global_ui_params.h"
#include "ui/tools/global_script_instance_mgr.h"
#include "widgets/events/event_camera.h"

namespace dance {

static constexpr int notOpenYet = 149;  // message id

template <class Button, class Enums>
void ButtonMessage<Button, Enums>::Start() {
  HOTFIX(Start);
  mStarted = true;
  boxCollider = owner().template component<BoxCollider>();
  startLimit();
  // Has to come before showSprite, which overwrites the sprite name that is read here.
  learnLook();
  showSprite(disable || notOpen ? disableSprite : enableSprite);
}

template <class Button, class Enums>
void ButtonMessage<Button, Enums>::OnEnable() {
  HOTFIX(OnEnable);
  // The pointer may have left while the button was off. Asking again sends the missed OnMouseOut,
  // if that is the trigger, and clears the flag.
  if (mStarted && mHighlighted) OnHover(EventCamera::IsHighlighted(get_sceneObject()));
}

/// Forgets a hold that hasn't lasted for HoldTime yet, as a disabled button isn't told when the finger is lifted.
template <class Button, class Enums>
void ButtonMessage<Button, Enums>::OnDisable() {
  if (mHoldState == HoldEventState::WaitSendHolding) mHoldState = HoldEventState::None;
}

// ---- what fingers do

template <class Button, class Enums>
void ButtonMessage<Button, Enums>::OnHover(bool isOver) {
  HOTFIX(OnHover, isOver);
  if (!get_enabled()) return;
  if (trigger == (isOver ? Trigger::OnMouseOver : Trigger::OnMouseOut)) Send(isOver);
  mHighlighted = isOver;
}

template <class Button, class Enums>
void ButtonMessage<Button, Enums>::OnPress(bool isPressed) {
  HOTFIX(OnPress, isPressed);
  // Comes before the check for enabled, so that a drag from an earlier touch never counts against
  // this one.
  if (isPressed) mThisTimeDrag = false;
  if (!get_enabled()) return;
  // A button with a hold doesn't send its OnPress trigger. With a HoldTime of 0.5 and a press at
  // 10, Update sends the holding message from 10.5 on, and lifting the finger then sends the
  // release message. Lifting it at 10.3 sends the fail message and goes on to the OnRelease
  // trigger below.
  if (HasHoldEvent()) {
    if (isPressed) {
      mPressBeginTime = float(gameClock.time);
      mHoldState = HoldEventState::WaitSendHolding;
      return;
    }
    if (mHoldState == HoldEventState::WaitSendRelease) {
      // Finished stays until the next press, so that the click that belongs to this touch is
      // ignored by OnClick.
      mHoldState = HoldEventState::Finished;
      return SendHoldEvent(HoldReleaseFunction, false);
    }
    mHoldState = HoldEventState::None;
    SendHoldEvent(HoldFailFunction, false);
  }
  if (trigger == (isPressed ? Trigger::OnPress : Trigger::OnRelease)) Send(isPressed);
}

template <class Button, class Enums>
void ButtonMessage<Button, Enums>::Update() {
  HOTFIX(Update);
  if (mHoldState != HoldEventState::WaitSendHolding || !HasHoldEvent()) return;
  if (float(gameClock.time) < mPressBeginTime + HoldTime) return;
  // Set before sending, so that a receiver that calls ClearHoldEvent doesn't have its reset
  // overwritten.
  mHoldState = HoldEventState::WaitSendRelease;
  SendHoldEvent(HoldingFunction, get_sceneObject());
}

template <class Button, class Enums>
void ButtonMessage<Button, Enums>::OnClick() {
  HOTFIX(OnClick);
  // The order matters: a click that beginClick refuses doesn't use up the time limit. One that
  // passes does, even if the trigger is a different one and nothing is sent.
  if (!self().beginClick() || !takeClick()) return;
  if (get_enabled() && !IsResponsedHoldEvent() && trigger == Trigger::OnClick) Send(get_sceneObject());
}

template <class Button, class Enums>
void ButtonMessage<Button, Enums>::OnDoubleClick() {
  HOTFIX(OnDoubleClick);
  // Double clicks have no time limit, and unlike UIButtonMessage's clicks they are refused after a
  // drag even during a guide.
  if (NoSendClickAfterDrag && mThisTimeDrag) return;
  if (get_enabled() && !IsResponsedHoldEvent() && trigger == Trigger::OnDoubleClick) Send(get_sceneObject());
}

template <class Button, class Enums>
void ButtonMessage<Button, Enums>::OnDrag(Vector2 delta) {
  HOTFIX(OnDrag, delta);
  mThisTimeDrag = true;
}

template <class Button, class Enums>
void ButtonMessage<Button, Enums>::OnForceClick() {
  HOTFIX(OnForceClick);
  // Skips the checks for drags, holds and the time limit; the lock and ClickCheckFunction still
  // apply in Send.
  if (get_enabled() && trigger == Trigger::OnClick) Send(get_sceneObject());
}

// ---- what it sends

template <class Button, class Enums>
void ButtonMessage<Button, Enums>::Send(Any value) {
  HOTFIX(Send, value);
  // Checked first, so a locked button explains itself even if it has no function to call.
  if (notOpen) return self().explainLock();
  if (!running() || functionName.empty()) return;
  if (ClickCheckFunction && !ClickCheckFunction()) return;
  // Whoever gets a message with one of these names, such as this button itself, would take it for a touch.
  if (functionName == "OnPress" || functionName == "OnHover" || functionName == "OnClick") return;
  deliver(functionName, value);
}

template <class Button, class Enums>
void ButtonMessage<Button, Enums>::SendHoldEvent(std::string szFunctionName, Any value) {
  HOTFIX(SendHoldEvent, szFunctionName, value);
  // The name is a copy, so a receiver may call ClearHoldEvent, which empties the fields, while the
  // message is under way.
  if (!notOpen && running() && !szFunctionName.empty()) deliver(szFunctionName, value);
}

template <class Button, class Enums>
void ButtonMessage<Button, Enums>::deliver(const std::string& message, const Any& value) {
  // The button's own object becomes the target for good, until somebody sets another.
  if (!target) target = get_sceneObject();
  target->send(message, value, false, includeChildren ? SceneObject::Reach::Descendants : SceneObject::Reach::Self);
}

template <class Button, class Enums>
bool ButtonMessage<Button, Enums>::HasHoldEvent() {
  HOTFIX(HasHoldEvent);
  return HoldTime > 0.001f;
}
template <class Button, class Enums>
bool ButtonMessage<Button, Enums>::IsResponsedHoldEvent() {
  HOTFIX(IsResponsedHoldEvent);
  return mHoldState == HoldEventState::WaitSendRelease || mHoldState == HoldEventState::Finished;
}
template <class Button, class Enums>
void ButtonMessage<Button, Enums>::ClearHoldEvent() {
  HOTFIX(ClearHoldEvent);
  mHoldState = HoldEventState::None;
  // Zero makes HasHoldEvent false, so later presses are treated as plain ones.
  HoldTime = 0;
  HoldingFunction = HoldReleaseFunction = HoldFailFunction = "";
}

// ---- how it looks

template <class Button, class Enums>
void ButtonMessage<Button, Enums>::showSprite(const std::string& name) {
  if (Sprite) Sprite->set_spriteName(name);
}
template <class Button, class Enums>
void ButtonMessage<Button, Enums>::learnLook() {
  if (!Sprite) return;
  const std::string name = Sprite->get_spriteName();
  // Takes the present sprite as the enabled look, unless the button is blocked and already shows
  // its disabled sprite. Otherwise the grey look would be remembered as the enabled one.
  if (!(disable || notOpen) || name != disableSprite) enableSprite = name;
}
template <class Button, class Enums>
void ButtonMessage<Button, Enums>::show(bool enabled) {
  // Before Start nothing has learned the enabled sprite yet, and it is about to be replaced.
  if (!mStarted && !enabled) learnLook();
  if (!boxCollider) boxCollider = owner().template component<BoxCollider>();
  disable = !enabled;
  if (!enabled || !disableSprite.empty()) showSprite(enabled ? enableSprite : disableSprite);
  const auto* sheet = Label ? GlobalScriptInstanceMgr::Instance->get_UISetting() : nullptr;
  if (sheet) {
    Label->set_color(enabled ? sheet->BtnColorTint : sheet->BtnDisableColorTint);
    Label->set_effectStyle(enabled ? sheet->BtnEffect : sheet->BtnDisableEffect);
    Label->set_effectColor(enabled ? sheet->BtnEffectColor : sheet->BtnDisableEffectColor);
    Label->set_effectColor2(enabled ? sheet->BtnEffectColor2 : sheet->BtnDisableEffectColor2);
  }
  // This is what keeps touches away from a disabled button, as the touch methods above don't look
  // at `disable`. A button that isn't open yet is different: it must get the tap to explain
  // itself.
  if (boxCollider) boxCollider->set_enabled(enabled);
}
template <class Button, class Enums>
void ButtonMessage<Button, Enums>::DisableButton() {
  HOTFIX(DisableButton);
  show(false);
}
template <class Button, class Enums>
void ButtonMessage<Button, Enums>::EnableButton() {
  HOTFIX(EnableButton);
  show(true);
}

template <class Button, class Enums>
MemberList ButtonMessage<Button, Enums>::members() {
  return {FIELD(target), FIELD(functionName), FIELD(trigger), FIELD(includeChildren), FIELD(HoldingFunction),
          FIELD(HoldReleaseFunction), FIELD(HoldFailFunction), FIELD(HoldTime), FIELD(NoSendClickAfterDrag), FIELD(disable),
          FIELD(notOpen), FIELD(LimitOpen), FIELD(Sprite), FIELD(Label), FIELD(enableSprite), FIELD(disableSprite),
          FIELD(LevelLimit), FIELD(StarLimit), FIELD(MessageId), FIELD(ClickCheckFunction), HIDDEN_FIELD(mStarted),
          HIDDEN_FIELD(mHighlighted), HIDDEN_FIELD(boxCollider), HIDDEN_FIELD(mPressBeginTime), HIDDEN_FIELD(mHoldState),
          HIDDEN_FIELD(mThisTimeDrag), METHOD(ClearHoldEvent), HIDDEN(Start), HIDDEN(OnEnable), HIDDEN(Update), HIDDEN(OnHover),
          HIDDEN(OnPress), HIDDEN(OnClick), HIDDEN(OnDoubleClick), HIDDEN(OnDrag), HIDDEN(OnForceClick), HIDDEN(DisableButton),
          HIDDEN(EnableButton), HIDDEN(Send), HIDDEN(SendHoldEvent), HIDDEN(HasHoldEvent), HIDDEN(IsResponsedHoldEvent)};
}

// ---- the two classes

template <class Button, class Enums>
NoviceNewModule* ButtonMessage<Button, Enums>::lockMarker() const { return owner().template component<NoviceNewModule>(); }

// The first two calls are made for every click, even for one that is then refused. A click after a
// drag is refused if NoSendClickAfterDrag is set, except while a guide is playing.
bool UIButtonMessage::beginClick() {
  ScriptCalls::CSCallLua("GetLittleSecretaryMgr", "setWaitStatus", false, {false});
  ReplayKit::CheckPreviewClose();
  return !NoSendClickAfterDrag || !mThisTimeDrag || ScriptCalls::IsPlayingGuide();
}
void UIButtonMessage::explainLock() {
  // Without a marker a general message appears. With one, the scripts build the box from its
  // environment, and nothing appears if it has none.
  const auto* marker = lockMarker();
  if (!marker)
    ScriptCalls::CSCallLua("GetMessageBox", "CreateMessageIdBoxOnlyOk", false, {notOpenYet});
  else if (marker->scriptEnv)
    ScriptCalls::CSCallLua("GetLuaMgrInstance", "CreateLockMsgBox", false, {marker->scriptEnv});
}
MEMBERS(UIButtonMessage) { return {HOST_CONSTRUCTOR}; }

// Shows the marker's own LockMessage directly, without going through the scripts.
void UIButtonMessageVR::explainLock() {
  if (auto* marker = lockMarker())
    MessageBox::Instance->CreateMsgBoxOnlyBtn(marker->LockMessage, nullptr, {});
  else
    MessageBox::Instance->CreateMessageIdBoxOnlyOk(notOpenYet, nullptr, {});
}
MEMBERS(UIButtonMessageVR) { return {FIELD(IsKELMARVR), FIELD(VRIndex), FIELD(vrHierarchy), HOST_CONSTRUCTOR}; }

// The template's methods are defined in this file only, so each button class needs its
// instantiation here to link.
template class ButtonMessage<UIButtonMessage, UIButtonMessageEnums>;
template class ButtonMessage<UIButtonMessageVR, UIButtonMessageVREnums>;

}  // namespace dance
