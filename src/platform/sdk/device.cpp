/*
 * Answers scripts' questions about the device. Total memory comes from systemFacts, the rest from
 * Java: askActivity() serves the methods of PlatformControl and turns an exception into a log line
 * and an empty Any, which the caller then converts. GameReport asks a class of its own and reports
 * failure as nullopt, without a log line.
 */
#include "platform/sdk/device.h"

#include "engine/system_facts.h"
#include "foundation/log/client_log.h"
#include "foundation/switches/common_defines.h"
#include "platform/android_host.h"

namespace dance {

namespace {
/// A failure is a log line, with the words before it, and nothing as the answer.
Any askActivity(std::string_view method, std::string_view complaint, const AnyList& arguments = {}) {
  try {
    return android_host::call("com.brova.music.MainActivity", method, arguments);
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(std::string(complaint) + failure.what());
    return {};
  }
}
}  // namespace

int PlatformControl::GetTotalMemory() {
  HOTFIX_STATIC(GetTotalMemory);
  // From MiB to KiB: 4096 gives 4194304. The int holds the result up to 2097151 MiB.
  return systemFacts.memoryMegabytes * 1024;
}

std::int64_t PlatformControl::GetFreeMemory() {
  HOTFIX_STATIC(GetFreeMemory);
  return askActivity("GetFreeMemory", "GetFreeMemory error ! ").as<std::int64_t>();
}

void PlatformControl::CopyTextToClipboard(std::string szDeviceString) {
  HOTFIX_STATIC(CopyTextToClipboard, szDeviceString);
  // With no words of its own before it, a failure is logged as the exception's text alone.
  askActivity("CopyTextToClipboard", "", {szDeviceString});
}

std::string PlatformControl::getDiskFilesDir() {
  HOTFIX_STATIC(getDiskFilesDir);
  return askActivity("getDiskFilesDir", "getDiskFilesDir error ! ").toText();
}

std::optional<std::string> GameReport::GetDeviceVersion() {
  HOTFIX_STATIC(GetDeviceVersion);
  try {
    // The class name is put together at run time from the activity's package; getInstance then
    // yields the object to ask.
    const Any report = android_host::call(CommonHeader::get_ACTIVITY_PACKAGE_NAME() + ".GameReport", "getInstance");
    return android_host::call(report.object<android_host::JavaObject>(), "getDeviceVersion").toText();
  } catch (const std::exception&) {
    return std::nullopt;
  }
}

MEMBERS(PlatformControl) {
  return {METHOD(IsiPhoneXAlign), METHOD(IsAndroidAlign), METHOD(IsAutoAndroidAlign), METHOD(GetAndroidDeviceBrand), METHOD(GetAndroidDeviceModel),
          HOST_CONSTRUCTOR, METHOD(PopupMessageBox), METHOD(GetTotalMemory), METHOD(GetFreeMemory), METHOD(CopyTextToClipboard),
          METHOD(getDiskFilesDir), METHOD(GetIPv6)};
}
MEMBERS(GameReport) { return {HOST_CONSTRUCTOR, METHOD(GetDeviceVersion)}; }

}  // namespace dance
