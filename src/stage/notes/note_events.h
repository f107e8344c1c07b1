// The components on notes, and on the buttons of the other ways to dance. The event camera tells them what a finger does, and
// tweens report that they have ended. The components pass all this on to their scripts, which judge it, so most of them are
// just rows in note_events.cpp. Most of those that do more are here. In a scene file:
//
//   {"class": "DynHitEvent"}, {"class": "BoxCollider", "size": [1, 1, 0]}
#pragma once
#include "luahost/script_class.h"
#include "ui/motion/tweens/transform_tweens.h"
#include "widgets/controls/value_slider.h"

namespace dance {

ENUM(EKeyValue, EKeyType_LeftAndRight, EKeyType_Left, EKeyType_Right, EKeyType_Up, EKeyType_Down, EKeyType_Blank, EKeyType_Max);

/// DynHoldEvent: a note that is held.
class HoldNote : public LuaBehaviourUpdate {
  CLASS(HoldNote, LuaBehaviourUpdate)
 public:
  bool m_bEnable = true;
  float m_fPressStartTime = 0;
  bool m_bPressStarted = false;
  Handle<ValueSlider> m_HoldProgress;
  Handle<TweenScale> m_HoldTweenScale;
  float m_fHoldPreScaleTime = 0, m_fStayTime = 0;
  bool m_PressFlag = false;

  void ResetParam();
};

/// DynSliderEvent: a note that the finger slides along.
class SlideNote : public LuaBehaviourUpdate {
  CLASS(SlideNote, LuaBehaviourUpdate)
 public:
  std::uint8_t m_bMaxTouch = 2;
};

/// DynSliderChildEvent: one stretch of such a note. It knows whether a finger has gone far enough, and in the right direction.
class SlideStretch : public LuaBehaviourUpdate {
  CLASS(SlideStretch, LuaBehaviourUpdate)
 public:
  Vector2 m_StartTouchPos;  // on the screen
  Vector2 m_beginVec2;      // the direction to go
  int m_Direction = 0;
  float m_MaxDisplacement = 0;  // how far the finger has to go, in world units
  float m_MaxOffsetAngle = 0;

  void ResetParam();
  /// `angle` is in degrees from straight up, counter-clockwise, in steps of 45.
  void SetBeginVector(int angle);
  bool IsSliderEnd(Vector2 endPos);
  bool CheckAngle(Vector2 endPos);
  Vector2 ScreenPosToWorldPos(Vector2 screenPos);
};

/// DynDJEvent: a disc that is turned.
class SpinNote : public LuaBehaviourUpdate {
  CLASS(SpinNote, LuaBehaviourUpdate)
 public:
  float m_ScoringPoint = 0;
  float get_SocringPoint();
  void set_SocringPoint(float value);
};

}  // namespace dance
