// Carries a value of its object from a start to an end: once, again and again, or there and back. In a scene file:
//
//   {"class": "TweenScale", "from": [1, 1, 1], "to": [1.2, 1.2, 1], "duration": 0.5, "style": "PingPong"}
//
// What a tween carries is up to its class, see tween_of.h. Its delay runs on real time, its progress on game time.
#pragma once
#include "engine/animation/animation_curve.h"
#include "engine/scene_object.h"

namespace dance {

ENUM(TweenDirection, Reverse = -1, Toggle, Forward);

/// What the forms of Begin can say, each some of it.
struct TweenStart {
  float duration = 0;
  std::optional<float> delay;
  std::optional<int> group;  // of several tweens of a class on one object
  std::optional<float> intervalMin, intervalMax;
  bool reset = false, keepCurve = false;
  Callback<void(class UITweener*)> finished;
  std::optional<Any> param;
};

class UITweener : public Component {
  CLASS(UITweener, Component)
 public:
  using OnFinished = Callback<void(UITweener*)>;
  NESTED_ENUM(UITweener, Method, Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut);
  NESTED_ENUM(UITweener, Style, Once, Loop, PingPong, Interval_PingPong, LoopTimes);

  UITweener() { HOTFIX_NEW(); }

  OnFinished onFinished;
  Any mUserParam;                     // for whoever hears that it has finished
  Handle<SceneObject> eventReceiver;  // the tween's own object without one
  std::string callWhenFinished;       // the message that it gets
  int loopTimes = 1;                  // those left
  int tweenGroup = 0;
  float delay = 0, Param_delay = 0, Param_duration = 0;
  float IntervalTimeMin = 0, IntervalTimeMax = 0;  // between the ways there of Interval_PingPong
  // Kept for designers and scripts; only the curve eases.
  Method method = Method::Linear;
  bool ignoreTimeScale = true, steeperCurves = false;
  // What every frame reads lies together, from here to the ends that the class adds.
  Style style = Style::Once;
  float duration = 1;
  Shared<AnimationCurve> animationCurve = AnimationCurve::straight();

  /// Of the way, per second; below 0 on the way back.
  float get_amountPerDelta();
  float get_tweenFactor();
  TweenDirection get_direction();
  void SetDelayTime(float fDelay);

  void Play(bool forward);
  void Play(bool forward, OnFinished FinishedCall);
  /// To where its direction begins; the object doesn't show it yet.
  void Reset();
  void PlayAndReset(bool forward);
  void PlayAndReset(bool forward, OnFinished FinishedCall);
  /// Shows where that direction begins, if told so with the values that the designer gave.
  void ResetToInit(bool forward, bool bParam);
  void Toggle();
  /// Has the object show what it is at this part of the way.
  void Sample(float factor, bool isFinished);

  /// Whether it is there, or on its way.
  virtual bool IsAtBeginOrEnd(bool bCheckEnd, float fMinDelta = 0.1f) = 0;
  virtual void ResetParam() = 0;
  virtual void OnUpdate(float factor, bool isFinished) = 0;

  void OnEnable() override;
  void Start() override;
  void Update() override;

  /// The object's first tween of the class and group; null without one.
  static UITweener* find(const SceneObject& object, const ClassInfo& type, int group);

 protected:
  /// The object's tween, or a new one, set up and running.
  static UITweener& begin(SceneObject& object, const ClassInfo& type, const TweenStart& how);
  /// Once, when the tween has what the designer gave it: as it wakes, or before, when a hidden one is used.
  virtual void prepare() = 0;
  void prepareOnce() {
    if (!std::exchange(prepared_, true)) prepare();
  }
  /// On the object or below it; hidden ones only count while the object is hidden itself.
  template <class T>
  T* firstBelow() const {
    const auto all = owner().componentsBelow<T>(!owner().get_activeInHierarchy());
    return all.empty() ? nullptr : all.front();
  }

 private:
  bool turnBack();
  void sendFinished();
  void goBack(const UITweener& original, const CloneMap& map);

  double mStartTime = 0;     // real time from which it moves
  double mIntervalTick = 0;  // real time until which it doesn't turn back
  float mDuration = 0;       // the one that the next is for
  float mAmountPerDelta = 1000;
  float mFactor = 0;
  bool prepared_ = false;
};

}  // namespace dance
