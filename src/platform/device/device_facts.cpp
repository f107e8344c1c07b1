/*
 * Answers questions about the device from the phone, the engine's own facts and the scripts'
 * settings. Tables of rows register the calls that need no code of their own, and the methods
 * below add what the others need. The two kept notch answers follow one order: mark the question
 * as answered, ask it, store a yes, then call makeRoom, which can read the stored answer. Since
 * later calls return early, makeRoom has to be installed before the first question, or its empty
 * default runs instead.
 */
#include "platform/device/device_facts.h"

#include "engine/system_facts.h"
#include "foundation/calls/script_calls.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/asset_path.h"
#include "foundation/text/culture.h"
#include "foundation/text/parse.h"
#include "platform/device/activity_calls.h"
#include "platform/device/game_report.h"

namespace dance {

namespace {

using namespace running_activity;
using DeviceCalls = PhoneCalls<DeviceFacts>;

// The fallback 0 is a std::int64_t because callers read the answer with as<std::int64_t>().
const DeviceCalls named(activity(sayCall), {{"GetFreeMemory", "GetFreeMemory", "", std::int64_t(0)},
                                            {"GetBundleId", "GetBundleId", "", ""}});
// Runs as the before hook, so "getDiskFilesDir 1" and "getDiskFilesDir 2" are both logged ahead of
// the call.
void sayTwice(const PhoneRequest& call) {
  for (auto* time : {" 1", " 2"}) ClientLog::Instance->Log(call.method + time);
}
const DeviceCalls folders(activity(sayCall, sayTwice), {{"getDiskFilesDir", "getDiskFilesDir", "", ""}});
// Start-up only stores the function, and the phone is asked when it is called. The variable is
// there to make the assignment run.
[[maybe_unused]] const bool tellsFolder =
    (AssetPath::phoneFolder = [] { return callPhone<DeviceFacts>("getDiskFilesDir").toText(); }, true);
const DeviceCalls clipboard(activity(sayWhy), {{"CopyTextToClipboard", "CopyTextToClipboard", "T"},
                                               {"GetTextFromClipboard", "GetTextFromClipboard", "", ""}});
// The log lines carry the phone's name for the method, so they say "reboot" and not
// "ReBootApplication".
const DeviceCalls restart(activity(sayCall, announce), {{"ReBootApplication", "reboot"}});

// Calls for other platforms, with fixed answers here. Scripts may replace them, for example to show the message box.
const DeviceCalls elsewhere({}, {{"PopupMessageBox", "", "TTT"},
                                 {"GetNetworkPermission", "", "", true},
                                 {"GetiOSDeviceModelString", "", "", ""},
                                 {"SetFileAttributeSkipBackupiOS", "", "T"}});

}  // namespace

int DeviceFacts::GetTotalMemory() {
  HOTFIX_STATIC(GetTotalMemory);
  return systemFacts.memoryMegabytes * 1024;
}

// ---- which device it is

std::string DeviceFacts::GetAndroidDeviceBrand() {
  HOTFIX_STATIC(GetAndroidDeviceBrand);
  // timesListed compares letter case exactly and its list is in lower case, so the phone's
  // spelling is lowered first.
  return culture::lower(callPhone<GameReport>("GetDeviceBrand").as<std::string>());
}

std::string DeviceFacts::GetAndroidDeviceModel() {
  HOTFIX_STATIC(GetAndroidDeviceModel);
  return culture::lower(callPhone<GameReport>("GetDeviceModel").as<std::string>());
}

// The brand must be equal, while the model only has to contain the entry's second part. With the
// list "acme&#x1,acme&#x2", the brand "acme" and the model "x10", the first entry counts and the
// second doesn't, so the result is 1. An empty list gives 0.
int DeviceFacts::timesListed(std::string_view setting, const std::string& brand, const std::string& model) {
  std::string devices;
  ScriptCalls::CSCallLuaAs<std::string>("GetDataLoader", "GetDefaultIniString", false, devices,
                                        {"syssettings", setting, ""});
  constexpr std::string_view between = "&#";
  int times = 0;
  for (std::size_t at = 0; at < devices.size();) {
    // The last entry has no comma after it: find gives npos, min turns that into the list's end,
    // and the next position ends the loop.
    const std::size_t end = std::min(devices.find(',', at), devices.size());
    const std::string entry = devices.substr(at, end - at);
    at = end + 1;
    const auto middle = entry.find(between);
    // An entry must hold the separator exactly once. Others are skipped without a message.
    if (middle == entry.npos || entry.find(between, middle + between.size()) != entry.npos) continue;
    times += entry.substr(0, middle) == brand && model.find(entry.substr(middle + between.size())) != model.npos;
  }
  return times;
}

std::string DeviceFacts::GetDeviceModelNameByDeviceString(std::string text) {
  HOTFIX_STATIC(GetDeviceModelNameByDeviceString, text);
  const auto results = ScriptCalls::CSCallLua("PlatformControl", "GetDeviceModelNameByDeviceString", true, {text});
  return results && !results->empty() ? results->front().toText() : "";
}

std::string DeviceFacts::GetiOSDeviceModelName() {
  HOTFIX_STATIC(GetiOSDeviceModelName);
  if (m_szDeviceModelName.empty()) m_szDeviceModelName = "iOSUnknown";
  return m_szDeviceModelName;
}

// ---- the notch. makeRoom asks these questions again, so each is marked as answered first.

bool DeviceFacts::IsAndroidAlign() {
  HOTFIX_STATIC(IsAndroidAlign);
  // A failure counts as an answer too: it is logged once, and later calls return the stored false
  // without trying again.
  if (std::exchange(isInitAndroidDeviceInfo, true)) return isAndroidAlign;
  try {
    const std::string brand = GetAndroidDeviceBrand(), model = GetAndroidDeviceModel();
    ClientLog::Instance->LogErrorEx("AndroidDeviceBrand:" + brand + ":" + model);
    isAndroidAlign = timesListed("AndroidUIAlign", brand, model) > 0;
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError("IsAndroidAlign:" + std::string(failure.what()));
  }
  // This stands outside the try block, so an exception from makeRoom reaches the caller.
  if (isAndroidAlign) makeRoom();
  return isAndroidAlign;
}

bool DeviceFacts::IsAutoAndroidAlign() {
  HOTFIX_STATIC(IsAutoAndroidAlign);
  if (std::exchange(isInitAutoAndroidDeviceInfo, true)) return isAutoAndroidAlign;
  try {
    if (GetAndroidDeviceisAlign()) {
      // Stored before makeRoom, so that a nested question already gets true. A no from the device
      // stores nothing, which leaves a value that AndroidSendEngineIsAlign set earlier.
      isAutoAndroidAlign = true;
      makeRoom();
    }
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError("isAutoAndroidAlign:" + std::string(failure.what()));
  }
  return isAutoAndroidAlign;
}

bool DeviceFacts::GetAndroidDeviceisAlign() {
  HOTFIX_STATIC(GetAndroidDeviceisAlign);
  ClientLog::Instance->LogError("调用GetAndroidDeviceisAlign");
  const Any answer = callPhone<GameReport>("GetDeviceIsAlign");
  ClientLog::Instance->LogError("调用m_align ： " + answer.toText());
  return answer.as<bool>();
}

void DeviceFacts::AndroidSendEngineIsAlign(std::string isAlign) {
  HOTFIX_STATIC(AndroidSendEngineIsAlign, isAlign);
  const auto told = parseInteger<int>(isAlign);
  if (!told) throw std::invalid_argument("\"" + isAlign + "\" does not say whether there is a notch");
  // "0" stores false and "2" stores true. The question isn't marked as answered here, so the first
  // IsAutoAndroidAlign still asks the device.
  isAutoAndroidAlign = *told != 0;
  ClientLog::Instance->LogError(Any(isAutoAndroidAlign));
}

MemberList DeviceFacts::members() {
  return {METHOD(GetTotalMemory), METHOD(GetIPv6), METHOD(GetAndroidDeviceBrand), METHOD(GetAndroidDeviceModel),
          METHOD(GetDeviceModelNameByDeviceString), METHOD(GetiOSDeviceModelName), METHOD(IsiPhoneXAlign),
          METHOD(IsAndroidAlign), METHOD(IsAutoAndroidAlign), METHOD(GetAndroidDeviceisAlign),
          METHOD(AndroidSendEngineIsAlign), FIELD(isAutoAndroidAlign), HIDDEN_FIELD(isInitAndroidDeviceInfo),
          HIDDEN_FIELD(isAndroidAlign), HIDDEN_FIELD(isInitAutoAndroidDeviceInfo), HIDDEN_FIELD(m_szDeviceModelName),
          FIELD(mSendToketen), FIELD(mCanSendToken), FIELD(m_fSendTokenTime), FIELD(m_fSendProcessTime),
          FIELD(m_fSendCheckTime), FIELD(m_iTrySendToken)};
}

}  // namespace dance
