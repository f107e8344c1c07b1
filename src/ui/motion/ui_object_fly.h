// Lets the children of its object fly to a target one after the other, like coins into a purse. The last one arrives within the
// total time. In scripts: coins:Play(1, 0, 0.5, function() ... end)
#pragma once
#include "engine/scene_object.h"

namespace dance {

class UIObjectFly : public Component {
  CLASS(UIObjectFly, Component)
 public:
  using AllFinishCallBack = Callback<void(Any objParam)>;
  UIObjectFly() { HOTFIX_NEW(); }

  float TotalFlyTime = 1, SingleMaxFlyTime = 0.5f, Delay = 0;
  std::string IgnoreChildKey;  // children with this in their names stay
  std::string Sound, Effect;
  bool PlayAtStart = false, ScaleToZero = false, WithRotate = false;
  Handle<SceneObject> FlyTarget;

  void Play(float fTotalTime, float fDelay, float fSingleMaxFlyTime, AllFinishCallBack CallBack = {}, Any CallParam = {});
  void Awake() override;
  void Update() override;

 private:
  void Fly();

  double StartTime = -1, CallBackTime = -1;  // game time
  AllFinishCallBack FinishCallBack;
  Any CallBackParam;
};

}  // namespace dance
