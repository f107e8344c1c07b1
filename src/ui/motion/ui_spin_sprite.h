// A reel: a sprite that changes quickly and stops at the one that was drawn. In scripts: reel:Play('prize_gold')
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
  std::vector<std::string> SpriteArray;  // names of what it shows on the way
  std::string FinalSprite;
  ESpinSpriteStyle Style = ESpinSpriteStyle::Hard;
  float Delay = 0, Interval = 1, Speed = 0.1f;  // until it turns, while it does, and for each sprite
  int PlaySoundId = 0, StopSoundId = 0;
  int StopPartical = 0;  // an effect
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
