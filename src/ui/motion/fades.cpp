/*
 * Plays tweens when an object is told to fade in or out, and reveals a text bit by bit.
 * UIFadeInOutControl remembers the tweens' delays once, because its messages write new ones into
 * them, and stops one direction before it starts the other. UIFadeInOutLabel is reset by Play,
 * lengthens the visible beginning in Update and jumps to the end in Finish; its sound stops with
 * the typing or with the component.
 */
#include "ui/motion/fades.h"

#include "engine/clock.h"
#include "media/sound/sound_tools.h"
#include "ui/text/font/pen.h"

namespace dance {

// ---- in and out

void UIFadeInOutControl::InitData() {
  HOTFIX(InitData);
  // A second run would take a delay that a message has already changed for the designer's own.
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
  // A message can arrive before Start, and the stored delays are needed below.
  InitData();
  UITweener* tween = wayIn();
  if (!tween) return;
  if (FadeOutTweener) FadeOutTweener->set_enabled(false);  // or the slower of the two would win
  // Adds to the stored delay, not to the tween's current one. With 0.2 stored, messages of 0.5 and
  // then 0 give 0.7 and 0.2.
  tween->SetDelayTime((FadeInUseReverseOut ? FadeOutDelayTime : FadeInDelayTime) + fDelayTime);
  tween->PlayAndReset(!FadeInUseReverseOut);
}
void UIFadeInOutControl::OnFadeOutMessage() {
  HOTFIX(OnFadeOutMessage);
  if (!owner().get_activeInHierarchy() || !FadeOutTweener) return;
  InitData();
  // Comes before the restart, since with FadeInUseReverseOut both directions share one tween.
  if (wayIn()) wayIn()->set_enabled(false);
  FadeOutTweener->SetDelayTime(FadeOutDelayTime);
  FadeOutTweener->PlayAndReset(true);
}

// ---- letter by letter

namespace {

/// The beginning of a text, up to `units` long. It never ends within a character, an emoticon or a tag.
std::u16string beginning(const std::u16string& text, UILabel& label, int units) {
  if (!label.get_font()) return text;  // the label shows nothing anyway
  const bool markup = label.get_supportEncoding();
  std::size_t end = 0;
  // Only whole steps of the pen move `end`. If one step covers units 4 to 7, a limit of 5 still
  // cuts at 4, and a limit of 7 includes it.
  for (Pen pen(label.fontFor(text), text, Pen::reads(markup, label.get_symbolStyle())); pen.next() && pen.end() <= units;)
    end = std::size_t(pen.end());
  std::u16string shown = text.substr(0, end);
  // The cut may have removed the closing tags, so they are supplied here. A complete text is left
  // as it was written.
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
  findLabel();  // this may be called before Awake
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
  // At full length, Update has nothing more to reveal.
  mLength = int(mText.size());
  if (Label) Label->set_text(mText);
  StopSound();
}
float UIFadeInOutLabel::GetTotalDuration() {
  HOTFIX(GetTotalDuration);
  return Delay + Speed * (float(mText.size()) - float(mLength));
}

void UIFadeInOutLabel::Update() {
  HOTFIX(Update);
  if (!Label || mLength >= int(mText.size())) return StopSound();
  mTick += gameClock.delta;
  // With Delay 1 and Speed 0.1, the length grows to 1 after 1 s and to 2 after 1.1 s. One update
  // adds at most one unit, so a long frame is caught up over the following ones.
  if (mTick > Delay + Speed * float(mLength)) {
    mNowText = beginning(mText, *Label, ++mLength);
    Label->set_text(mNowText);
  }
  // mSoundTick starts at 0, so the sound begins with the typing and is then repeated every
  // SoundLength seconds. A SoundId of 0 means silence.
  if (SoundId && mTick > Delay && (mSoundTick -= gameClock.delta) <= 0) {
    mSoundTick = SoundLength;
    bPlayedSound = true;
    SoundTools::PlaySound(SoundId, 1, false);
  }
}
void UIFadeInOutLabel::StopSound() {
  HOTFIX(StopSound);
  // Clearing the flag makes further calls harmless, which matters because Update comes here in
  // each frame once the text is complete.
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
  // Clones need the designer's delays, because their tweens have the ones of the last message.
  return {FIELD(FadeOutTweener), FIELD(FadeInTweener), FIELD(FadeInUseReverseOut), FIELD(FadeInDelayTime),
          FIELD(FadeOutDelayTime), FIELD(InitedData), METHOD(GetFadeOutTime), METHOD(GetFadeInTime), HIDDEN(Start),
          HIDDEN(InitData), HIDDEN(OnFadeInMessage), HIDDEN(OnFadeOutMessage), HOST_CONSTRUCTOR};
}
MEMBERS(UIFadeInOutLabel) {
  return {FIELD(Label), FIELD(Style), FIELD(Delay), FIELD(Speed), FIELD(SoundLength), FIELD(Scale), FIELD(SoundId),
          CARRIED_FIELD(mTick), HIDDEN_FIELD(mSoundTick), CARRIED_FIELD(mLength), CARRIED_FIELD(mText), CARRIED_FIELD(mNowText),
          HIDDEN_FIELD(bPlayedSound), METHOD(Play), METHOD(Finish), METHOD(GetTotalDuration), HIDDEN(Awake), HIDDEN(Update),
          HIDDEN(OnDisable), HIDDEN(OnDestroy), HIDDEN(StopSound), HOST_CONSTRUCTOR};
}

}  // namespace dance
