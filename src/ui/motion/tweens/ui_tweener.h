// Moves a value of its object from a start to an end: once, again and again, or there and back. In a scene file:
//
//   {"class": "TweenScale", "from": [1, 1, 1], "to": [1.2, 1.2, 1], "duration": 0.5, "style": "PingPong"}
//
// Which value that is depends on the class, see tween_of.h. The delay runs on real time, the progress on game time.
#pragma once
#include "engine/animation/animation_curve.h"
#include "engine/scene_object.h"

namespace dance {

ENUM(TweenDirection, Reverse = -1, Toggle, Forward);

/// The settings that Begin can take. Each of its forms has some of them.
struct TweenStart {
  float duration = 0;
  std::optional<float> delay;
  std::optional<int> group;  // tells several tweens of one class on an object apart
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
  Any mUserParam;                     // for the listeners that are told of the end
  Handle<SceneObject> eventReceiver;  // when not set, the tween's own object
  std::string callWhenFinished;       // the message for the receiver
  int loopTimes = 1;                  // LoopTimes: how many rounds are left
  int tweenGroup = 0;
  float delay = 0, Param_delay = 0, Param_duration = 0;
  // Interval_PingPong: seconds from the end, where the tween turns back at once, until it leaves the start, where it waits.
  float IntervalTimeMin = 0, IntervalTimeMax = 0;
  // Designers and scripts can set these, but they have no effect: only the curve eases.
  Method method = Method::Linear;
  bool ignoreTimeScale = true, steeperCurves = false;
  // All that is read in every frame lies together, from here to the `from` and `to` of the derived class.
  Style style = Style::Once;
  float duration = 1;
  Shared<AnimationCurve> animationCurve = AnimationCurve::straight();

  /// The fraction of the way that is done per second; below 0 on the way back.
  float get_amountPerDelta();
  float get_tweenFactor();
  TweenDirection get_direction();
  void SetDelayTime(float fDelay);

  void Play(bool forward);
  void Play(bool forward, OnFinished FinishedCall);
  /// Puts the tween at the start of its current direction. The object doesn't show that yet.
  void Reset();
  void PlayAndReset(bool forward);
  void PlayAndReset(bool forward, OnFinished FinishedCall);
  /// Shows where the given direction starts. `bParam` first restores the values that the designer set.
  void ResetToInit(bool forward, bool bParam);
  void Toggle();
  /// Makes the object show the value at this fraction of the way.
  void Sample(float factor, bool isFinished);

  /// Whether the object is at the start, or with `bCheckEnd` at the end, or on its way there.
  virtual bool IsAtBeginOrEnd(bool bCheckEnd, float fMinDelta = 0.1f) = 0;
  virtual void ResetParam() = 0;
  virtual void OnUpdate(float factor, bool isFinished) = 0;

  void OnEnable() override;
  void Start() override;
  void Update() override;

  /// The object's first tween of the class and group, or null.
  static UITweener* find(const SceneObject& object, const ClassInfo& type, int group);

 protected:
  /// Sets up and starts the object's tween, or a new one if it has none.
  static UITweener& begin(SceneObject& object, const ClassInfo& type, const TweenStart& how);
  /// Called once, when the tween has the designer's values: in Awake, or earlier if the tween of a hidden object is used.
  virtual void prepare() = 0;
  void prepareOnce() {
    if (!std::exchange(prepared_, true)) prepare();
  }
  /// The first T on the object or below it. Hidden ones only count while the object itself is hidden.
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
  float mDuration = 0;       // the duration that mAmountPerDelta is for
  float mAmountPerDelta = 1000;
  float mFactor = 0;
  bool prepared_ = false;
};

}  // namespace dance
