// Animates an object of the interface without a script: a designer sets what changes, from where to where and for how long, and
// which sounds and effects go with it. It plays whenever its object appears. In a scene file:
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
  bool IgnoreFirstTime = false;  // doesn't play the next time that the object appears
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

  // What goes with the movement, each after a delay of its own.
  UIRotation::UIRotationStyle RotationStyle = UIRotation::UIRotationStyle::None;
  float RotationDelay = 0, RotationSpeed = -360, RotationInterval = 1;
  int SoundId = 0;
  float SoundDelay = 0;
  bool SoundLoop = false;
  int ParticalId = 0;  // the id of an effect
  float ParticalDelay = 0, ParticalLifeTime = 10;
  Handle<dance::Sprite> Sprite;
  std::string ChangeSprite;  // what the sprite shows after ChangeDelay
  float ChangeDelay = 0;
  bool MakePixelPerfect = false;
  float FillDelay = 0, FillTime = 0;

  Handle<UIAnimation> BornAnim;   // plays along with this one
  Handle<UIAnimation> DeathAnim;  // plays after this one
  std::string FinishFunc;         // the script function to call at the end
  std::vector<std::string> IgnoreChild;  // names of objects that keep their colour

  void Play(bool bForward);
  void Play(bool bForward, int iSoundId);
  /// These settings only apply to this run. `fTempDelay` is added to the usual delay.
  void Play(bool bForward, bool bFinishNotActive, float fTempDelay);
  void Play(bool bForward, bool bFinishNotActive, bool bInitFromTo, float fTempDelay);
  /// Ends the current run without telling anybody. The object shows the end of the run, or with `bForward` false its start.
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

  /// The object's first animation of the group, or null. `below` also searches the objects below it.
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
  bool mSaveActive = false;  // the designer's FinishNotActive
  std::optional<bool> forThisTime_;  // the value that Play was given instead, for this run
  bool saying_ = false;              // true while Play starts a run with such a value
  bool mPlayed = false, playing_ = false, over_ = false;
  float mRotationTime = 0, mParticalTime = 0, mSoundTime = 0, mSpriteTime = 0;
  bool mSoundPlayed = false, mSpriteChanged = false, mSpriteFilled = false;
  int loop_ = 0;  // the looping sound that was started; scripts may have changed SoundId since
  std::string mOldSpriteName;
  bool spriteKept_ = false;  // whether mOldSpriteName has been set; that name may be empty
  int mPlayParticalId = 0;
  Handle<Transform> mCachedTransfrom;  // used by scripts only
  Quaternion mInitRot;
  Handle<UITweener> mPlayTweener;  // the animation ends when this does
  Handle<UITweener> beside_;       // moves or scales an object while mPlayTweener fades it
};

}  // namespace dance
