// Sends the children of its object to a place, one after the other: coins into a purse. The last one arrives when the time is
// up. In scripts: coins:Play(1, 0, 0.5, function() ... end)
#pragma once
#include "engine/scene_object.h"

namespace dance {

class UIObjectFly : public Component {
  CLASS(UIObjectFly, Component)
 public:
  using AllFinishCallBack = Callback<void(Any objParam)>;
  UIObjectFly() { HOTFIX_NEW(); }

  float TotalFlyTime = 1, SingleMaxFlyTime = 0.5f, Delay = 0;
  std::string IgnoreChildKey;  // children with it in their names stay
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
