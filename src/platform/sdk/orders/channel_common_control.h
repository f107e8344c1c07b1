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
  /// Once the time is up it stands still again, with all of its time.
  void UpdateTimeer(float t);
  void ResetTimeer();

 private:
  static constexpr float wholeTime = 10;
  float m_fStarBtnTimeLeft = wholeTime;
  bool m_bStarBtnStart = false;
};

/// Orders of the iOS store that were not finished. Scripts know how to check them.
class IOSRecoveryOrder : public Component {
  CLASS(IOSRecoveryOrder, Component)
 public:
  IOSRecoveryOrder() { HOTFIX_NEW(); }
  /// The first that woke in the scene; one is made where there is none.
  static IOSRecoveryOrder* get_Instance();
  bool wait = false, isGetProductList = false;  // the scripts' own
  void Awake() override;
  void RecoveryOrder();

 private:
  Shared<Routine> DoOrderCheckFlow();

  inline static Handle<IOSRecoveryOrder> s_Instance;
};

}  // namespace dance
