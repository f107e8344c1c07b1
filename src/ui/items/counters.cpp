/*
 * Drives two kinds of changing numbers on a label, both advanced in Update by game time.
 * UICountdown counts in steps of Speed seconds, while UIMoneySpin works its amount out from the
 * time passed since StartTime. In both, starting goes through Stop first, which ends the sound and
 * the effects whose ids were kept, and reaching the last number ends in Stop as well.
 */
#include "ui/items/counters.h"

#include "engine/binding/short_overload.h"
#include "engine/clock.h"
#include "media/effects/effect_tools.h"
#include "media/sound/sound_tools.h"

namespace dance {

namespace {

// Returns the effect's id, with which endEffect can remove it early.
int showOn(UILabel& label, int effect, float seconds) {
  return EffectTools::Instance->AutoPlayAndDel(
      effect, make<EffLoadParam>(seconds, ELayer::UI2D, label.get_transform(), Vector3(1, 1, 1), Vector3()));
}
void endEffect(int& effect) {
  // The id is cleared as it is read, so a second call does nothing.
  if (const int shown = std::exchange(effect, 0)) EffectTools::Instance->Delete(shown);
}

}  // namespace

// ---- a countdown

void UICountdown::Awake() {
  HOTFIX(Awake);
  if (!Label) Label = owner().component<UILabel>();
  if (!Label) return;
  Label->set_text(u"");
  EffectRoot = Label->get_transform();
}
void UICountdown::Start() {
  // If a script has called Play before Start, that countdown goes on and isn't begun again.
  if (PlayAtStart && !mPlayed) Play();
}
void UICountdown::Play() {
  HOTFIX(Play);
  // Stop clears mPlayed and mTick, so both are set after it. It also takes the first and last
  // number from Countdown and Ascending, which therefore have to be set before Play() is called.
  Stop(false);
  mPlayed = true;
  mTick = gameClock.time + Delay;
  if (BackEffect && EffectRoot) mPlayBackEffectID = showEffect(BackEffect);
  if (Sound) SoundTools::PlaySound(Sound);
}
void UICountdown::Play(int iCountdown) {
  HOTFIX(Play, iCountdown);
  Countdown = iCountdown;
  Play();
}
void UICountdown::Play(int iCountdown, float fDelay, float fSpeed, bool bAscending) {
  HOTFIX(Play, iCountdown, fDelay, fSpeed, bAscending);
  Ascending = bAscending, Countdown = iCountdown, Delay = fDelay, Speed = fSpeed;
  Play();
}
void UICountdown::Pause(bool bPause) {
  HOTFIX(Pause, bPause);
  mPause = bPause;
}
void UICountdown::Break() {
  HOTFIX(Break);
  Stop(false);
}
int UICountdown::showEffect(int effect) { return Label ? showOn(*Label, effect, Speed + 0.5f) : 0; }

void UICountdown::Stop(bool bCallFunc) {
  HOTFIX(Stop, bCallFunc);
  // Worked out here because mPause is reset below.
  const bool tells = bCallFunc && !mPause;
  mTick = 0;
  // For a Countdown of 3 this gives 3 and 0, or 0 and 3 when ascending.
  mNowCount = Ascending ? 0 : Countdown;
  mFinalCount = Ascending ? Countdown : 0;
  mPause = mPlayed = false;
  if (Label) Label->set_text(u"");
  endEffect(mPlayEffectID);
  endEffect(mPlayBackEffectID);
  if (Sound) SoundTools::StopSound(Sound);
  // Last, as the script may start the next countdown.
  if (tells && StopFunction) StopFunction->WidgetCallNoParam();
}

void UICountdown::Update() {
  HOTFIX(Update);
  if (!mPlayed || !Label || !(gameClock.time >= mTick)) return;
  // Counted from now and not from the planned time, so after a slow frame the next number still
  // gets its full Speed seconds.
  mTick = gameClock.time + Speed;
  // The ticks go on during a pause, only without counting. After it, the next number can take up
  // to Speed seconds to come.
  if (mPause) return;
  Label->set_text(toUtf16(std::to_string(mNowCount)));
  // Stop blanks the label in the same call, so the last number isn't seen: a Countdown of 3 shows
  // 3, 2 and 1 for one Speed each and then ends.
  if (Ascending ? mNowCount >= mFinalCount : mNowCount <= mFinalCount) return Stop(true);
  mNowCount += Ascending ? 1 : -1;
  // Only the newest effect's id is kept. Earlier ones are left to run out after their Speed + 0.5
  // seconds.
  if (Effect) mPlayEffectID = showEffect(Effect);
}
void UICountdown::OnDisable() {
  HOTFIX(OnDisable);
  // A countdown that is cut short by hiding its object doesn't call StopFunction.
  Stop(false);
}
void UICountdown::OnDestroy() {
  HOTFIX(OnDestroy);
  Stop(false);
}

// ---- an amount

void UIMoneySpin::findLabel() {
  // The label is blanked only the first time, so that Awake doesn't wipe out an amount that was
  // shown before it.
  if (std::exchange(begun_, true)) return;
  if (!MoneyLabel) MoneyLabel = owner().component<UILabel>();
  if (MoneyLabel) MoneyLabel->set_text(u"");
}
void UIMoneySpin::Awake() {
  HOTFIX(Awake);
  findLabel();
  if (PlayAtStart) StartTime = gameClock.time + std::max(0.f, Delay);
}
void UIMoneySpin::begin(int money, float delay) {
  // Stop sets StartTime to 0 and shows the old Count, so the new values have to be stored after
  // it.
  Stop();
  // Widened before the sign is dropped, as the lowest int has no positive counterpart in an int.
  // An amount of -500 rolls up to 500.
  Count = std::abs(std::int64_t(money));
  Played = false;
  StartTime = gameClock.time + std::max(0.f, delay);
}
void UIMoneySpin::MoneySpin(int iMoney) {
  HOTFIX(MoneySpin, iMoney);
  begin(iMoney, Delay);
}
void UIMoneySpin::MoneySpin(int iMoney, float fDelay, float fDuration) {
  HOTFIX(MoneySpin, iMoney, fDelay, fDuration);
  begin(iMoney, fDelay);
  Delay = fDelay, Duration = fDuration;
}
void UIMoneySpin::MoneySpin(int iMoney, std::string Prefix, std::string Postfix) {
  HOTFIX(MoneySpin, iMoney, Prefix, Postfix);
  // Shows the former amount once more through Stop, which is why the new prefix and postfix are
  // stored only afterwards.
  begin(iMoney, Delay);
  DisplayPrefix = std::move(Prefix), DisplayPostfix = std::move(Postfix);
}
void UIMoneySpin::SilencePlay(int iMoney) {
  HOTFIX(SilencePlay, iMoney);
  // Count and StartTime stay as they are, so an amount that is still rolling writes over this text
  // in the next Update.
  findLabel();
  if (MoneyLabel) MoneyLabel->set_text(toUtf16(std::to_string(iMoney)));
}
void UIMoneySpin::show(std::int64_t amount) {
  findLabel();
  if (MoneyLabel) MoneyLabel->set_text(toUtf16(DisplayPrefix + std::to_string(amount) + DisplayPostfix));
}
void UIMoneySpin::Stop() {
  HOTFIX(Stop);
  StartTime = 0;
  show(Count);
  // Before the first step of a roll, there is no effect or sound to end.
  if (!std::exchange(Played, false)) return;
  endEffect(PlayEffectID);
  if (Sound) SoundTools::StopSound(Sound);
}
void UIMoneySpin::Update() {
  HOTFIX(Update);
  if (!MoneyLabel || !(StartTime > 0) || !(gameClock.time >= StartTime)) return;
  const double passed = gameClock.time - StartTime;
  // With Count 500 and Duration 2, half a second gives 0.25 * 500 = 125. With a Duration of 0,
  // Count is taken at once and nothing is divided by 0.
  const std::int64_t amount = passed < Duration ? std::int64_t(float(passed) / Duration * float(Count)) : Count;
  show(amount);
  if (!std::exchange(Played, true)) {
    if (Effect) PlayEffectID = showOn(*MoneyLabel, Effect, 10);
    // If the first step already shows the whole amount, Stop follows right away, so no sound is
    // started.
    if (Sound && amount < Count) SoundTools::PlaySound(Sound, 1, SoundLoop);
  }
  if (amount >= Count) Stop();
}
void UIMoneySpin::OnDisable() {
  HOTFIX(OnDisable);
  if (StartTime > 0) Stop();  // if nothing rolls, Stop would overwrite what the label may show by now
}
void UIMoneySpin::OnDestroy() {
  HOTFIX(OnDestroy);
  Stop();
}

MEMBERS(UICountdown) {
  return {FIELD(Label), FIELD(Countdown), FIELD(Delay), FIELD(Speed), FIELD(Sound), FIELD(BackEffect), FIELD(Effect),
          FIELD(EffectRoot), FIELD(Ascending), FIELD(PlayAtStart), FIELD(StopFunction), HIDDEN_FIELD(mPlayed),
          HIDDEN_FIELD(mPause), HIDDEN_FIELD(mNowCount), HIDDEN_FIELD(mFinalCount), HIDDEN_FIELD(mTick),
          HIDDEN_FIELD(mPlayBackEffectID), HIDDEN_FIELD(mPlayEffectID), OVERLOAD(Play), OVERLOAD(Play, int),
          OVERLOAD(Play, int, float, float, bool), METHOD(Pause), METHOD(Break), HIDDEN(Awake), HIDDEN(Update),
          HIDDEN(OnDisable), HIDDEN(OnDestroy), HIDDEN(Stop), HOST_CONSTRUCTOR};
}
MEMBERS(UIMoneySpin) {
  return {FIELD(MoneyLabel), FIELD(Delay), FIELD(Duration), FIELD(Sound), FIELD(SoundLoop), FIELD(Effect), FIELD(DisplayPrefix),
          FIELD(DisplayPostfix), FIELD(PlayAtStart), CARRIED_FIELD(StartTime), HIDDEN_FIELD(Played), CARRIED_FIELD(Count),
          CARRIED(begun_), HIDDEN_FIELD(PlayEffectID), OVERLOAD(MoneySpin, int), OVERLOAD(MoneySpin, int, float, float),
          SHORT_OVERLOAD((std::string()), MoneySpin, int, std::string, std::string), METHOD(SilencePlay), METHOD(Stop),
          HIDDEN(Awake), HIDDEN(Update), HIDDEN(OnDisable), HIDDEN(OnDestroy), HOST_CONSTRUCTOR};
}

}  // namespace dance
