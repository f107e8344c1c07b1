// The words that the publisher's SDK knows, for the scripts that talk to it.
#include "engine/binding/constants.h"

namespace dance {

/// Scripts find the SDK's own classes under this name.
struct Pavis {
  CLASS(Pavis, void)
 public:
  class ConstProp : public Object {
    CLASS(ConstProp, Object)
   public:
    ConstProp() { HOTFIX_NEW(); }
  };
};
MEMBERS(Pavis) { return {}; }

static const Constants vocabulary{
    "SDK_NAME", "CPID", "USER_ID", "MERUHANT_ID", "APP_URL_SCHEME", "APP_NAME", "APPID", "APP_KEY", "APP_SECRET",
    "SERVER_ID", "SCR_ORIENTATION", "PAY_CB_URL", "PAY_CB_URL_DEBUG", "SDK_UPDATE_CHECK_STRICT", "APP_CHANNEL",
    "LOGIN_STAT", "DEVICE_ID", "USR_NAME", "SESSION", "SAUTH_STR", "SAUTH_JSON", "GAME_UID", "GAME_NAME", "TIMESTAMP",
    "REFRESH_TOKEN", "MODE_HAS_GUEST", "MODE_USE_IAP", "GAME_ENGINE", "ENABLE_EXLOGIN_GUEST", "ENABLE_EXLOGIN_WEIBO",
    "USERINFO_UID", "USERINFO_NAME", "USERINFO_GRADE", "USERINFO_HOSTID", "PAVIS_LOGIN_JSON", "USERINFO_HOSTNAME",
    "USERINFO_ROLE_TYPE_ID", "USERINFO_ROLE_TYPE_NAME", "USERINFO_ROLE_CTIME", "USERINFO_ROLE_LEVELMTIME",
    "USERINFO_MENPAI_ID", "USERINFO_MENPAI_NAME", "USERINFO_CAPABILITY", "USERINFO_REGION_ID", "USERINFO_REGION_NAME",
    "USERINFO_REGION", "USERINFO_BALANCE", "USERINFO_VIP", "USERINFO_STAGE", "USERINFO_STAGE_ENTER_SERVER",
    "USERINFO_STAGE_CREATE_ROLE", "USERINFO_STAGE_LEVEL_UP", "USERINFO_STAGE_START_INSTANCE", "USERINFO_ORG",
    "USERINFO_GANG_ID", "USERINFO_GANG_NAME", "USERINFO_DATATYPE", "IS_ANTI_ADDICTION", "FORUM_URL", "FORUM_TITLE",
    "ORIGIN_GUEST_UID", "JF_GAMEID", "JF_OPEN_LOG_URL", "JF_PAY_LOG_URL", "JF_LOG_KEY", "QUENBY_COMPACT_URL",
    "PAVIS_JF_GAS3_URL", "FLOAT_BTN_POS", "QUERY_RANK_LIMIT", "PAYTYPE", "PAYCODE", "GAME_INNER_SWITCH_USER", "CPCODE",
    "CREATE_ROLE", "N_SDK_CHANNEL", "N_SDK_UID", "LISTENER_CB_GL", "LISTENER_CB_UI", "FEATURE_HAS_REALNAME_DIALOG",
    "EXTRA_DATA",
    {"S_NOT_LOGIN_SESSION", "not_login"}, {"INVALID_DEVICE_ID", "unknown_device"}, {"INVALID_UID", ""},
    {"PSEUDO_UID", "0"}, {"UID", "UIN"}, {"FULL_UID", "FULL_UIN"}, {"MODE_HAS_LOGOUT", "FEATURE_HAS_LOGOUT"},
    {"MODE_HASLOGOUT", "FEATURE_HAS_LOGOUT"}, {"MODE_HAS_MANAGER", "FEATURE_HAS_MANAGER"},
    {"MODE_HAS_PAUSE_VIEW", "FEATURE_HAS_PAUSE_VIEW"}, {"MODE_NEED_UNITED_LOGIN", "FEATURE_NEED_UNITED_LOGIN"},
    {"MODE_EXIT_VIEW", "FEATURE_EXIT_VIEW"}, {"USERINFO_STAGE_FINISH_INSTANCE", "USETINFO_STAGE_FINISH_INSTANCE"},
    {"USERINFO_STAGE_VIP_LEVEL_UP", "USETINFO_STAGE_VIP_LEVEL_UP"}, {"USERINFO_GANG_LEVEL", "USERINFO_GAND_LEVEL"},
    {"USERINFO_GANG_LEADER", "USERINFO_GAND_LEADER"}, {"CURRENCY", "currency"}, {"RATE", "rate"},
    {"APP_DATA", "app_data"}, {"SPLASH_COLOR", "splash_color"}, {"ANDROID_REAL_NAME_VERIFIED", "REAL_NAME_VERIFIED"},
    {"IOS_REAL_NAME_VERIFIED", "QUENBY_REAL_NAME_VERIFIED"}, {"SHOW_REALNAMEDIALOG", "showRealnameDialog"},
    {"CALLBACKTYPE_OnFinishInit", "OnFinishInit"}, {"CALLBACKTYPE_OnLoginDone", "OnLoginDone"},
    {"CALLBACKTYPE_OnLeaveSdk", "OnLeaveSdk"}, {"CALLBACKTYPE_OnOrderCheck", "OnOrderCheck"},
    {"CALLBACKTYPE_OnContinue", "OnContinue"}, {"CALLBACKTYPE_OnExitView", "OnExitView"},
    {"CALLBACKTYPE_OnQueryFriendList", "OnQueryFriendList"},
    {"CALLBACKTYPE_OnQueryAvailablesInvitees", "OnQueryAvailablesInvitees"},
    {"CALLBACKTYPE_OnQueryMyAccount", "OnQueryMyAccount"}, {"CALLBACKTYPE_OnApplyFriend", "OnApplyFriend"},
    {"CALLBACKTYPE_OnIsDarenUpdated", "OnIsDarenUpdated"}, {"CALLBACKTYPE_OnQueryRank", "OnQueryRank"},
    {"CALLBACKTYPE_OnShare", "OnShare"}, {"CALLBACKTYPE_OnReceivedNotification", "OnReceivedNotification"},
    {"CALLBACKTYPE_OnRealNameVerify", "OnRealNameVerify"}, {"CALLBACKTYPE_OnQuerySkuDetails", "OnQuerySkuDetails"},
    {"CALLBACKTYPE_OnCompactResult", "OnCompactResult"}, {"CALLBACKTYPE_OnLogoutDone", "onLogoutDone"},
    {"CALLBACKTYPE_OnOpenExitViewFail", "OnExitViewFailed"},
    {"C_MAX_PRICE", 10000.0f}, {"E_SO_PORTRAIT", 1}, {"E_SO_LANDSCAPE", 2}, {"E_SO_AUTO", 4}, {"E_LS_NOT_LOGIN", 0},
    {"E_LS_LOGIN_OK", 1}, {"AUTH_UNLOGIN", 0}, {"AUTH_NATIVE", 1}, {"AUTH_GUEST", 2}, {"AUTH_WEIBO", 3},
    {"FLOAT_BTN_POS_LEFT_TOP", 1}, {"FLOAT_BTN_POS_LEFT_CENTER", 2}, {"FLOAT_BTN_POS_LEFT_BOTTOM", 3},
    {"FLOAT_BTN_POS_RIGHT_TOP", 4}, {"FLOAT_BTN_POS_RIGHT_CENTER", 5}, {"FLOAT_BTN_POS_RIGHT_BOTTOM", 6},
    {"FLOAT_BTN_POS_CENTER_TOP", 7}, {"FLOAT_BTN_POS_CENTER_BOTTOM", 8}, {"S_PREPARING", 0}, {"S_SDK_CHECKING", 1},
    {"S_SDK_CHECK_OK", 2}, {"S_SDK_CHECK_ERR", 3}, {"S_GS_CHECKING", 4}, {"S_GS_CHECK_OK", 5}, {"S_GS_CHECK_ERR", 6}};

MEMBERS(Pavis::ConstProp) {
  MemberList all = vocabulary.members();
  all.push_back(CONSTRUCTOR());
  return all;
}

}  // namespace dance
