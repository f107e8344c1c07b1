// Makes objects appear, vanish or grow after a delay, or calls a script function. In a scene file:
//
//   {"class": "UIDelayActive", "delayObj": "@/Box", "delayTime": 2, "delyStyle": "Scale", "playEndFunctionName": "BoxGrows"}
#pragma once
#include "luahost/mono_to_script.h"
#include "ui/motion/tweens/transform_tweens.h"

namespace dance {

class UIDelayActive : public Component {
  CLASS(UIDelayActive, Component)
 public:
  NESTED_ENUM(UIDelayActive, DelayActiveStyle, Active, ActiveFalse, Scale);
  UIDelayActive() { HOTFIX_NEW(); }

  Handle<SceneObject> delayObj;
  float delayTime = 0, scaleTime = 0.25f;
  DelayActiveStyle delyStyle = DelayActiveStyle::Active;
  bool playAtStart = true, playOnEnable = false;
  std::string playEndFunctionName;  // the script function to call after the delay

  void Play();
  /// Sets up a delay on `go`. With `bPlay` it begins when the component starts.
  static UIDelayActive* DelayActive(SceneObject* go, SceneObject* delayObj, DelayActiveStyle style, float duration,
                                    bool bPlay = true);
  static UIDelayActive* DelayActiveFalse(SceneObject* go, float duration, bool bPlay = true);
  static Component* GetOrAddComponent(SceneObject* go, const ClassInfo* type);

  void Start() override;
  void OnEnable() override;
  void Update() override;

 private:
  void StartDelay();
  void restoreSize(const UIDelayActive& original, const CloneMap& map);
  void sleep();
  static void updateAsleep();
  static const bool steps;

  /// Delays that run on a hidden object, such as one that they hide themselves. The engine doesn't update components there.
  inline static std::vector<Handle<UIDelayActive>> asleep;
  double m_fDelayTime = 0;  // game time at which the delay is over; 0 for none
  Vector3 m_vOldScale;
  Handle<SceneObject> shrunk_;  // the object to which m_vOldScale belongs
  Handle<TweenScale> grows_;
  bool begun_ = false, ending_ = false;
};

class UIDelayEvent : public Component {
  CLASS(UIDelayEvent, Component)
 public:
  UIDelayEvent() { HOTFIX_NEW(); }
  float DelayTime = 0;
  bool PlayAtStart = true;

  void Play();
  void Play(float fDelay);
  void Start() override;
  void Update() override;

 private:
  double m_fDelayTime = 0;
  Handle<MonoToScriptBase> CallScript;
};

}  // namespace dance
