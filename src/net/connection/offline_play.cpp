/*
 * Tracks whether the player is logged in, and asks for the reconnect overlay with an event. A
 * login sets m_bLastOnline; OnDisconnect uses it up and leaves the decision to
 * NextFrameHandleDisconnect some frames later.
 */
#include "net/connection/offline_play.h"

#include "engine/binding/hook.h"
#include "foundation/events/event_mgr.h"
#include "luahost/main_loop_script.h"
#include "net/connection/client_network.h"

namespace dance {

OfflinePlay* OfflinePlay::GetInstance() {
  HOTFIX_STATIC(GetInstance);
  static const auto instance = make<OfflinePlay>();
  return instance;
}

bool OfflinePlay::IsHaveLastOnlineAvatarData() {
  HOTFIX(IsHaveLastOnlineAvatarData);
  // Asking counts as reading, even when the answer is false.
  m_bReadLastOnlineData = true;
  return m_bHasLastOnlineData;
}

void OfflinePlay::ShowReconnectLoading(int iShowType) {
  HOTFIX(ShowReconnectLoading, iShowType);
  EventMgr::get_Instance()->FireEvent(EEventType::PublicUI_ShowReconnect, iShowType);
}

void OfflinePlay::OnDisconnect() {
  HOTFIX(OnDisconnect);
  // Reads and clears the flag in one step, so a second report before the next login queues
  // nothing. The same holds after a return to the login screen.
  if (!std::exchange(m_bLastOnline, false)) return;
  constexpr int frames = 5;
  const auto handle = MainLoopScript::NextFrameCallHandler::to<&OfflinePlay::NextFrameHandleDisconnect>(this);
  MainLoopScript::AddNextFrameCallHandler(handle, {}, frames, false);
}
void OfflinePlay::NextFrameHandleDisconnect(Any parameter) {
  HOTFIX(NextFrameHandleDisconnect, parameter);
  // The component is looked up only now, since it may have gone while the frames passed.
  // CanAutoReconnect is false unless scripts replace it.
  if (auto* network = ClientNetwork::current(); network && network->CanAutoReconnect()) ShowReconnectLoading(0);
}

MEMBERS(OfflinePlay) {
  return {METHOD(GetInstance), METHOD(IsOfflinePlay), METHOD(IsLastOnline), METHOD(OnLoginSuccess), METHOD(OnSelfReturnToLogin),
          HOOK(OnReLoginSuccess), METHOD(SetHasLastOnlineData), METHOD(IsHaveLastOnlineAvatarData),
          METHOD(OnRecv_ServerPingMsg), METHOD(ShowReconnectLoading), METHOD(OnDisconnect), METHOD(StartOfflinePlay),
          HIDDEN(NextFrameHandleDisconnect), HIDDEN_FIELD(m_bOfflinePlay), HIDDEN_FIELD(m_bLastOnline),
          HIDDEN_FIELD(m_bReadLastOnlineData), HIDDEN_FIELD(m_bHasLastOnlineData), CONSTRUCTOR()};
}

}  // namespace dance
