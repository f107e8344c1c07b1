// Objects that appear and vanish when their screen says so, and texts that are typed letter by letter. In a scene file:
//
//   {"class": "TweenColor", ...}, {"class": "UIFadeInOutControl", "FadeOutTweener": "@/Box:TweenColor", "FadeInUseReverseOut": true}
//   {"class": "UIFadeInOutLabel", "Speed": 0.05, "SoundId": 12}
#pragma once
#include "ui/motion/tweens/ui_tweener.h"
#include "ui/text/label/ui_label.h"

namespace dance {

class UIFadeInOutControl : public Component {
  CLASS(UIFadeInOutControl, Component)
 public:
  UIFadeInOutControl() { HOTFIX_NEW(); }
  Handle<UITweener> FadeOutTweener, FadeInTweener;
  bool FadeInUseReverseOut = false;  // fades in by playing FadeOutTweener backwards

  float GetFadeOutTime();
  float GetFadeInTime();
  void Start() override;

 private:
  void InitData();
  void OnFadeInMessage(float fDelayTime);
  void OnFadeOutMessage();
  UITweener* wayIn() const { return FadeInUseReverseOut ? FadeOutTweener : FadeInTweener; }

  float FadeInDelayTime = 0, FadeOutDelayTime = 0;  // the designer's; the message to fade in can add to it
  bool InitedData = false;
};

class UIFadeInOutLabel : public Component {
  CLASS(UIFadeInOutLabel, Component)
 public:
  NESTED_ENUM(UIFadeInOutLabel, EFadeInOutLabelStyle, None, FadeIn, FadeOut);
  UIFadeInOutLabel() { HOTFIX_NEW(); }
  Handle<UILabel> Label;
  EFadeInOutLabelStyle Style = EFadeInOutLabelStyle::FadeIn;
  float Delay = 0, Speed = 0.1f;  // seconds before the first letter, and for each letter
  float SoundLength = 2.5f;
  float Scale = 1;
  int SoundId = 0;

  void Play(std::u16string Text);
  void Finish();
  float GetTotalDuration();

  void Awake() override;
  void Update() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  void findLabel();
  void StopSound();

  float mTick = 0, mSoundTick = 0;
  int mLength = 0;
  std::u16string mText, mNowText;
  bool bPlayedSound = false;
};

}  // namespace dance
