// Remembers whether the player was online, and shows the reconnect overlay when the connection breaks.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class OfflinePlay : public Object {
  CLASS(OfflinePlay, Object)
 public:
  OfflinePlay() { HOTFIX_NEW(); }
  static OfflinePlay* GetInstance();

  bool IsOfflinePlay() { HOTFIX(IsOfflinePlay); return m_bOfflinePlay; }
  bool IsLastOnline() { HOTFIX(IsLastOnline); return m_bLastOnline; }
  void OnLoginSuccess() { HOTFIX(OnLoginSuccess); m_bLastOnline = true; }
  void OnSelfReturnToLogin() { HOTFIX(OnSelfReturnToLogin); m_bLastOnline = false; }
  void SetHasLastOnlineData() { HOTFIX(SetHasLastOnlineData); m_bReadLastOnlineData = m_bHasLastOnlineData = true; }
  bool IsHaveLastOnlineAvatarData();

  void OnRecv_ServerPingMsg() { HOTFIX(OnRecv_ServerPingMsg); ShowReconnectLoading(1); }
  void ShowReconnectLoading(int iShowType);
  /// Shows the overlay a few frames later, if the player was logged in and the scripts can reconnect by themselves.
  void OnDisconnect();
  /// Scripts replace this one and OnReLoginSuccess.
  void StartOfflinePlay() { HOTFIX(StartOfflinePlay); }

 private:
  void NextFrameHandleDisconnect(Any);

  bool m_bOfflinePlay = false;
  bool m_bLastOnline = false;
  // The first says whether the second was ever read or set.
  bool m_bReadLastOnlineData = false, m_bHasLastOnlineData = false;
};

}  // namespace dance
