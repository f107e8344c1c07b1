// Makes an object with a collider a button: what a finger does to it becomes a message to another object. In a scene file:
//
//   {"class": "UIButtonMessage", "target": "@/Lobby", "functionName": "OnOpenShop", "trigger": "OnClick"}
//
// Held for some time, it can send three more: when it has been held long enough, when it is let go after that, and when it is
// let go too early. A click that ends a long hold is none.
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

  Handle<SceneObject> target;  // the button's own object without one
  std::string functionName;
  Trigger trigger = Trigger::OnClick;
  bool includeChildren = false;  // the target's active descendants get the message as well
  std::string HoldingFunction, HoldReleaseFunction, HoldFailFunction;
  float HoldTime = 0;
  bool NoSendClickAfterDrag = false;
  bool disable = false;  // looks so from the start
  bool notOpen = false;  // the feature behind it isn't open yet: it says so instead of sending
  Handle<dance::Sprite> Sprite;
  Handle<UILabel> Label;
  std::string enableSprite = "Common-BigBtn001", disableSprite = "Common-BigBtnGray";
  CanClickCheck ClickCheckFunction;  // answers whether it may send now
  // For the scripts.
  bool LimitOpen = false;
  int LevelLimit = 0, StarLimit = 0, MessageId = 0;

  /// From now on it can't be held.
  void ClearHoldEvent();

  void Start() override;
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;

 protected:
  /// What the scripts put on the button of a feature that isn't open; null without it.
  class NoviceNewModule* lockMarker() const;

  bool mThisTimeDrag = false;  // since it was last pressed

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
  /// It was held long enough; what follows belongs to that.
  bool IsResponsedHoldEvent();
  void deliver(const std::string& message, const Any& value);
  void showSprite(const std::string& name);
  void show(bool enabled);
  /// The sprite of the enabled look is the one that it has, unless it looks disabled.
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
  /// What every click does first; answers whether it is one.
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
  // For the scripts.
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
