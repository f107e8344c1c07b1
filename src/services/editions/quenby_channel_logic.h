// What the publisher's edition knows about the player's login with the publisher, and which of the SDK's views and buttons the
// screens offer. The login scripts fill in what the SDK tells them, and call Start once:
//
//   local channel = Host.QuenbyChannelLogic.Instance
//   channel:Start()
//   logoutButton:SetActive(channel:IsShowLogOut())
#pragma once
#include "foundation/build_settings.h"
#include "foundation/publisher_settings.h"
#include "foundation/singleton.h"

namespace dance {

class QuenbyChannelLogic : public Object {
  CLASS(QuenbyChannelLogic, Object)
 public:
  NESTED_ENUM(QuenbyChannelLogic, SendUserInfoTime, EnterGameMain, CreateRole, RoleLvUp, PauseGame, QuitGame, Max);
  using Text = std::optional<std::string>;  // scripts tell a missing text from an empty one

  QuenbyChannelLogic() { HOTFIX_NEW(); }
  static QuenbyChannelLogic* get_Instance();
  static constexpr InstanceOf<QuenbyChannelLogic> Instance{};

  bool IsInited = false, IsChannelLogined = false, IsLogOut = false, IsUserRedPoint = false;
  std::string LastUID, GameServerID, OldGuestAcoundID, roleid;
  std::string orderSort = "1", payOrderSort = "1";  // where scripts start to look up orders
  std::string mJF_GAMEID{build_settings::publisherGameCode};
  /// The address of the customer guide, up to the player's token.
  std::string mCustom_URL{build_settings::publisherGuideUrl};
  bool JumpToGameSprite = false;  // the guide opens on its page sprite.html

  Text get_ClientToken() { HOTFIX(get_ClientToken); return clientToken; }
  void set_ClientToken(Text value) { HOTFIX(set_ClientToken, value); clientToken = std::move(value); }
  Text get_ClientSecret() { HOTFIX(get_ClientSecret); return clientSecret; }
  void set_ClientSecret(Text value) { HOTFIX(set_ClientSecret, value); clientSecret = std::move(value); }
  Text get_CustomToken() { HOTFIX(get_CustomToken); return customToken; }
  void set_CustomToken(Text value) { HOTFIX(set_CustomToken, value); customToken = std::move(value); }
  Text get_ExtraParameter() { HOTFIX(get_ExtraParameter); return extraParameter; }
  void set_ExtraParameter(Text value) { HOTFIX(set_ExtraParameter, value); extraParameter = std::move(value); }
  Any get_Channel() { HOTFIX(get_Channel); return {}; }  // null unless scripts replace it
  void Set_expires_in(Text temStr) { HOTFIX(Set_expires_in, temStr); m_expires_in = std::move(temStr); }
  void Set_refresh_token(Text temStr) { HOTFIX(Set_refresh_token, temStr); m_refresh_token = std::move(temStr); }

  /// From now on, hides the SDK's floating button while the game is paused, and tells scripts of pauses and new levels.
  void Start();
  /// Does nothing before the player is logged in.
  void Handle_quenbySetFloatBtnVisible(bool pVisible);
  /// Does nothing until scripts replace it: they decide what the SDK is told about the player.
  void LoginedSendUserInfoToPlatform(SendUserInfoTime pSendUserInfoTime) {
    HOTFIX(LoginedSendUserInfoToPlatform, pSendUserInfoTime);
  }
  /// Scripts say here whether the SDK has news for the player. The event SDK_QUENBY_HASUSERMSG passes it on.
  void OnMsgFromSdk(bool pHasNews);
  /// Requests the announcements 2.5 seconds later, and only in the channel "orlane".
  void Handle_quenbyGetAnnouncementInfo();
  /// Opens the SDK's view. The player may read the news there, so the SDK is soon asked again whether any is unread.
  void OpenManager();
  void checkRedPoint(Any bRed);
  void LogOut();

  /// Opens the SDK's exit view if it has one, or else the game's own question.
  void OpenExitView();
  void OpenExitMessageBox();

  bool IsShowManager();
  bool IsShowLogOut();
  bool IsGuestAccount() { HOTFIX(IsGuestAccount); return false; }
  bool QRCodeActive();
  /// Returns the guide's address with the player's token.
  std::string GetVerifyTokenUrl();

 private:
  void OnAppPause(Any pObj);
  void OnLevelUp(Any pObj);
  void channelQuitGame(bool bOK, Any param);
  void OpenWebViewCallback(bool bOK, Any param);
  void askToQuit();

  // For scripts that talk to the publisher's servers.
  std::string mAppid{build_settings::publisherAppId}, mAppkey{build_settings::publisherAppKey},
      mJF_OPEN_LOG_URL{build_settings::publisherOpenLogUrl}, mJF_PAY_LOG_URL{build_settings::publisherPayLogUrl},
      mJF_LOG_KEY{build_settings::publisherLogKey}, mPAVIS_JF_GAS3_URL{build_settings::publisherSdkUrl};
  bool m_regproducted = false;
  int m_OpenUrlType = -1;
  Text clientToken, clientSecret, customToken, extraParameter, m_expires_in, m_refresh_token;
};

}  // namespace dance
