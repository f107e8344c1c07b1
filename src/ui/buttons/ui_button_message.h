// Turns an object with a collider into a button: what a finger does to it becomes a message to another object. In a scene file:
//
//   {"class": "UIButtonMessage", "target": "@/Lobby", "functionName": "OnOpenShop", "trigger": "OnClick"}
//
// With a HoldTime, the button can send three more messages: when it has been held long enough, when it is released after that,
// and when it is released too early. A click that ends a long hold doesn't count.
#pragma once
#include "engine/physics/collider.h"
#include "ui/buttons/click_limited.h"
#include "ui/text/label/ui_label.h"
#include "widgets/sprites/sprite.h"

namespace dance {

/// Each class of buttons has enumerations of its own for the scripts.
#define BUTTON_ENUMS(button)                                                                           \
  struct button##Enums {                                                                               \
    NESTED_ENUM(button, Trigger, OnClick, OnMouseOver, OnMouseOut, OnPress, OnRelease, OnDoubleClick); \
    NESTED_ENUM(button, HoldEventState, None, WaitSendHolding, WaitSendRelease, Finished);             \
  }

template <class Button, class Enums>
class ButtonMessage : public ClickLimited, public Enums {
  CLASS(ButtonMessage, ClickLimited)
 public:
  using Trigger = typename Enums::Trigger;
  using HoldEventState = typename Enums::HoldEventState;
  using CanClickCheck = Callback<bool()>;

  Handle<SceneObject> target;  // when not set, the button's own object
  std::string functionName;
  Trigger trigger = Trigger::OnClick;
  bool includeChildren = false;  // the target's active descendants get the message as well
  std::string HoldingFunction, HoldReleaseFunction, HoldFailFunction;
  float HoldTime = 0;
  bool NoSendClickAfterDrag = false;
  bool disable = false;  // looks disabled from the start
  bool notOpen = false;  // the button's feature isn't open yet: instead of sending, it tells the player so
  Handle<dance::Sprite> Sprite;
  Handle<UILabel> Label;
  std::string enableSprite = "Common-BigBtn001", disableSprite = "Common-BigBtnGray";
  CanClickCheck ClickCheckFunction;  // returns whether the button may send its message now
  // Used by scripts only.
  bool LimitOpen = false;
  int LevelLimit = 0, StarLimit = 0, MessageId = 0;

  /// Makes the button ignore from now on how long it is held.
  void ClearHoldEvent();

  void Start() override;
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;

 protected:
  /// The marker that scripts put on the button of a feature that isn't open; null if there is none.
  class NoviceNewModule* lockMarker() const;

  bool mThisTimeDrag = false;  // a finger has dragged since the button was last pressed

 private:
  void OnHover(bool isOver);
  void OnPress(bool isPressed);
  void OnClick();
  void OnDoubleClick();
  void OnDrag(Vector2 delta);
  void OnForceClick();
  void DisableButton();
  void EnableButton();

  void Send(Any value);
  void SendHoldEvent(std::string szFunctionName, Any value);
  bool HasHoldEvent();
  /// Whether it was held for HoldTime. Lifting the finger then ends the hold, and isn't a click.
  bool IsResponsedHoldEvent();
  void deliver(const std::string& message, const Any& value);
  void showSprite(const std::string& name);
  void show(bool enabled);
  /// Records the current sprite as the enabled look, unless the button is disabled and already shows its disabled look.
  void learnLook();
  Button& self() { return static_cast<Button&>(*this); }

  bool mStarted = false, mHighlighted = false;
  Handle<BoxCollider> boxCollider;
  float mPressBeginTime = 0;
  HoldEventState mHoldState = HoldEventState::None;
};

BUTTON_ENUMS(UIButtonMessage);
class UIButtonMessage : public ButtonMessage<UIButtonMessage, UIButtonMessageEnums> {
  CLASS(UIButtonMessage, ButtonMessage)
 public:
  UIButtonMessage() { HOTFIX_NEW(); }

 private:
  friend ButtonMessage;
  /// Runs before a click is handled. Returns whether the click counts.
  bool beginClick();
  void explainLock();
};

/// The button of the edition for headsets, where nothing is dragged.
BUTTON_ENUMS(UIButtonMessageVR);
class UIButtonMessageVR : public ButtonMessage<UIButtonMessageVR, UIButtonMessageVREnums> {
  CLASS(UIButtonMessageVR, ButtonMessage)
 public:
  NESTED_ENUM(UIButtonMessageVR, VRHierarchy, Default, OuterLayer, MiddleLayer, LnnerLayer, DifficultyMode, SongList);
  UIButtonMessageVR() { HOTFIX_NEW(); }
  // Used by scripts only.
  bool IsKELMARVR = false;
  int VRIndex = 0;
  VRHierarchy vrHierarchy = VRHierarchy::Default;

 private:
  friend ButtonMessage;
  bool beginClick() { return true; }
  void explainLock();
};

#undef BUTTON_ENUMS

}  // namespace dance
