/*
 * Connects callers to the app's support class on the phone, mostly through rows and with little
 * code. Questions, permission checks and the clipboard order all go through the carriers table,
 * which names the Java class and how to get its object. They differ in what happens around a call:
 * questions fail silently and give their fallback, while the clipboard order logs its length
 * before and its failure after. Requesting a permission takes another way and goes to the scripts.
 */
#include "platform/device/game_report.h"

#include "foundation/calls/script_calls.h"
#include "foundation/log/client_log.h"

namespace dance {

namespace {

// The rows through which the calls below reach the phone. Scripts don't see them until they have replaced something in this
// class.
const PhoneCalls<GameReport> carriers({.javaClass = ".GameReport", .object = "getInstance"},
                                      {{"CallAndroidAPI", "", "ML"},
                                       {"CallAndroidAPI", "", "ML", false},
                                       {"CallAndroidAPI", "", "ML", 0},
                                       {"CallAndroidAPI", "", "ML", std::nullopt}},
                                      false);

}  // namespace

// constinit gives this its value before dynamic initialisation starts, so tables can use it in
// whatever order they are built. It holds only the address of carriers, which is valid that early.
constinit const PhoneSide GameReport::questions{.failed = [](auto&, auto&) {}, .through = &carriers};

namespace {

using SupportCalls = PhoneCalls<GameReport>;

// The type of each fallback matters to callers: GetDeviceIsAlign falls back to false, so
// as<bool>() still finds a bool, and std::nullopt stands for a missing text.
const SupportCalls facts(GameReport::questions, {{"GetMacAddr", "getMAC", "", std::nullopt},
                                                 {"GetDeviceNotchHeight", "getNotchHeight", "", 0},
                                                 {"GetDeviceIsAlign", "getisAutoAlign", "", false},
                                                 {"GetDeviceBrand", "getDeviceBrand", "", std::nullopt},
                                                 {"GetDeviceModel", "getDeviceModel", "", std::nullopt},
                                                 {"GetDeviceVersion", "getDeviceVersion", "", std::nullopt},
                                                 {"GetDeviceType", "getDeviceType", "", std::nullopt},
                                                 {"GetRunningAppProcesses", "getAndroidProcess", "", std::nullopt},
                                                 {"GetCpu", "getCpu", "", std::nullopt},
                                                 {"getCurrAudioMode", "getCurrAudioMode", "", std::nullopt},
                                                 {"GetClipBoardContent", "getClipBoardContent", "", std::nullopt}});
// The fallback false means that a permission counts as not granted when the phone can't answer.
const SupportCalls permissions(
    GameReport::questions,
    {{"HasUserAuthorization", "hasUserAuthorization", "T", false},
     {"ShouldShowRequestPermissionRationale", "shouldShowRequestPermissionRationale", "T", false}});

/// What players copy stays out of the log.
void sayLength(const PhoneRequest& copying) {
  // Reads the first argument without a check, so this hook suits only rows that take at least one.
  // The length is in bytes: "é" counts as 2 in UTF-8.
  const std::size_t length = copying.arguments->items[0].toText().size();
  ClientLog::Instance->Log("SetClipBoardContent:" + std::to_string(length) + " bytes");
}
void sayFailure(const PhoneRequest&, const std::string& why) {
  ClientLog::Instance->LogError("调用报错 ：" + why);
}
// Has a side of its own because questions would drop the failure without a log line.
const SupportCalls orders({.before = sayLength, .failed = sayFailure, .through = &carriers},
                          {{"SetClipBoardContent", "copyTextToClipboard", "T"}});

// Calls for other platforms, with fixed answers here, and reports that are left to scripts.
const SupportCalls unsupported({}, {{"GetIDFA", "", "", "idfa"},
                                    {"GetDetailDeviceType", "", "", "iosunknow"},
                                    {"GetOpenUDID", "", "", "unknow"},
                                    {"IOSAppRate", "", "", false},
                                    {"ReportGameInfo", "", "TTT"},
                                    {"ReportLoginInfo", "", "TTTT"},
                                    {"ReportUMTrackOnStart"}});

}  // namespace

void GameReport::RequestUserAuthorization(std::string permission) {
  HOTFIX_STATIC(RequestUserAuthorization, permission);
  // Returns nothing about the player's decision, so callers have to check the permission again
  // later.
  ScriptCalls::CSCallLua("GetAndroidPermissionGranter", "ShowPermissionMsgBox", true, {permission});
}

MEMBERS(GameReport) { return {METHOD(RequestUserAuthorization), HOST_CONSTRUCTOR}; }

}  // namespace dance
