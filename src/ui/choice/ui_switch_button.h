// An on/off switch: a knob that springs from one end to the other, and a bar that follows it. In a scene file:
//
//   {"class": "UISwitchButton", "target": "@/Music/Knob:Transform", "mForeground": "@/Music/Bar:Transform",
//    "mEndPos": [40, 0, 0], "mEventRecv": "@/Settings", "Function": "OnMusicSwitched"}
//
// The receiver is told the new value at once, and again when the knob has come to rest.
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
  Vector3 mBeginPos, mEndPos;  // where the knob is when off, and when on
  float momentumAmount = 35;
  std::string Function = "SwitchChanged";
  Handle<Transform> mForeground, target;  // the bar, and the knob
  Vector3 scale{1, 1, 1};                 // used by scripts only
  bool ResetNow = false;                  // in the next frame, puts the knob where mSwitch says

  void Reset(bool bIm);
  /// Moves the knob by an offset in the world. It stops at the ends.
  void MoveTarget(Vector3 offset);
  /// Lets the knob spring to the nearer end.
  void Recenter();

  void Start() override;
  void Update() override;
  // Scripts that let the player drag the knob replace LateUpdate, OnPress and OnDrag.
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
