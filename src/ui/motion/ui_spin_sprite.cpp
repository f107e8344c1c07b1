/*
 * Play resets the run, and Update drives it by one clock, mTick: it waits for Delay, swaps in
 * random pictures during Interval, then calls Stop, which shows the final picture and sets off the
 * closing sound, animation and effect. Clear undoes what a run has set off, and comes before each
 * new run and when the object is disabled or destroyed.
 */
#include "ui/motion/ui_spin_sprite.h"

#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/next_number.h"
#include "media/effects/effect_tools.h"
#include "media/sound/sound_tools.h"

namespace dance {

void UISpinSprite::Awake() {
  HOTFIX(Awake);
  if (!Sprite) Sprite = owner().component<dance::Sprite>();
  // PlayOnEnable is looked at only here, so enabling the object again later doesn't begin a new
  // spin.
  if (PlayOnEnable) Play(FinalSprite);
}
void UISpinSprite::Play(std::string szSpriteName) {
  HOTFIX(Play, szSpriteName);
  Clear();
  FinalSprite = std::move(szSpriteName);
  bPlay = IsPlaying = true;
  mTick = 0;
  mLoopCount = 0;
}

void UISpinSprite::Update() {
  HOTFIX(Update);
  // While there is no sprite or no picture the clock stands still, and the spin goes on from there
  // once both are set.
  if (!bPlay || !Sprite || SpriteArray.empty()) return;
  mTick += gameClock.delta;
  if (mTick > Delay && !std::exchange(bPlayedPlaySound, true) && PlaySoundId) SoundTools::PlaySound(PlaySoundId, 1, false);
  // With a Delay of 0 and a Speed of 0.1, pictures are due after 0, 0.1 and 0.2 s. A frame shows
  // at most one, so after a long frame the following ones catch up.
  if (mTick > Delay && mTick > Delay + Speed * float(mLoopCount)) {
    Sprite->set_spriteName(SpriteArray[chance::oneOf(SpriteArray.size())]);
    mLoopCount = nextNumber(mLoopCount);
  }
  if (!(mTick > Delay + Interval)) return;
  bPlay = IsPlaying = false;  // first, since whatever Stop sets off may play it again
  Stop();
}

void UISpinSprite::Stop() {
  HOTFIX(Stop);
  Sprite->set_spriteName(FinalSprite);
  if (PlaySoundId) SoundTools::StopSound(PlaySoundId);
  if (StopSoundId && !std::exchange(bPlayedStopSound, true)) SoundTools::PlaySound(StopSoundId, 1, false);
  if (StopAnim) StopAnim->Play(true);
  if (StopPartical)
    mPlayParticalId = EffectTools::Instance->AutoPlayAndDel(
        StopPartical, make<EffLoadParam>(StopParticalLife, true, get_transform(), Vector3(1, 1, 1), Vector3()));
}
void UISpinSprite::Clear() {
  HOTFIX(Clear);
  for (const int sound : {PlaySoundId, StopSoundId})
    if (sound) SoundTools::StopSound(sound);
  // Lets both sounds play again. Without this, a second run would be silent.
  bPlayedPlaySound = bPlayedStopSound = false;
  if (const int effect = std::exchange(mPlayParticalId, 0)) EffectTools::Instance->Delete(effect);
}
// bPlay and mTick stay, so an unfinished spin goes on when Update runs again, and its sound starts
// anew.
void UISpinSprite::OnDisable() {
  HOTFIX(OnDisable);
  Clear();
}
void UISpinSprite::OnDestroy() {
  HOTFIX(OnDestroy);
  Clear();
}

MEMBERS(UISpinSprite) {
  return {FIELD(PlayOnEnable), FIELD(Sprite), FIELD(SpriteArray), FIELD(FinalSprite), FIELD(Style), FIELD(Delay),
          FIELD(Interval), FIELD(Speed), FIELD(PlaySoundId), FIELD(StopSoundId), FIELD(StopPartical), FIELD(StopParticalLife),
          FIELD(StopAnim), FIELD(IsPlaying), CARRIED_FIELD(bPlay), CARRIED_FIELD(mTick), CARRIED_FIELD(mLoopCount),
          HIDDEN_FIELD(mPlayParticalId), HIDDEN_FIELD(bPlayedPlaySound), HIDDEN_FIELD(bPlayedStopSound), METHOD(Play),
          HIDDEN(Awake), HIDDEN(Update), HIDDEN(OnDisable), HIDDEN(OnDestroy), HIDDEN(Stop), HIDDEN(Clear), HOST_CONSTRUCTOR};
}

}  // namespace dance
