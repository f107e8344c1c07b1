// What scripts and host code ask of the publisher's SDK. Most calls only pass their arguments on and are rows, see
// sdk_operations.cpp; host code calls them by name:
//
//   callPhone<ChannelSdkController>("quenby_hasFeature", {"FEATURE_EXIT_VIEW"}).as<bool>()
//
// Results that take the SDK time come later, as messages to the scene object that quenby_setCallbackModule named.
#pragma once
#include "platform/sdk/publisher/sdk_records.h"

namespace dance {

class ChannelSdkController : public Object {
  CLASS(ChannelSdkController, Object)
 public:
  ChannelSdkController() { HOTFIX_NEW(); }

  /// 0 when there is no SDK, whatever the default.
  static int quenby_getPropInt(std::string prop, int defaultVal);
  /// Only the first call asks, whatever became of it.
  static void quenby_quenbyGetAnnouncementInfo();
  static void quenby_quenbyQueryRank(QueryRankInfo* queryRank);
  static void quenby_quenbyShare(ShareInfo* shareInfo);
  static bool quenby_quenbyHasNotification();

  /// The SDK's id of the device, kept once there is one.
  static std::string SDK_GetUdid();
  /// The engine's id of the device.
  static std::string GetIOSUdid();
  static std::string BrovaSDK_GetUdid();

  static bool IsCalledAnounce() { HOTFIX_STATIC(IsCalledAnounce); return m_CalledAnounce; }
  static void SetNeedOpenNotice() { HOTFIX_STATIC(SetNeedOpenNotice); m_NeedOpenNotice = true; }
  static bool GetNeedOpenNotice() { HOTFIX_STATIC(GetNeedOpenNotice); return m_NeedOpenNotice; }
  static void SetOrlaneNoticeIsOpen(bool mValue) {
    HOTFIX_STATIC(SetOrlaneNoticeIsOpen, mValue);
    m_OrlaneNoticeIsOpen = mValue;
  }
  static bool GetOrlaneNoticeIsOpen() { HOTFIX_STATIC(GetOrlaneNoticeIsOpen); return m_OrlaneNoticeIsOpen; }

  static void quenby_log(std::string msg);

  /// The publisher's content review. Its key is in no log.
  static void quenby_initEnvSDK(std::string gameid, std::string rkey, std::string host);
  /// A static method of the payment service, which only the publisher's Android edition has.
  static void callSdkApi(std::string apiName, Shared<List<Any>> args);

 private:
  inline static bool m_CalledAnounce = false, m_NeedOpenNotice = false, m_OrlaneNoticeIsOpen = false;
  inline static std::string m_szUDID;
};

}  // namespace dance
