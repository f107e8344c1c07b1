#include "platform/sdk/publisher/channel_sdk.h"

#include "engine/system_facts.h"
#include "foundation/log/client_log.h"
#include "platform/sdk/publisher/sides.h"

namespace dance {

namespace {

/// Sends a record to the SDK as JSON.
template <class Record>
void send(const char* method, Record* record) {
  std::string json;
  try {
    json = present(record).ToJsonData()->ToJson();
    ChannelSdkController::quenby_log(json);
  } catch (const std::exception& failure) {
    return publisher::sayFailure({}, failure.what());
  }
  publisher::facadeClass.call(method, {json});
}

}  // namespace

int ChannelSdkController::quenby_getPropInt(std::string prop, int defaultVal) {
  HOTFIX_STATIC(quenby_getPropInt, prop, defaultVal);
  return publisher::facade.call("getPropInt", {prop, defaultVal}, defaultVal).as<int>();
}

void ChannelSdkController::quenby_quenbyGetAnnouncementInfo() {
  HOTFIX_STATIC(quenby_quenbyGetAnnouncementInfo);
  if (m_CalledAnounce) return;
  m_CalledAnounce = m_OrlaneNoticeIsOpen = true;
  publisher::facade.call("quenbyGetAnnouncementInfo");
}

void ChannelSdkController::quenby_quenbyQueryRank(QueryRankInfo* queryRank) {
  HOTFIX_STATIC(quenby_quenbyQueryRank, queryRank);
  send("quenbyQueryRank", queryRank);
}

void ChannelSdkController::quenby_quenbyShare(ShareInfo* shareInfo) {
  HOTFIX_STATIC(quenby_quenbyShare, shareInfo);
  send("quenbyShare", shareInfo);
}

bool ChannelSdkController::quenby_quenbyHasNotification() {
  HOTFIX_STATIC(quenby_quenbyHasNotification);
  quenby_log("Android doesn't support this API");
  return false;
}

std::string ChannelSdkController::SDK_GetUdid() {
  HOTFIX_STATIC(SDK_GetUdid);
  if (!m_szUDID.empty()) return m_szUDID;
  ClientLog::Instance->LogError("SDK_GetUdid");  // the ids themselves stay out of the log
  return m_szUDID = callPhone<ChannelSdkController>("quenby_getUdid").toText();
}

std::string ChannelSdkController::GetIOSUdid() {
  HOTFIX_STATIC(GetIOSUdid);
  return systemFacts.deviceId;
}

std::string ChannelSdkController::BrovaSDK_GetUdid() {
  HOTFIX_STATIC(BrovaSDK_GetUdid);
  return systemFacts.deviceId;
}

void ChannelSdkController::quenby_log(std::string msg) {
  HOTFIX_STATIC(quenby_log, msg);
  ClientLog::Instance->Log(msg);
}

FACADE(ChannelSdkController) {
  return {METHOD(quenby_getPropInt), METHOD(quenby_quenbyGetAnnouncementInfo), METHOD(quenby_quenbyQueryRank),
          METHOD(quenby_quenbyShare), METHOD(quenby_quenbyHasNotification), METHOD(SDK_GetUdid), METHOD(GetIOSUdid),
          METHOD(BrovaSDK_GetUdid), METHOD(IsCalledAnounce), METHOD(SetNeedOpenNotice), METHOD(GetNeedOpenNotice),
          METHOD(SetOrlaneNoticeIsOpen), METHOD(GetOrlaneNoticeIsOpen), METHOD(quenby_initEnvSDK), METHOD(callSdkApi),
          HIDDEN(quenby_log), HIDDEN_FIELD(m_CalledAnounce), HIDDEN_FIELD(m_NeedOpenNotice), HIDDEN_FIELD(m_OrlaneNoticeIsOpen),
          HIDDEN_FIELD(m_szUDID), CONSTRUCTOR()};
}

}  // namespace dance
