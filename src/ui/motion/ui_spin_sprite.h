// A reel: a sprite that changes its picture quickly, and stops at a given one. In scripts: reel:Play('prize_gold')
#pragma once
#include "ui/motion/animation/ui_animation.h"

namespace dance {

class UISpinSprite : public Component {
  CLASS(UISpinSprite, Component)
 public:
  NESTED_ENUM(UISpinSprite, ESpinSpriteStyle, Hard, Alpha);
  UISpinSprite() { HOTFIX_NEW(); }

  bool PlayOnEnable = true;
  Handle<dance::Sprite> Sprite;
  std::vector<std::string> SpriteArray;  // names of the pictures that it shows while it spins
  std::string FinalSprite;
  ESpinSpriteStyle Style = ESpinSpriteStyle::Hard;
  float Delay = 0, Interval = 1, Speed = 0.1f;  // seconds before it spins, while it spins, and for each picture
  int PlaySoundId = 0, StopSoundId = 0;
  int StopPartical = 0;  // the id of an effect
  float StopParticalLife = 5;
  Handle<UIAnimation> StopAnim;
  bool IsPlaying = false;

  void Play(std::string szSpriteName);
  void Awake() override;
  void Update() override;
  void OnDisable() override;
  void OnDestroy() override;

 private:
  void Stop();
  void Clear();

  bool bPlay = false, bPlayedPlaySound = false, bPlayedStopSound = false;
  float mTick = 0;
  int mLoopCount = 0, mPlayParticalId = 0;
};

}  // namespace dance
