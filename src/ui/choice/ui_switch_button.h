// An on/off switch: a knob that springs from one end to the other, and a bar that follows it. In a scene file:
//
//   {"class": "UISwitchButton", "target": "@/Music/Knob:Transform", "mForeground": "@/Music/Bar:Transform",
//    "mEndPos": [40, 0, 0], "mEventRecv": "@/Settings", "Function": "OnMusicSwitched"}
//
// The receiver hears the new value at once, and again when the knob has come to rest.
#pragma once
#include "ui/buttons/click_limited.h"
#include "widgets/sprites/filled_sprite.h"

namespace dance {

class UISwitchButton : public ClickLimited {
  CLASS(UISwitchButton, ClickLimited)
 public:
  UISwitchButton() { HOTFIX_NEW(); }

  Handle<SceneObject> mEventRecv;
  bool mSwitch = false;
  Vector3 mBeginPos, mEndPos;  // of the knob when it is off and on
  float momentumAmount = 35;
  std::string Function = "SwitchChanged";
  Handle<Transform> mForeground, target;  // the bar, and the knob
  Vector3 scale{1, 1, 1};                 // for the scripts
  bool ResetNow = false;                  // have the knob follow the value in the next frame

  void Reset(bool bIm);
  /// In the world; it stops at the ends.
  void MoveTarget(Vector3 offset);
  /// To the nearer end.
  void Recenter();

  void Start() override;
  void Update() override;
  // Scripts that want the knob dragged supply these.
  void LateUpdate() override { HOTFIX(LateUpdate); }

 private:
  void OnPress(bool isPressed) { HOTFIX(OnPress, isPressed); }
  void OnDrag(Vector2 delta) { HOTFIX(OnDrag, delta); }
  void OnClick();

  void spring(Vector3 to, float strength, bool settles);
  void arrived();
  void fill();
  void tell();
  bool nearEnd(Vector3 place) const;

  Vector3 mMomentum;
  Handle<FilledSprite> mFGFilled;
  float mDist = 0;
};

}  // namespace dance
