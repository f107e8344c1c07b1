// For scripts that replace BrovaLog's ReportDot: makes a record of the device, and sends it to the maker's collector. All of
// these functions are methods of BrovaLog:
//
//   Host.replace(Host.BrovaLog, 'ReportDot', function(log, mark, param)
//     local record = log:InitClientStartParam()
//     record:set_Item('dot_id', mark)
//     log:HttpPostReportDot(record:ToJson())
//   end)
#include "engine/binding/constants.h"
#include "engine/version.h"
#include "foundation/log/client_log.h"
#include "foundation/switches/common_defines.h"
#include "foundation/text/json_data.h"
#include "net/http/http_util.h"
#include "platform/device/device_facts.h"
#include "platform/device/game_report.h"
#include "platform/reports/brova_log.h"
#include "platform/sdk/publisher/channel_sdk.h"
#include "services/reports/quenby_log.h"

namespace dance {

namespace {

// Defined ahead of startWords, which copies both while the program starts. They also fill
// "project" and "source" in each record.
const std::string_view gameCode = build_settings::publisherGameCode, source = "quenby_p1";

// Static functions that take the log as their first parameter, which is how they can serve as
// methods of BrovaLog. They keep no state: several facts come from QuenbyLog, which remembers its
// answers.
struct ClientStart {
  CLASS(ClientStart, void)
 public:
  static Shared<JsonData> InitClientStartParam(BrovaLog* log);
  /// Adds what every record has.
  static Shared<JsonData> InitDefaultParam(BrovaLog* log, Shared<JsonData> prarmJson);

  static void HttpPostReportDot(BrovaLog* log, std::string param);
  /// The collector's reply is ignored.
  static void RealHttpPostReportDot(BrovaLog* log, std::string param);

  static std::string GetDeviceModel(BrovaLog* log);
  static std::string GetOsName(BrovaLog* log) { HOTFIX_STATIC(GetOsName, log); return facts().GetOsName(); }
  // Asks the phone on each call, unlike QuenbyLog::GetOsVer, which puts another question and keeps
  // the answer.
  static std::string GetOsVer(BrovaLog* log) {
    HOTFIX_STATIC(GetOsVer, log);
    return callPhone<GameReport>("GetDeviceVersion").as<std::string>();
  }
  static std::string GetUdid(BrovaLog* log) { HOTFIX_STATIC(GetUdid, log); return ChannelSdkController::SDK_GetUdid(); }
  static std::string GetIp4(BrovaLog* log) { HOTFIX_STATIC(GetIp4, log); return facts().GetIp4(); }
  static std::string GetIPV6(BrovaLog* log) { HOTFIX_STATIC(GetIPV6, log); return facts().GetIPV6(); }
  static std::string GetNetType(BrovaLog* log) { HOTFIX_STATIC(GetNetType, log); return facts().GetNetType(); }
  static std::int64_t ConvertDateTimeInt(BrovaLog* log, DateTime time) {
    HOTFIX_STATIC(ConvertDateTimeInt, log, time);
    return time.unixSeconds();
  }
  // Goes through this struct's own ConvertDateTimeInt, so a script that replaces that function
  // changes the time stamps too.
  static std::string GetTimeStamp(BrovaLog* log) {
    HOTFIX_STATIC(GetTimeStamp, log);
    return std::to_string(ConvertDateTimeInt(log, DateTime::now()));
  }
  static std::string GetJsonStr(BrovaLog* log, std::string pJson) {
    HOTFIX_STATIC(GetJsonStr, log, pJson);
    return facts().GetJsonStr(pJson);
  }

