// Numbers that move: a countdown, and an amount that rolls up to what was won. In a scene file:
//
//   {"class": "UICountdown", "Countdown": 3, "Effect": 601, "StopFunction": "@/Start:MonoToScriptBase"}
//   {"class": "UIMoneySpin", "DisplayPrefix": "+", "Duration": 1.5}
#pragma once
#include "luahost/mono_to_script.h"
#include "ui/text/label/ui_label.h"

namespace dance {

class UICountdown : public Component {
  CLASS(UICountdown, Component)
 public:
  UICountdown() { HOTFIX_NEW(); }
  Handle<UILabel> Label;
  int Countdown = 3;
  float Delay = 0, Speed = 1;  // seconds until the first number, and for each number
  int Sound = 0;
  int BackEffect = 0, Effect = 0;  // effects that appear at the start, and with each number
  Handle<Transform> EffectRoot;
  bool Ascending = false, PlayAtStart = false;
  Handle<MonoToScriptBase> StopFunction;  // called when the countdown has run out

  void Play();
  void Play(int iCountdown);
  void Play(int iCountdown, float fDelay, float fSpeed, bool bAscending);
  void Pause(bool bPause);
  void Break();

  void Awake() override;
  void Start() override;
  void Update() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  void Stop(bool bCallFunc);
  int showEffect(int effect);

  bool mPlayed = false, mPause = false;
  int mNowCount = 0, mFinalCount = 0;
  double mTick = 0;  // game time of the next step; 0 for none
  int mPlayBackEffectID = 0, mPlayEffectID = 0;
};

class UIMoneySpin : public Component {
  CLASS(UIMoneySpin, Component)
 public:
  UIMoneySpin() { HOTFIX_NEW(); }
  Handle<UILabel> MoneyLabel;
  float Delay = 0, Duration = 1;
  int Sound = 0;
  bool SoundLoop = false;
  int Effect = 0;
  std::string DisplayPrefix, DisplayPostfix;
  bool PlayAtStart = false;

  void MoneySpin(int iMoney);
  void MoneySpin(int iMoney, float fDelay, float fDuration);
  void MoneySpin(int iMoney, std::string Prefix, std::string Postfix);
  /// Shows the amount at once, without prefix and postfix.
  void SilencePlay(int iMoney);
  void Stop();

  void Awake() override;
  void Update() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  /// Runs in Awake, or earlier if something has to be shown before that.
  void findLabel();
  void begin(int money, float delay);
  void show(std::int64_t amount);

  double StartTime = 0;  // game time at which the amount starts to roll; 0 for none
  bool Played = false;
  std::int64_t Count = 0;
  int PlayEffectID = 0;
  bool begun_ = false;
};

}  // namespace dance
