// Moves an object of the interface without a script: a designer says what changes, from where to where and how long, and what
// goes with it. It plays whenever its object appears. In a scene file:
//
//   {"class": "UIAnimation", "Style": "MoveAndAlpha", "fromParam": [-300, 0, 0], "toParam": [0, 0, 0], "Duration": 0.4,
//    "fromColor": [1, 1, 1, 0], "toColor": [1, 1, 1, 1], "FinishFunc": "LobbyIsThere"}
//
// An object can have several, each with a Group of its own.
#pragma once
#include "ui/motion/animation/ui_rotation.h"
#include "ui/motion/tweens/ui_tweener.h"
#include "widgets/sprites/sprite.h"

namespace dance {

class UIAnimation : public Component {
  CLASS(UIAnimation, Component)
 public:
  NESTED_ENUM(UIAnimation, UIAnimationStyle, Scale, Move, Rotation, Color, Alpha, ScaleAndAlpha, MoveAndAlpha, None);
  using OnTweenerFinished = Callback<void(UIAnimation* Owner)>;

  UIAnimation() { HOTFIX_NEW(); }

  std::string Describe;  // for designers
  bool PlayOnEnable = true;
  bool IgnoreFirstTime = false;  // leaves out the next appearance
  bool FinishNotActive = false;  // the object disappears at the end
  bool InitFromTo = true;        // the object stands at the start while the delay runs
  bool IgnoreZ = true;
  UIAnimationStyle Style = UIAnimationStyle::Scale;
  int Group = 0;
  Shared<AnimationCurve> AnimCurve = AnimationCurve::straight();
  UITweener::Style Mode = UITweener::Style::Once;
  float Duration = 0.25f, Delay = 0;
  Vector3 fromParam{1, 0, 1}, toParam{1, 1, 1};  // scales, places or Euler angles
  dance::Color fromColor{0, 0, 0, 0}, toColor{0, 0, 0, 0.784f};
  bool allChild = true, allMesh = false;

  // What goes with it, each after a time of its own.
  UIRotation::UIRotationStyle RotationStyle = UIRotation::UIRotationStyle::None;
  float RotationDelay = 0, RotationSpeed = -360, RotationInterval = 1;
  int SoundId = 0;
  float SoundDelay = 0;
  bool SoundLoop = false;
  int ParticalId = 0;  // an effect
  float ParticalDelay = 0, ParticalLifeTime = 10;
  Handle<dance::Sprite> Sprite;
  std::string ChangeSprite;  // that the sprite shows then
  float ChangeDelay = 0;
  bool MakePixelPerfect = false;
  float FillDelay = 0, FillTime = 0;

  Handle<UIAnimation> BornAnim;   // plays with it
  Handle<UIAnimation> DeathAnim;  // plays after it
  std::string FinishFunc;         // a function of the scripts
  std::vector<std::string> IgnoreChild;  // names of objects that keep their colour

  void Play(bool bForward);
  void Play(bool bForward, int iSoundId);
  /// For this time only, up to its end.
  void Play(bool bForward, bool bFinishNotActive, float fTempDelay);
  void Play(bool bForward, bool bFinishNotActive, bool bInitFromTo, float fTempDelay);
  /// At once, and without telling anybody. The direction is that of the running tween.
  void FinishImmediate(bool bForward);
  float GetTotalPlayTime();
  void PlaySprite(bool bForward);
  void SetSoundId(int iSoundId);
  void SetTweenerFinishFunc(OnTweenerFinished Func);
  void SetTweenerRealFinishFunc(OnTweenerFinished func);

  void Awake() override;
  void OnEnable() override;
  void Update() override;
  void OnDisable() override;
  void OnDestroy() override;

  /// The object's own of a group, or that of the first below it.
  static UIAnimation* find(SceneObject& object, int group, bool below);

 private:
  void Init(bool bForward);
  void OnFinishCall(UITweener* tween);
  UITweener* TweenScaleBegin(SceneObject* go, int group, float duration, float delay, Vector3 from, Vector3 to, bool bReset);
  UITweener* TweenPositionBegin(SceneObject* go, int group, float duration, float delay, Vector3 from, Vector3 to, bool bReset);
  UITweener* TweenRotationBegin(SceneObject* go, int group, float duration, float delay, Vector3 from, Vector3 to, bool bReset);

  void drive(UITweener* tween);
  void colour(bool forward, bool onlyAlpha);
  void stopTweens();
  void stopSound();
  void endEffect();
  void keepSprite();
  void showSprite();
  void beginAs(const UIAnimation& original, const CloneMap& map);

  OnTweenerFinished _onTweenerFinished, _OnTweenerRealFinished;
  bool mSaveActive = false;  // what the designer said of FinishNotActive
  std::optional<bool> forThisTime_;  // what a call of Play said of it
  bool saying_ = false;              // just now
  bool mPlayed = false, playing_ = false, over_ = false;
  float mRotationTime = 0, mParticalTime = 0, mSoundTime = 0, mSpriteTime = 0;
  bool mSoundPlayed = false, mSpriteChanged = false, mSpriteFilled = false;
  std::string mOldSpriteName;
  bool spriteKept_ = false;  // there; it may be none
  int mPlayParticalId = 0;
  Handle<Transform> mCachedTransfrom;  // for the scripts
  Quaternion mInitRot;
  Handle<UITweener> mPlayTweener;  // with its end the animation ends
  Handle<UITweener> beside_;       // what moves or scales an object that also fades
};

}  // namespace dance