 private:
  // The reference stays valid because get_instance holds the object in a static variable.
  static QuenbyLog& facts() { return *QuenbyLog::get_instance(); }
};

// Separate from QuenbyLog::GetDeviceModel: the answer isn't joined from several parts, and isn't
// kept here.
std::string ClientStart::GetDeviceModel(BrovaLog* log) {
  HOTFIX_STATIC(GetDeviceModel, log);
  switch (systemFacts.platform) {
    case RunningPlatform::Android: return DeviceFacts::GetAndroidDeviceModel();
    case RunningPlatform::IPhone: return callPhone<DeviceFacts>("GetiOSDeviceModelString").toText();
    default: return "pc";
  }
}

// The record starts with its type alone. Scripts add what is special to their report, such as
// dot_id, to the result.
Shared<JsonData> ClientStart::InitClientStartParam(BrovaLog* log) {
  HOTFIX_STATIC(InitClientStartParam, log);
  return InitDefaultParam(log, make<JsonData>(JsonData::Members{{"type", "ClientStart"}}));
}

// Changes the given record and returns the same one, which must not be null. Members that the
// caller has set under one of these names are set anew, so values of one's own belong after this
// call.
Shared<JsonData> ClientStart::InitDefaultParam(BrovaLog* log, Shared<JsonData> prarmJson) {
  HOTFIX_STATIC(InitDefaultParam, log, prarmJson);
  // The whole list is built before the record is touched. If one of the questions throws, the
  // record is still as the caller passed it.
  const std::pair<const char*, std::string> members[] = {
      {"project", std::string(gameCode)},
      {"source", std::string(source)},
      {"ip", GetIp4(log)},
      {"ipv6", GetIPV6(log)},
      {"device_model", GetDeviceModel(log)},
      {"os_name", GetOsName(log)},
      {"os_ver", GetOsVer(log)},
      {"mac_addr", present(log).deviceMacAddress},
      {"udid", GetUdid(log)},
      {"brova_udid", ChannelSdkController::GetIOSUdid()},
      {"app_channel", callPhone<ChannelSdkController>("quenby_getAppChannel").toText()},
      {"app_ver", CommonHeader::get_PUBLISH_VERSION_BUILD()},
      {"network", GetNetType(log)},
      {"engine_ver", std::string(engineVersion)},
      {"gateway_ver", CommonHeader::get_LoginVersion()},
      {"logTime", GetTimeStamp(log)}};
  // Each value goes in as text, the time included: second 1700000000 becomes "1700000000", not a
  // number.
  for (auto& [name, value] : members) prarmJson->set_Item(name, value);
  return prarmJson;
}

void ClientStart::HttpPostReportDot(BrovaLog* log, std::string param) {
  HOTFIX_STATIC(HttpPostReportDot, log, param);
  // The switch is looked at here and not in RealHttpPostReportDot, so a script that calls the
  // latter directly sends regardless of it.
  if (BrovaLog::m_NeedOpenNotice) RealHttpPostReportDot(log, param);
}

void ClientStart::RealHttpPostReportDot(BrovaLog* log, std::string param) {
  HOTFIX_STATIC(RealHttpPostReportDot, log, param);
  if (BrovaLog::m_ReportURL.empty()) return;  // this build has no collector
  const auto request = make<HttpInterface>(BrovaLog::m_ReportURL);
  request->set_Method("POST");
  request->set_Timeout(10000);
  request->set_ContentType("application/json;charset=UTF-8");
  // Counts bytes, not characters: an "é" in UTF-8 adds two. It has to match what is written to the
  // stream below.
  request->set_ContentLength(std::int64_t(param.size()));
  try {
    // Without a stream there is nowhere to put the body, so the report is dropped without a
    // request.
    const auto body = request->GetRequestStream();
    if (!body) return;
    body->Write(param);
    // Sent after the body is complete. A failure up to here is logged and goes no further, so a
    // lost report doesn't stop the script that made it.
    HttpUtil::Instance->RequestUrl(request, {}, true);
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(failure.what());
  }
}

/// The keys of the collector's records.
const Constants startWords{
    {"TABLE_NAME", "table_name"}, {"DOT_ID", "dot_id"}, {"PARAM", "param"}, {"LOG_TIME", "logTime"}, {"PROJECT", "project"},
    {"SOURCE", "source"}, {"TYPE", "type"}, {"IP", "ip"}, {"IPV6", "ipv6"}, {"DEVICE_MODEL", "device_model"},
    {"OS_NAME", "os_name"}, {"OS_VER", "os_ver"}, {"MAC_ADDR", "mac_addr"}, {"UDID", "udid"}, {"BROVA_UDID", "brova_udid"},
    {"APP_CHANNEL", "app_channel"}, {"APP_VER", "app_ver"}, {"NETWORK", "network"}, {"ENGINE_VER", "engine_ver"},
    {"GATEWAY_VER", "gateway_ver"}, {"mJF_GAMEID", gameCode}, {"mSource", source}};

MemberList ClientStart::members() {
  return {METHOD(InitClientStartParam), METHOD(InitDefaultParam), METHOD(HttpPostReportDot), METHOD(RealHttpPostReportDot),
          METHOD(GetDeviceModel), METHOD(GetOsName), METHOD(GetOsVer), METHOD(GetUdid), METHOD(GetIp4), METHOD(GetIPV6),
          METHOD(GetNetType), METHOD(GetTimeStamp), METHOD(GetJsonStr), HIDDEN(ConvertDateTimeInt)};
}
// Nothing refers to these two objects again: constructing them is what adds the functions and the
// key names to BrovaLog's class.
const Extension ofMarks(classOf<BrovaLog>(), &ClientStart::members);
const Extension ofStartWords(classOf<BrovaLog>(), [] { return startWords.members(); });

}  // namespace
}  // namespace dance
