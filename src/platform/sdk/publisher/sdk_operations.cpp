// The calls to the publisher's SDK that only pass their arguments on. Except in the last two tables, the default at the end of
// a row is only returned when a script has replaced the row that carries the call (see sides.cpp), and that replacement fails.
// Without the SDK, such a call returns nothing, 0, false or no text.
#include "platform/android_host.h"
#include "platform/sdk/publisher/channel_sdk.h"
#include "platform/sdk/publisher/sides.h"

namespace dance::publisher {

namespace {

using SdkCalls = PhoneCalls<ChannelSdkController>;

const SdkCalls setUp(facade, {{"quenby_setDebugMode", "setDebugMode", "B"}});
const SdkCalls receiver(facadeClass, {{"quenby_setCallbackModule", "setCallbackModule", "T"}});

const SdkCalls account(facade, {{"quenby_quenbyLogin", "quenbyLogin"},
                                {"quenby_quenbyLogout", "quenbyLogout"},
                                {"quenby_quenbyGuestBind", "quenbyGuestBind"},
                                {"quenby_hasLogin", "hasLogin", "", true},
                                {"quenby_getAuthType", "getAuthType", "", 1},
                                {"quenby_quenbyGameLoginSuccess", "quenbyGameLoginSuccess"},
                                {"quenby_quenbyAntiAddiction", "quenbyAntiAddiction", "T"},
                                {"quenby_quenbyDoSdkRealNameRegister", "quenbyDoSdkRealNameRegister"},
                                {"quenby_quenbyUpLoadUserInfo", "quenbyUpLoadUserInfo"},
                                {"quenby_setUserInfo", "setUserInfo", "TT"},
                                {"quenby_getUserInfo", "getUserInfo", "T", ""},
                                {"quenby_exit", "exit"}});

const SdkCalls properties(facade, {{"quenby_getPropStr", "getPropStr", "T", "propStr"},
                                   {"quenby_setPropStr", "setPropStr", "TT"},
                                   {"quenby_setPropInt", "setPropInt", "TI"},
                                   {"quenby_resetCommonProp", "resetCommonProp"},
                                   {"quenby_hasFeature", "hasFeature", "T", false},
                                   {"quenby_getChannel", "getChannel", "", "channel"},
                                   {"quenby_getPlatform", "getPlatform", "", "platform"},
                                   {"quenby_getAppChannel", "getAppChannel", "", "appchannel"},
                                   {"quenby_getUdid", "getUdid", "", "udid"},
                                   {"quenby_getSDKVersion", "getSDKVersion", "T", "sdkVersion"},
                                   {"quenby_getChannelByImsi", "getChannelByImsi", "", ""},
                                   {"quenby_getPayChannel", "getPayChannel", "", ""},
                                   {"quenby_getPayChannelByPid", "getPayChannelByPid", "T", ""}});

const SdkCalls views(facade, {{"quenby_quenbyOpenManager", "quenbyOpenManager"},
                              {"quenby_quenbySetFloatBtnVisible", "quenbySetFloatBtnVisible", "B"},
                              {"quenby_quenbyOpenPauseView", "quenbyOpenPauseView"},
                              {"quenby_quenbyOpenExitView", "quenbyOpenExitView"},
                              {"quenby_quenbyOpenWebView", "quenbyOpenWebView", "T"},
                              {"quenby_quenbyShowWeb", "quenbyShowWeb", "T"},
                              {"quenby_quenbyShowCompactView", "quenbyShowCompactView", "B"},
                              {"quenby_quenbyShowDaren", "quenbyShowDaren"},
                              {"quenby_quenbyIsDarenUpdated", "quenbyIsDarenUpdated"}});

const SdkCalls social(facade, {{"quenby_quenbyApplyFriend", "quenbyApplyFriend", "T"},
                               {"quenby_quenbyQueryFriendList", "quenbyQueryFriendList"},
                               {"quenby_quenbyQueryAvailablesInvitees", "quenbyQueryAvailablesInvitees"},
                               {"quenby_quenbyQueryMyAccount", "quenbyQueryMyAccount"},
                               {"quenby_quenbyUpdateRank", "quenbyUpdateRank", "TD"},
                               {"quenby_quenbyHasPlatform", "quenbyHasPlatform", "T", false}});

const SdkCalls events(facade, {{"quenby_quenbyCollectEvent", "quenbyCollectEvent", "T"},
                               {"quenby_handleOnPause", "handleOnPause"},
                               {"quenby_handleOnResume", "handleOnResume"}});

const SdkCalls ofManager(manager, {{"quenby_getPropStrFromSdkMgr", "getPropStr", "T", ""},
                                   {"quenby_quenbyExtendFunc", "quenbyExtendFunc", "T"}});

const SdkCalls ofPlugIn(plugIn, {{"quenby_init", "init"},
                                 {"quenby_quenbyRealnameVerify", "quenbyOpenRealnameVerify"},
                                 {"quenby_getsysinfo", "getSysInfo", "T", ""},
                                 {"quenby_GetCompactResult", "GetCompactResult"},
                                 {"quenby_clientLog", "Lomax", "T"},
                                 {"quenby_setClipBoard", "CopyTextToClipboard", "T"}});

const SdkCalls announced(announcing(plugIn), {{"quenby_quenbyOpenGMView", "quenbyOpenGMView", "T"}});

const SdkCalls ofActivity({.javaClass = android_host::player, .object = "currentActivity", .failed = sayFailure},
                          {{"quenby_getPushToken", "getPushRegID", "", ""}});

// Calls that this platform has no use for. Scripts may replace them.
const SdkCalls unused({}, {{"quenby_setSdk", "", "T"},
                           {"quenby_quenbyQuerySkuDetails", "", "T"},
                           {"quenby_startFerrow"},
                           {"quenby_setFerrowUserInfo"},
                           {"quenby_postScriptDump", "", "TT", "ok"},
                           {"quenby_postMessage", "", "TT", "ok"},
                           {"GetIOSIDFA", "", "", ""},
                           {"GetSHA1_IOSIDFA", "", "", ""},
                           {"reportException", "", "TT"},
                           {"initExceptionHandler"},
                           {"setTestAddr", "", "B"}});

}  // namespace
}  // namespace dance::publisher
