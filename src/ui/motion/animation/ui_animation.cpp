/*
 * Plays one movement, turn or fade on its object, together with a sound, an effect and sprite
 * changes. Play clears the previous run through Init, starts the tweens for the style and has the
 * last one report to OnFinishCall. While mPlayed is set, Update counts a separate time for each
 * accompaniment and starts it after its delay. OnFinishCall tells the listeners, may hide the
 * object and then plays DeathAnim. Awake has to run before the first Play, because Init turns the
 * object back to the rotation stored there.
 */
#include "ui/motion/animation/ui_animation.h"

#include "engine/animation/motion.h"
#include "engine/engine.h"
#include "luahost/mono_to_script.h"
#include "media/effects/effect_tools.h"
#include "media/sound/sound_tools.h"
#include "ui/layout/snapshots/ui_auto_align.h"
#include "ui/motion/tweens/color_tweens.h"
#include "ui/motion/tweens/transform_tweens.h"
#include "widgets/sprites/filled_sprite.h"

namespace dance {

using Kind = UIAnimation::UIAnimationStyle;

namespace {
/// Gives a variable another value for the length of a call. Afterwards it has the old one again, even if the call failed.
template <class T>
struct ForNow {
  T& place;
  const T usual;
  // Needs a named local variable: a temporary would put the old value back at the end of its own
  // statement.
  ForNow(T& place, T value) : place(place), usual(std::exchange(place, value)) {}
  // Also overwrites whatever the call itself has written to the variable.
  ~ForNow() { place = usual; }
};
}  // namespace

void UIAnimation::Awake() {
  HOTFIX(Awake);
  mCachedTransfrom = get_transform();
  // The rotation in the world, not relative to the parent. Each Init goes back to it, so turns
  // don't add up from run to run.
  mInitRot = get_transform()->get_rotation();
  mSaveActive = FinishNotActive;
  keepSprite();
}
/// Remembers the original sprite before it is changed. If there was none, later calls look again: a script may have set one.
void UIAnimation::keepSprite() {
  if (!Sprite) return;
  const std::string now = Sprite->get_spriteName();
  const bool given = mOldSpriteName.empty() && now != ChangeSprite;
  // The first call takes any name, even an empty one. Later calls replace only an empty name, and
  // not with ChangeSprite, which would make the changed sprite pass for the original.
  if (!std::exchange(spriteKept_, true) || given) mOldSpriteName = now;
}
void UIAnimation::OnEnable() {
  HOTFIX(OnEnable);
  // The exchange stands first, so IgnoreFirstTime is used up by the first appearance even if
  // PlayOnEnable is off.
  if (std::exchange(IgnoreFirstTime, false) || !PlayOnEnable || !owner().get_activeInHierarchy()) return;
  if (auto* layout = owner().component<UIAutoAlign>()) layout->UpdateAlignValue();
  Play(true);
}

// ---- playing

void UIAnimation::Play(bool bForward) {
  HOTFIX(Play, bForward);
  // Two animations that are each other's BornAnim play only once.
  if (!owner().get_activeInHierarchy() || playing_) return;
  // The FinishNotActive that Play was given for an earlier run no longer counts, unless a script has changed it since.
  if (!saying_ && FinishNotActive == std::exchange(forThisTime_, std::nullopt)) FinishNotActive = mSaveActive;
  Init(bForward);
  // Backwards only swaps the two ends; the tween itself still runs from its start to its end.
  const Vector3 from = bForward ? fromParam : toParam, to = bForward ? toParam : fromParam;
  auto& at = *get_transform();
  switch (Style) {
    case Kind::Scale:
    case Kind::ScaleAndAlpha:
      if (InitFromTo) at.set_localScale(from);
      // A motion still at work on the same property would compete with the tween for it. That is
      // why a move also stops a shake.
      stopMotion(owner(), Motion::Scale);
      drive(TweenScaleBegin(&owner(), Group, Duration, Delay, from, to, true));
      break;
    case Kind::Move:
    case Kind::MoveAndAlpha:
      if (InitFromTo) at.set_localPosition(from);
      stopMotion(owner(), Motion::Move);
      stopMotion(owner(), Motion::Shake);
      drive(TweenPositionBegin(&owner(), Group, Duration, Delay, from, to, true));
      break;
    case Kind::Rotation:
      if (InitFromTo) at.set_localEulerAngles(from);
      stopMotion(owner(), Motion::Turn);
      drive(TweenRotationBegin(&owner(), Group, Duration, Delay, from, to, true));
      break;
    case Kind::Color: colour(bForward, false); break;
    case Kind::Alpha:
    // Alpha starts its tween below. None starts no tween, but Update still brings in the turn,
    // sound, effect and sprite.
    case Kind::None: break;
  }
  const bool both = Style == Kind::ScaleAndAlpha || Style == Kind::MoveAndAlpha;
  // colour() puts its own tween into mPlayTweener, so the movement has to be kept here first or
  // stopTweens couldn't reach it.
  if (both) beside_ = mPlayTweener;
  if (both || Style == Kind::Alpha) colour(bForward, true);
  if (BornAnim) {
    // If BornAnim names this animation in turn, its call to Play finds playing_ set and returns at
    // once.
    const ForNow once(playing_, true);
    BornAnim->Play(bForward);
  }
  if (mPlayTweener) mPlayTweener->onFinished = UITweener::OnFinished::to<&UIAnimation::OnFinishCall>(this);
  // Stays true after the tween has ended, so that a sound or effect with a longer delay still gets
  // its turn. Init and FinishImmediate clear it.
  mPlayed = true;
  // A tween without a duration is over before it can call onFinished, so the next frame does that. If it were done here, two
  // such animations that play each other at the end would never return.
  using enum UITweener::Style;
  over_ = mPlayTweener && !(Duration > 0) && (Mode == Once || Mode == LoopTimes);
}
void UIAnimation::Play(bool bForward, int iSoundId) {
  HOTFIX(Play, bForward, iSoundId);
  // Unlike the settings of the overloads below, the new sound stays for later runs.
  SoundId = iSoundId;
  Play(bForward);
}
void UIAnimation::Play(bool bForward, bool bFinishNotActive, float fTempDelay) {
  HOTFIX(Play, bForward, bFinishNotActive, fTempDelay);
  // While an earlier run's value is in force, FinishNotActive isn't the designer's. If that is
  // false and Play is given true twice in a row, the second call must not save true.
  if (!forThisTime_) mSaveActive = FinishNotActive;
  FinishNotActive = bFinishNotActive;
  forThisTime_ = bFinishNotActive;
  // Keeps Play(bool) from taking the value just set for a leftover of an earlier run.
  const ForNow said(saying_, true);
  // The tweens receive the delay when they start, so it can go back straight afterwards: 0.1 with
  // 0.3 added makes 0.4 for this run only. FinishNotActive is needed until the end of the run, so
  // OnFinishCall restores it instead.
  const ForNow later(Delay, Delay + fTempDelay);
  Play(bForward);
}
void UIAnimation::Play(bool bForward, bool bFinishNotActive, bool bInitFromTo, float fTempDelay) {
  HOTFIX(Play, bForward, bFinishNotActive, bInitFromTo, fTempDelay);
  const ForNow fromStart(InitFromTo, bInitFromTo);
  Play(bForward, bFinishNotActive, fTempDelay);
}

void UIAnimation::Init(bool bForward) {
  HOTFIX(Init, bForward);
  get_transform()->set_rotation(mInitRot);
  if (mPlayTweener) {
    mPlayTweener->ResetToInit(bForward, false);
    mPlayTweener->style = Mode;
  }
  // Has to come before beside_ is cleared, which it still needs to stop the movement.
  stopTweens();
  beside_ = nullptr;
  endEffect();
  // Reads mSoundPlayed, so it has to run before the flags are cleared.
  stopSound();
  mPlayed = mSpriteChanged = mSpriteFilled = false;
  mRotationTime = mParticalTime = mSoundTime = mSpriteTime = 0;
}

UITweener* UIAnimation::TweenScaleBegin(SceneObject* go, int group, float duration, float delay, Vector3 from, Vector3 to,
                                        bool bReset) {
  HOTFIX(TweenScaleBegin, go, group, duration, delay, from, to, bReset);
  return TweenScale::Begin(go, group, duration, delay, from, to, bReset);
}
UITweener* UIAnimation::TweenPositionBegin(SceneObject* go, int group, float duration, float delay, Vector3 from, Vector3 to,
                                           bool bReset) {
  HOTFIX(TweenPositionBegin, go, group, duration, delay, from, to, bReset);
  auto* tween = TweenPosition::Begin(go, group, duration, delay, from, to, bReset);
  if (tween) tween->IgnoreZ = IgnoreZ;
  return tween;
}
UITweener* UIAnimation::TweenRotationBegin(SceneObject* go, int group, float duration, float delay, Vector3 from, Vector3 to,
                                           bool bReset) {
  HOTFIX(TweenRotationBegin, go, group, duration, delay, from, to, bReset);
  // The angles become orientations, so 0 and 360 degrees are the same one, and a tween between
  // them starts and ends alike.
  return TweenRotation::Begin(go, group, duration, delay, Quaternion::fromEuler(from), Quaternion::fromEuler(to), bReset);
}
void UIAnimation::drive(UITweener* tween) {
  // Stored even when null, so that Play doesn't hook the tween of an earlier run.
  mPlayTweener = tween;
  if (!tween) return;
  tween->animationCurve = AnimCurve;
  tween->style = Mode;
}
void UIAnimation::colour(bool forward, bool onlyAlpha) {
  // Without a duration the tween would show its end before it knows which objects to colour.
  const bool atOnce = !(Duration > 0);
  auto* tween = TweenColor::Begin(&owner(), Group, atOnce ? 1 : Duration, Delay, forward ? fromColor : toColor,
                                  forward ? toColor : fromColor, true);
  // Returns before drive(), so a movement that is already running stays in mPlayTweener and still
  // reports the end.
  if (!tween) return;
  drive(tween);
  tween->OnlyAlpha = onlyAlpha;
  if (!IgnoreChild.empty()) tween->IgnoreChild = IgnoreChild;
  tween->InitAllChildsColor(allChild, allMesh);
  if (!atOnce) return;
  tween->duration = Duration;
  tween->Sample(1, true);
  tween->set_enabled(false);
}

// ---- the end

void UIAnimation::OnFinishCall(UITweener* tween) {
  HOTFIX(OnFinishCall, tween);
  // A listener may fail, or destroy the object.
  const Handle<UIAnimation> self(this);
  // Calls a copy, because the listener may set another one while it runs.
  if (const auto told = _onTweenerFinished) guardCallback(*this, [&] { told(this); });
  if (self && !FinishFunc.empty())
    guardCallback(*this, [&] { MonoToScript::GetInstance()->CallFunctionNoParam(FinishFunc, nullptr); });
  if (!self) return;
  // Runs OnDisable, and perhaps scripts that destroy the object, hence the check that follows.
  if (FinishNotActive) owner().SetActive(false);
  if (!self) return;
  // Restored before DeathAnim plays: that may start this animation again with settings of its own,
  // which must not be wiped out afterwards.
  FinishNotActive = mSaveActive;
  forThisTime_.reset();
  if (DeathAnim) DeathAnim->Play(true);
  if (const auto told = self ? _OnTweenerRealFinished : nullptr) told(this);
}
void UIAnimation::FinishImmediate(bool bForward) {
  HOTFIX(FinishImmediate, bForward);
  // Clearing mPlayed first also ends the recursion when two animations are each other's BornAnim:
  // the second call for this one returns here.
  if (!std::exchange(mPlayed, false)) return;
  endEffect();
  mSoundPlayed = SoundId != 0;  // so that stopSound stops it in any case
  stopSound();
  if (BornAnim) BornAnim->FinishImmediate(bForward);
  for (auto* tween : {beside_.get(), mPlayTweener.get()})
    if (tween) tween->ResetToInit(!bForward, false);
  stopTweens();
}
void UIAnimation::OnDisable() {
  HOTFIX(OnDisable);
  stopTweens();
  // An end that was due in the next frame must not be reported once the object appears again.
  over_ = false;
  stopSound();
}
void UIAnimation::OnDestroy() {
  HOTFIX(OnDestroy);
  endEffect();
  stopSound();
}
void UIAnimation::stopTweens() {
  for (auto* tween : {beside_.get(), mPlayTweener.get()})
    if (tween) tween->set_enabled(false);
}
void UIAnimation::stopSound() {
  // If loop 7 is playing and a script has set SoundId to 9 since, 7 is stopped here. When both are
  // the same, the next line does it.
  if (const int loop = std::exchange(loop_, 0); loop && loop != SoundId) SoundTools::StopSound(loop);
  if (std::exchange(mSoundPlayed, false)) SoundTools::StopSound(SoundId);
}
void UIAnimation::endEffect() {
  // The id is cleared as it is read, so a second call does nothing.
  if (const int id = std::exchange(mPlayParticalId, 0)) EffectTools::Instance->Delete(id);
}

// ---- what goes with it

void UIAnimation::Update() {
  HOTFIX(Update);
  if (!mPlayed) return;
  // Nothing may follow the call, which can destroy this object. over_ is cleared before it, so a
  // run started from there can set it again for the next frame.
  if (std::exchange(over_, false)) return OnFinishCall(mPlayTweener);
  mRotationTime += gameClock.delta;
  if (mRotationTime > RotationDelay)
    UIRotation::turn(*get_transform(), RotationStyle, RotationSpeed, RotationInterval, mRotationTime);
  // The time counts only until the effect has an id. The comparison is strict, so even without a
  // delay some time has to pass first. An id of 0 means that it is tried again in the next frame.
  if (ParticalId > 0 && !mPlayParticalId && (mParticalTime += gameClock.delta) > ParticalDelay)
    mPlayParticalId = EffectTools::Instance->AutoPlayAndDel(
        ParticalId, make<EffLoadParam>(ParticalLifeTime, true, get_transform(), Vector3(1, 1, 1), Vector3()));
  if (SoundId > 0 && !mSoundPlayed && (mSoundTime += gameClock.delta) > SoundDelay) {
    mSoundPlayed = true;
    // Remembers which sound loops, for stopSound.
    if (SoundLoop) loop_ = SoundId;
    SoundTools::PlaySound(SoundId, 1, SoundLoop);
  }
  if (Sprite) showSprite();
}
void UIAnimation::showSprite() {
  mSpriteTime += gameClock.delta;
  if (!mSpriteChanged && mSpriteTime > ChangeDelay && !ChangeSprite.empty()) {
    mSpriteChanged = true;
    // The last chance to note the original name before it is replaced.
    keepSprite();
    Sprite->set_spriteName(ChangeSprite);
    if (MakePixelPerfect) Sprite->MakePixelPerfect();
  }
  // Only a sprite whose class is exactly FilledSprite is filled, which also makes the cast below
  // valid.
  if (mSpriteFilled || !(mSpriteTime > FillDelay) || &Sprite->classInfo() != &classOf<FilledSprite>()) return;
  auto& filled = static_cast<FilledSprite&>(*Sprite);
  // With a FillDelay of 0.5 and a FillTime of 2, the sprite is half full at 1.5 seconds. Without a
  // FillTime it is full at once, which avoids dividing by zero.
  filled.set_fillAmount(FillTime > 0 ? (mSpriteTime - FillDelay) / FillTime : 1);
  mSpriteFilled = filled.get_fillAmount() >= 1;
}
void UIAnimation::PlaySprite(bool bForward) {
  HOTFIX(PlaySprite, bForward);
  // Without this, going back before any change would find no original name.
  keepSprite();
  if (Sprite && !ChangeSprite.empty()) Sprite->set_spriteName(bForward ? ChangeSprite : mOldSpriteName);
}

float UIAnimation::GetTotalPlayTime() {
  HOTFIX(GetTotalPlayTime);
  // Covers one pass of the tween only: loops and the delays of sounds, effects and sprites don't
  // count.
  return Duration + Delay;
}
void UIAnimation::SetSoundId(int iSoundId) {
  HOTFIX(SetSoundId, iSoundId);
  SoundId = iSoundId;
}
void UIAnimation::SetTweenerFinishFunc(OnTweenerFinished Func) {
  HOTFIX(SetTweenerFinishFunc, Func);
  // Called first at the end of a run, while the object is still shown.
  _onTweenerFinished = std::move(Func);
}
void UIAnimation::SetTweenerRealFinishFunc(OnTweenerFinished func) {
  HOTFIX(SetTweenerRealFinishFunc, func);
  // Called last, after the object may have been hidden and DeathAnim has started.
  _OnTweenerRealFinished = std::move(func);
}

UIAnimation* UIAnimation::find(SceneObject& object, int group, bool below) {
  UIAnimation* found = nullptr;
  object.visit([&](SceneObject& each) {
    for (auto* component : each.components())
      if (!found && component->alive() && component->classInfo().is(classOf<UIAnimation>()) &&
          static_cast<UIAnimation*>(component)->Group == group)
        found = static_cast<UIAnimation*>(component);
    // Goes on only if objects below count and nothing has been found yet, so the first match is
    // kept.
    return below && !found;
  });
  return found;
}

/// The copy of a running animation takes over nothing that is only temporary: it has the designer's FinishNotActive, isn't
/// turned, and knows the sprite from before the change.
void UIAnimation::beginAs(const UIAnimation& original, const CloneMap&) {
  // True only while a value given to Play is in force, because an empty optional equals neither
  // true nor false.
  if (original.FinishNotActive == original.forThisTime_) FinishNotActive = original.mSaveActive;
  // If the sprite still shows its original name, the copy needs no help: keepSprite reads it from
  // there.
  if (original.Sprite && original.Sprite->get_spriteName() == original.ChangeSprite)
    mOldSpriteName = original.mOldSpriteName, spriteKept_ = original.spriteKept_;
  if (!original.mPlayed || original.RotationStyle == UIRotation::UIRotationStyle::None) return;
  const auto& at = *original.get_transform();
  // The local rotation times the inverse of the world rotation leaves the inverse of the parent's,
  // and mInitRot then gives the unturned local rotation. About one axis, with the parent at 90
  // degrees, the object turned to 120 and mInitRot 90: 30 - 120 + 90 = 0.
  get_transform()->set_localRotation(glm::quat(at.get_localRotation()) * glm::inverse(glm::quat(at.get_rotation())) *
                                     glm::quat(original.mInitRot));
}

// No member whose name ends in an underscore is listed here; beginAs carries over spriteKept_, the
// one that a copy may need.
MEMBERS(UIAnimation) {
  return {FIELD(Describe), FIELD(PlayOnEnable), FIELD(IgnoreFirstTime), FIELD(FinishNotActive), FIELD(InitFromTo),
          FIELD(IgnoreZ), FIELD(Style), FIELD(Group), FIELD(AnimCurve), FIELD(Mode), FIELD(Duration), FIELD(Delay),
          FIELD(fromParam), FIELD(toParam), FIELD(fromColor), FIELD(toColor), FIELD(allChild), FIELD(allMesh),
          FIELD(RotationStyle), FIELD(RotationDelay), FIELD(RotationSpeed), FIELD(RotationInterval), FIELD(SoundId),
          FIELD(SoundDelay), FIELD(SoundLoop), FIELD(ParticalId), FIELD(ParticalDelay), FIELD(ParticalLifeTime), FIELD(Sprite),
          FIELD(ChangeSprite), FIELD(ChangeDelay), FIELD(MakePixelPerfect), FIELD(FillDelay), FIELD(FillTime), FIELD(BornAnim),
          FIELD(DeathAnim), FIELD(FinishFunc), FIELD(IgnoreChild), HIDDEN_FIELD(_onTweenerFinished),
          HIDDEN_FIELD(_OnTweenerRealFinished), HIDDEN_FIELD(mSaveActive), HIDDEN_FIELD(mPlayed), HIDDEN_FIELD(mRotationTime),
          HIDDEN_FIELD(mParticalTime), HIDDEN_FIELD(mSoundTime), HIDDEN_FIELD(mSpriteTime), HIDDEN_FIELD(mSoundPlayed),
          HIDDEN_FIELD(mSpriteChanged), HIDDEN_FIELD(mSpriteFilled), HIDDEN_FIELD(mOldSpriteName),
          HIDDEN_FIELD(mPlayParticalId), HIDDEN_FIELD(mCachedTransfrom), HIDDEN_FIELD(mInitRot), HIDDEN_FIELD(mPlayTweener),
          CLONED(beginAs),
          OVERLOAD(Play, bool), OVERLOAD(Play, bool, int), OVERLOAD(Play, bool, bool, float),
          OVERLOAD(Play, bool, bool, bool, float), METHOD(FinishImmediate), METHOD(GetTotalPlayTime), METHOD(PlaySprite),
          METHOD(SetSoundId), METHOD(SetTweenerFinishFunc), METHOD(SetTweenerRealFinishFunc), HIDDEN(Awake), HIDDEN(OnEnable),
          HIDDEN(Update), HIDDEN(OnDisable), HIDDEN(OnDestroy), HIDDEN(Init), HIDDEN(OnFinishCall),
          HIDDEN(TweenScaleBegin, false), HIDDEN(TweenPositionBegin, false), HIDDEN(TweenRotationBegin, false),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
