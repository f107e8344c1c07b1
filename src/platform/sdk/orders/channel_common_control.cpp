/*
 * Holds a ten-second countdown and the component that starts the recovery of orders. The countdown
 * has no clock of its own: StartTimer only sets a flag, and time passes when UpdateTimeer is
 * called. The recovery runs what DoOrderCheckFlow returns, which is nothing until a script
 * supplies it.
 */
#include "platform/sdk/orders/channel_common_control.h"

#include "engine/routine.h"
#include "engine/scene_object.h"

namespace dance {

ChannelCommonControl* ChannelCommonControl::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = [] {
    auto made = make<ChannelCommonControl>();
    made->Init();
    return made;
  }();
  return instance;
}

void ChannelCommonControl::Init() {
  HOTFIX(Init);
  ResetTimeer();
}

void ChannelCommonControl::ResetTimeer() {
  HOTFIX(ResetTimeer);
  m_bStarBtnStart = false;
  m_fStarBtnTimeLeft = wholeTime;
}

void ChannelCommonControl::UpdateTimeer(float t) {
  HOTFIX(UpdateTimeer, t);
  if (!m_bStarBtnStart) return;
  m_fStarBtnTimeLeft -= t;
  // Steps of 4 seconds leave 6, 2 and then -2, which restores 10 and stops the countdown; the 2
  // seconds too many are not carried over.
  if (!(m_fStarBtnTimeLeft > 0)) ResetTimeer();  // true for NaN, too
}

IOSRecoveryOrder* IOSRecoveryOrder::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  if (!s_Instance) s_Instance = &SceneObject::create("IOSRecoveryOrder").add<IOSRecoveryOrder>();
  return s_Instance.get();
}

void IOSRecoveryOrder::Awake() {
  HOTFIX(Awake);
  // A later component leaves the first in place. It is not removed, but get_Instance does not
  // return it.
  if (!s_Instance) s_Instance = this;
}

void IOSRecoveryOrder::RecoveryOrder() {
  HOTFIX(RecoveryOrder);
  if (const auto check = DoOrderCheckFlow()) startRoutine(check);
}

Shared<Routine> IOSRecoveryOrder::DoOrderCheckFlow() {
  HOTFIX(DoOrderCheckFlow);
  return nullptr;
}

MEMBERS(ChannelCommonControl) {
  return {READONLY(Instance), METHOD(Init), METHOD(StartTimer), METHOD(UpdateTimeer), METHOD(ResetTimeer),
          HIDDEN_FIELD(m_fStarBtnTimeLeft), HIDDEN_FIELD(m_bStarBtnStart), HOST_CONSTRUCTOR};
}
MEMBERS(IOSRecoveryOrder) {
  return {READONLY(Instance), FIELD(wait), FIELD(isGetProductList), METHOD(RecoveryOrder), HIDDEN(Awake),
          HIDDEN(DoOrderCheckFlow), HIDDEN_FIELD(s_Instance), HOST_CONSTRUCTOR};
}

}  // namespace dance
