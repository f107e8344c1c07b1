// The calls from scripts and host code to the publisher's SDK. Most only pass their arguments on and are rows, see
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

  /// Returns 0 when there is no SDK, even if `defaultVal` is another number.
  static int quenby_getPropInt(std::string prop, int defaultVal);
  /// Only the first call asks the SDK, even if that has failed.
  static void quenby_quenbyGetAnnouncementInfo();
  static void quenby_quenbyQueryRank(QueryRankInfo* queryRank);
  static void quenby_quenbyShare(ShareInfo* shareInfo);
  static bool quenby_quenbyHasNotification();

  /// Returns the SDK's id of the device. Once the SDK has given one, it is kept.
  static std::string SDK_GetUdid();
  /// These return the engine's id of the device.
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

  /// Starts the publisher's content review. Its key stays out of the log.
  static void quenby_initEnvSDK(std::string gameid, std::string rkey, std::string host);
  /// Calls a static method of the payment service, which only the publisher's Android edition has.
  static void callSdkApi(std::string apiName, Shared<List<Any>> args);

 private:
  inline static bool m_CalledAnounce = false, m_NeedOpenNotice = false, m_OrlaneNoticeIsOpen = false;
  inline static std::string m_szUDID;
};

}  // namespace dance
