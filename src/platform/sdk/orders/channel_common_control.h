// Small things that the scripts of the channel screens keep in the host.
#pragma once
#include "engine/component.h"
#include "foundation/singleton.h"

namespace dance {

class Routine;

/// The countdown of the star button. The scripts tell it how much time has passed.
class ChannelCommonControl : public Object {
  CLASS(ChannelCommonControl, Object)
 public:
  ChannelCommonControl() { HOTFIX_NEW(); }
  static ChannelCommonControl* get_Instance();
  static constexpr InstanceOf<ChannelCommonControl> Instance{};

  void Init();
  void StartTimer() { HOTFIX(StartTimer); m_bStarBtnStart = true; }
  /// Once the time is up, the countdown is reset and stops.
  void UpdateTimeer(float t);
  void ResetTimeer();

 private:
  static constexpr float wholeTime = 10;
  float m_fStarBtnTimeLeft = wholeTime;
  bool m_bStarBtnStart = false;
};

/// Recovers orders from the iOS store that were not finished. How to check them is left to scripts.
class IOSRecoveryOrder : public Component {
  CLASS(IOSRecoveryOrder, Component)
 public:
  IOSRecoveryOrder() { HOTFIX_NEW(); }
  /// Returns the first one that woke in the scene. When there is none, makes one.
  static IOSRecoveryOrder* get_Instance();
  bool wait = false, isGetProductList = false;  // used by scripts only
  void Awake() override;
  void RecoveryOrder();

 private:
  Shared<Routine> DoOrderCheckFlow();

  inline static Handle<IOSRecoveryOrder> s_Instance;
};

}  // namespace dance
