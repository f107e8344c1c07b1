/*
 * Answers questions about the device, its network and the player's account for data reports. Facts
 * from the phone's side are fetched by ask, and known keeps the first answer that isn't empty in a
 * member of the one shared instance, so later calls don't ask again. A question that throws inside
 * known is logged and gives an empty text. The account, the IPv6 address and the time are found
 * anew on each call. Scripts reach all this through the member list at the end, where the record
 * keys are added too.
 */
#include "services/reports/quenby_log.h"

#include "engine/binding/constants.h"
#include "engine/log.h"
#include "foundation/device/ip_manager.h"
#include "foundation/log/client_log.h"
#include "foundation/state/global_value.h"
#include "foundation/switches/common_defines.h"
#include "foundation/text/parse.h"
#include "net/connection/client_network.h"
#include "net/http/json_reply.h"
#include "platform/device/device_facts.h"
#include "platform/sdk/publisher/channel_sdk.h"

namespace dance {

namespace {

// Keeps nothing and catches nothing itself. Its callers run it inside known, which does both.
std::string ask(const char* fact) { return callPhone<ChannelSdkController>("quenby_getsysinfo", {fact}).toText(); }

/// Keeps the first answer that isn't empty. A question that fails or has no answer is asked again the next time.
template <class F>
std::string known(std::string& answer, const F& find) {
  try {
    // The assignment happens after find has returned, so a question that throws leaves the answer
    // empty and open for another try.
    if (answer.empty()) answer = find();
    return answer;
  } catch (const std::exception& failure) {
    engine_log::error(std::string("quenbylog Error : ") + failure.what());
    return {};
  }
}
std::string known(std::string& answer, const char* fact) {
  return known(answer, [=] { return ask(fact); });
}

/// The keys of the publisher's records.
const Constants words{
    {"PROJECT", "project"}, {"SOURCE", "source"}, {"TYPE", "type"}, {"IP", "ip"}, {"IPV6", "ipv6"},
    {"DEVICE_MODEL", "device_model"}, {"OS_NAME", "os_name"}, {"OS_VER", "os_ver"}, {"MAC_ADDR", "mac_addr"}, {"UDID", "udid"},
    {"BROVA_UDID", "brova_udid"}, {"APP_CHANNEL", "app_channel"}, {"APP_VER", "app_ver"}, {"NETWORK", "network"},
    {"ENGINE_VER", "engine_ver"}, {"ACTIVE_TIME", "active_time"}, {"REACH_UPDATE_TIME", "reach_update_time"},
    {"UPDATE_STATUS", "update_status"}, {"UPDATE_TIME", "update_time"}, {"USE_TIME", "use_time"},
    {"REACH_LOGIN_TIME", "reach_login_time"}, {"ACCOUNT_ID", "account_id"}, {"REACH_GAME_TIME", "reach_game_time"},
    {"OLD_ACCOUNTID", "old_accountid"}, {"LOAD_TIME_LONG", "load_time_long"}, {"SERVER", "server"}, {"ROLE_ID", "role_id"},
    {"ROLE_NAME", "role_name"}, {"TUTORIAL_ID", "tutorial_id"}, {"TUTORIAL_NAME", "tutorial_name"}, {"DETAILS", "details"},
    {"BEGIN_TIME", "begin_time"}, {"BEGIN_ROLE_LEVEL", "begin_role_level"}, {"END_ROLE_LEVEL", "end_role_level"},
    {"VIP_LEVEL", "vip_level"}, {"STEP_TYPE", "step_type"}, {"RES_DOWNSPEED", "res_downspeed"},
    {"RESIDUE_RESSIZE", "residue_ressize"}};

}  // namespace

// Everybody shares this object, and with it the answers that are already known.
QuenbyLog* QuenbyLog::get_instance() {
  HOTFIX_STATIC(get_instance);
  static const auto instance = make<QuenbyLog>();
  return instance;
}

std::string QuenbyLog::GetAcountID() { HOTFIX(GetAcountID); return GlobalValue::GetAccountId().value_or(""); }
std::string QuenbyLog::GetUid() {
  HOTFIX(GetUid);
  const std::string account = GetAcountID();
  // The first "@" counts: "ab12@x@y" gives "ab12", and "@x" gives an empty text.
  const auto end = account.find('@');
  return end == account.npos ? "" : account.substr(0, end);
}

std::string QuenbyLog::GetOsName() {
  HOTFIX(GetOsName);
  return systemFacts.platform == RunningPlatform::Android  ? "android"
         : systemFacts.platform == RunningPlatform::IPhone ? "ios"
                                                           : "pc";
}

std::string QuenbyLog::GetDeviceModel() {
  HOTFIX(GetDeviceModel);
  return known(model_, [] {
    std::string model = "pc";
    if (systemFacts.platform == RunningPlatform::Android) {
      // The two "#" are there even if parts are missing. With nothing but the model "X1" known,
      // the text is "#X1#", which isn't empty and is therefore kept.
      model = ask("getMobileManufacturer") + "#" + ask("getMobileModel") + "#" + ask("getCpu");
      if (model == "##") return std::string();  // the SDK has no answer yet
    }
    if (systemFacts.platform == RunningPlatform::IPhone) model = DeviceFacts::GetiOSDeviceModelName();
    // Runs while the model is still being looked for. Once it is kept, later calls don't log it.
    ClientLog::Instance->LogEx(" GetDeviceModel = " + model);
    return model;
  });
}
std::string QuenbyLog::GetOsVer() { HOTFIX(GetOsVer); return known(systemVersion_, "getMobileVersion"); }
std::string QuenbyLog::GetMac() { HOTFIX(GetMac); return known(mac_, "getMacAddress"); }
// Returns the phone's answer to this question as it comes, without turning it into an operator's
// name.
std::string QuenbyLog::GetNetworkISP() { HOTFIX(GetNetworkISP); return known(operator_, "getMobileIMSI"); }
std::string QuenbyLog::GetIsRoot() {
  HOTFIX(GetIsRoot);
  return known(rooted_, [] {
    const std::string rooted = ask("getRoot");
    // Logged when the phone is really asked, not when the kept answer is returned.
    ClientLog::Instance->Log("GetIsRoot:" + rooted);
    return rooted;
  });
}
std::int16_t QuenbyLog::GetIsRootInt() {
  HOTFIX(GetIsRootInt);
  std::string now;
  // The answer is remembered by GetIsRoot. Here known serves to catch a failure, and its local
  // text starts empty on each call. A text that isn't a number gives 0, so 0 can also mean that
  // nothing is known.
  return parseInteger<std::int16_t>(known(now, [this] { return GetIsRoot(); })).value_or(0);
}

std::string QuenbyLog::GetNetType() {
  HOTFIX(GetNetType);
  // The first kind of network found stays for the whole run: after "wifi", a change to carrier
  // data isn't seen. Without a network the text is empty, so the next call looks again.
  return known(network_, []() -> std::string {
    switch (reachability()) {
      // Outside this edition, carrier data of whatever generation is reported as "4g".
      case Reachability::CarrierData: return CommonDefines::isQuenbyAndroidVersion() ? ask("quenbyNettype") : "4g";
      case Reachability::LocalNetwork: return "wifi";
      default: return "";
    }
  });
}
std::string QuenbyLog::GetIp4() {
  HOTFIX(GetIp4);
  return known(ip4_, [] {
    // The address that ClientNetwork has stored is preferred, and the device's own lookup fills in
    // until there is one. Whichever is found first is kept.
    return ClientNetwork::MyOutNetIP.empty() ? IPManager::GetIP(ADDRESSFAM::IPv4) : ClientNetwork::MyOutNetIP;
  });
}
std::string QuenbyLog::GetIPV6() {
  HOTFIX(GetIPV6);
  // A local text instead of a member: the address is looked up on each call, and known just turns
  // a failure into an empty text.
  std::string now;
  return known(now, [] { return IPManager::GetIP(ADDRESSFAM::IPv6); });
}

std::int64_t QuenbyLog::ConvertDateTimeInt(DateTime time) {
  HOTFIX(ConvertDateTimeInt, time);
  return time.unixSeconds();
}
std::string QuenbyLog::GetTimeStamp() { HOTFIX(GetTimeStamp); return std::to_string(ConvertDateTimeInt(DateTime::now())); }
void QuenbyLog::SetBeforRechGameMainTime() {
  HOTFIX(SetBeforRechGameMainTime);
  // Whole seconds, the same unit as GetTimeStamp, so the two can be subtracted.
  m_beforRechGameMainTime = ConvertDateTimeInt(DateTime::now());
}

void QuenbyLog::SetProp(std::string pProp, std::string pValue) {
  HOTFIX(SetProp, pProp, pValue);
  m_propDic->set_Item(pProp, pValue);
}
std::string QuenbyLog::GetJsonStr(std::string pJson) { HOTFIX(GetJsonStr, pJson); return unescaped(pJson); }

MEMBERS(QuenbyLog) {
  return {READONLY(instance), METHOD(Send_Lomax), METHOD(Send_Performance), METHOD(GetAcountID), METHOD(GetUid),
          METHOD(GetOsName), METHOD(IsIPhoneHomeisLine), METHOD(GetDeviceModel), METHOD(GetOsVer), METHOD(GetMac),
          METHOD(GetNetworkISP), METHOD(GetIsRoot), METHOD(GetIsRootInt), METHOD(GetNetType), METHOD(GetIp4), METHOD(GetIPV6),
          METHOD(ConvertDateTimeInt), METHOD(GetTimeStamp), METHOD(SetBeforRechGameMainTime), METHOD(SetProp),
          METHOD(GetJsonStr), FIELD(Update_Time_Start), FIELD(Update_Time_End), FIELD(Guide_Time_Start), FIELD(Guide_Time_End),
          FIELD(Guide_Lv_Start), FIELD(Guide_Lv_End), HIDDEN_FIELD(m_source_adlog), HIDDEN_FIELD(m_source_quenby_p1),
          HIDDEN_FIELD(m_beforRechGameMainTime), HIDDEN_FIELD(m_bNeedSendActive), HIDDEN_FIELD(m_propDic), CONSTRUCTOR()};
}
// The record keys join the class separately from the members above.
static const Extension ofWords(classOf<QuenbyLog>(), [] { return words.members(); });

}  // namespace dance
