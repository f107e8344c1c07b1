/*
 * Fades objects in and out with tweens, and reveals a label's text bit by bit. For the tweens,
 * InitData keeps the designed delays before the first message changes them, and each message sets
 * its delay from the kept value. For the label, Play stores the text and resets the counters,
 * Update lengthens the visible beginning as the clock runs, and Finish jumps to the end. These
 * three share mLength, the number of units revealed so far.
 */
#include "ui/layout/motion/fades.h"

#include "engine/clock.h"
#include "engine/text_entry/whole_characters.h"
#include "media/sound/sound_tools.h"
#include "ui/controls/text/tags/markup.h"

namespace dance {

// ---- in and out

void UIFadeInOutControl::InitData() {
  HOTFIX(InitData);
  // Runs once only, because a message overwrites the tween's delay and a second reading would take
  // that for the designed one.
  if (std::exchange(InitedData, true)) return;
  if (FadeOutTweener) {
    FadeOutDelayTime = FadeOutTweener->delay;
    if (!FadeInUseReverseOut) FadeOutTweener->set_enabled(false);
  }
  if (FadeInTweener) FadeInDelayTime = FadeInTweener->delay;
}
void UIFadeInOutControl::Start() {
  HOTFIX(Start);
  InitData();
}
float UIFadeInOutControl::GetFadeOutTime() {
  HOTFIX(GetFadeOutTime);
  return FadeOutTweener ? FadeOutTweener->duration + FadeOutDelayTime : 0;
}
float UIFadeInOutControl::GetFadeInTime() {
  HOTFIX(GetFadeInTime);
  return wayIn() ? wayIn()->duration + FadeInDelayTime : 0;
}
void UIFadeInOutControl::OnFadeInMessage(float fDelayTime) {
  HOTFIX(OnFadeInMessage, fDelayTime);
  if (!owner().get_activeInHierarchy()) return;
  InitData();
  UITweener* tween = wayIn();
  if (!tween) return;
  // Starts from the kept delay, so extra delays don't add up: with a designed 0.5, messages of 0.2
  // and 0.1 give 0.7 and then 0.6.
  tween->SetDelayTime((FadeInUseReverseOut ? FadeOutDelayTime : FadeInDelayTime) + fDelayTime);
  tween->PlayAndReset(!FadeInUseReverseOut);
}
void UIFadeInOutControl::OnFadeOutMessage() {
  HOTFIX(OnFadeOutMessage);
  if (!owner().get_activeInHierarchy() || !FadeOutTweener) return;
  InitData();
  // A fade in that ran on this same tween may have left its extra delay there.
  FadeOutTweener->SetDelayTime(FadeOutDelayTime);
  FadeOutTweener->PlayAndReset(true);
}

// ---- letter by letter

namespace {

/// As much of a text as so many units show whole: no half character, emoticon or tag.
std::u16string beginning(const std::u16string& text, UILabel& label, int units) {
  const bool markup = label.get_supportEncoding();
  UIFont* const font = label.get_font();
  // Without a table the lookup below returns 0, so no emoticon is matched.
  const auto table = markup && font && label.get_symbolStyle() != UIFont::SymbolStyle::None ? font->get_bmFont() : nullptr;
  const auto emoticon = [&](int position) {
    const auto symbol = table ? table->MatchSymbol(text, position, int(text.size())) : nullptr;
    return symbol ? symbol->get_length() : 0;
  };
  int end = 0;
  // Takes whole pieces while they fit. With pieces of 1, 4 and 1 units, a limit of 3 stops at 1
  // and a limit of 5 stops at 5.
  for (MarkupScanner at(text, markup, emoticon); at.next() && at.position + at.length <= units;) end = at.position + at.length;
  std::u16string shown = text.substr(0, wholeUnits(text, std::size_t(end)));
  // The cut can leave a tag open, so tags are closed in the shortened copy.
  if (markup && shown.size() < text.size()) UIFont::closeTags(shown);
  return shown;
}

}  // namespace

void UIFadeInOutLabel::findLabel() {
  if (!Label) Label = owner().component<UILabel>();
}
void UIFadeInOutLabel::Awake() {
  HOTFIX(Awake);
  findLabel();
}
void UIFadeInOutLabel::Play(std::u16string Text) {
  HOTFIX(Play, Text);
  findLabel();  // it may play before it wakes
  mText = std::move(Text);
  mNowText.clear();
  if (Label) Label->set_text(mNowText);
  mTick = mSoundTick = 0;
  mLength = 0;
  StopSound();
}
void UIFadeInOutLabel::Finish() {
  HOTFIX(Finish);
  findLabel();
  // With mLength at the full size, Update returns at its first check and leaves the text alone.
  mLength = int(mText.size());
  if (Label) Label->set_text(mText);
  StopSound();
}
float UIFadeInOutLabel::GetTotalDuration() {
  HOTFIX(GetTotalDuration);
  // Counts the units still hidden plus the whole delay: 10 units with 4 shown, Speed 0.1 and Delay
  // 1 give 1.6.
  return Delay + Speed * float(int(mText.size()) - mLength);
}

void UIFadeInOutLabel::Update() {
  HOTFIX(Update);
  if (!Label || mLength >= int(mText.size())) return StopSound();
  mTick += gameClock.delta;
  // At most one unit is added per frame. With Delay 1 and Speed 0.1 the first is due after 1 and
  // the third after 1.2; after a long frame the text catches up over the next frames.
  if (mTick > Delay + Speed * float(mLength)) {
    mNowText = beginning(mText, *Label, ++mLength);
    Label->set_text(mNowText);
  }
  // mSoundTick counts down to the next start, so the sound repeats every SoundLength. Play sets it
  // to 0, which starts the sound as soon as the delay is over.
  if (SoundId && mTick > Delay && (mSoundTick -= gameClock.delta) <= 0) {
    mSoundTick = SoundLength;
    bPlayedSound = true;
    SoundTools::PlaySound(SoundId, 1, false);
  }
}
void UIFadeInOutLabel::StopSound() {
  HOTFIX(StopSound);
  // The flag is cleared as it is read, so Update can call this in every frame after the end and
  // the sound is stopped once.
  if (SoundId && std::exchange(bPlayedSound, false)) SoundTools::StopSound(SoundId);
}
void UIFadeInOutLabel::OnDisable() {
  HOTFIX(OnDisable);
  StopSound();
}
void UIFadeInOutLabel::OnDestroy() {
  HOTFIX(OnDestroy);
  StopSound();
}

MEMBERS(UIFadeInOutControl) {
  // Clones know the designer's delays too: their tweens have those of the last message.
  return {FIELD(FadeOutTweener), FIELD(FadeInTweener), FIELD(FadeInUseReverseOut), FIELD(FadeInDelayTime),
          FIELD(FadeOutDelayTime), FIELD(InitedData), METHOD(GetFadeOutTime), METHOD(GetFadeInTime), HIDDEN(Start),
          HIDDEN(InitData), HIDDEN(OnFadeInMessage), HIDDEN(OnFadeOutMessage), HOST_CONSTRUCTOR};
}
MEMBERS(UIFadeInOutLabel) {
  return {FIELD(Label), FIELD(Style), FIELD(Delay), FIELD(Speed), FIELD(SoundLength), FIELD(Scale), FIELD(SoundId),
          HIDDEN_FIELD(mTick), HIDDEN_FIELD(mSoundTick), HIDDEN_FIELD(mLength), HIDDEN_FIELD(mText), HIDDEN_FIELD(mNowText),
          HIDDEN_FIELD(bPlayedSound), METHOD(Play), METHOD(Finish), METHOD(GetTotalDuration), HIDDEN(Awake), HIDDEN(Update),
          HIDDEN(OnDisable), HIDDEN(OnDestroy), HIDDEN(StopSound), HOST_CONSTRUCTOR};
}

}  // namespace dance
