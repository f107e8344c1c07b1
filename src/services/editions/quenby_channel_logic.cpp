/*
 * Turns requests from scripts into named calls to the publisher's SDK, and game events into
 * reports about the player. The state sits in one shared object, whose fields scripts can set:
 * IsChannelLogined, for example, decides whether the floating button is touched. Start connects
 * pauses and level changes, which can both lead to LoginedSendUserInfoToPlatform, where scripts
 * supply the content. Which views and buttons are offered depends on the channel's name and the
 * SDK's features, asked anew at each call.
 */
#include "services/editions/quenby_channel_logic.h"

#include "engine/binding/hook.h"
#include "engine/engine.h"
#include "foundation/events/event_mgr.h"
#include "foundation/paths/config_update.h"
#include "luahost/message_box.h"
#include "luahost/time_mgr.h"
#include "platform/phone_calls.h"
#include "platform/sdk/publisher/channel_sdk.h"

namespace dance {

namespace {

Any sdk(const char* call, const AnyList& arguments = {}) { return callPhone<ChannelSdkController>(call, arguments); }
bool has(const char* feature) { return sdk("quenby_hasFeature", {feature}).as<bool>(); }
bool runsIn(std::string_view channel) { return sdk("quenby_getChannel").toText() == channel; }

void later(float seconds, HandleEvent call) { TimeMgr::get_Instance()->register_(1, seconds, std::move(call), false); }

}  // namespace

QuenbyChannelLogic* QuenbyChannelLogic::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  // Made at the first call and kept for the rest of the program. The callbacks in Start and
  // OpenManager capture this object's pointer and rely on that.
  static const auto instance = make<QuenbyChannelLogic>();
  return instance;
}

void QuenbyChannelLogic::Start() {
  HOTFIX(Start);
  EventMgr::get_Instance()->RegisterEvent(EEventType::AppPause, [this](const Any& paused) { OnAppPause(paused); });
  EventMgr::get_Instance()->RegisterEvent(EEventType::Refresh_LEVEL, [this](const Any& level) { OnLevelUp(level); });
}

void QuenbyChannelLogic::OnAppPause(Any pObj) {
  HOTFIX(OnAppPause, pObj);
  const bool paused = pObj.as<bool>();
  Handle_quenbySetFloatBtnVisible(!paused);
  // Resuming only shows the button again; no report is sent for it.
  if (paused) LoginedSendUserInfoToPlatform(SendUserInfoTime::PauseGame);
}

void QuenbyChannelLogic::OnLevelUp(Any pObj) {
  HOTFIX(OnLevelUp, pObj);
  LoginedSendUserInfoToPlatform(SendUserInfoTime::RoleLvUp);
}

void QuenbyChannelLogic::Handle_quenbySetFloatBtnVisible(bool pVisible) {
  HOTFIX(Handle_quenbySetFloatBtnVisible, pVisible);
  if (IsChannelLogined) sdk("quenby_quenbySetFloatBtnVisible", {pVisible});
}

void QuenbyChannelLogic::OnMsgFromSdk(bool pHasNews) {
  HOTFIX(OnMsgFromSdk, pHasNews);
  // Stored before the event fires, so listeners that read the field find the new value.
  IsUserRedPoint = pHasNews;
  EventMgr::get_Instance()->FireEvent(EEventType::SDK_QUENBY_HASUSERMSG, pHasNews);
}

void QuenbyChannelLogic::Handle_quenbyGetAnnouncementInfo() {
  HOTFIX(Handle_quenbyGetAnnouncementInfo);
  if (runsIn("orlane")) later(2.5f, [](const Any&) { ChannelSdkController::quenby_quenbyGetAnnouncementInfo(); });
}

void QuenbyChannelLogic::OpenManager() {
  HOTFIX(OpenManager);
  later(3, [this](const Any& red) { checkRedPoint(red); });
  sdk("quenby_quenbyOpenManager");
}

void QuenbyChannelLogic::checkRedPoint(Any bRed) {
  HOTFIX(checkRedPoint, bRed);
  // bRed only fits the timer's callback and is unused. The reply isn't read here either; news
  // comes in through OnMsgFromSdk.
  sdk("quenby_quenbyIsDarenUpdated");
}

void QuenbyChannelLogic::LogOut() { HOTFIX(LogOut); sdk("quenby_quenbyLogout"); }

void QuenbyChannelLogic::OpenExitView() {
  HOTFIX(OpenExitView);
  // If the SDK has its own view, the game's question isn't shown, and channelQuitGame isn't
  // reached from here.
  if (has("FEATURE_EXIT_VIEW"))
    sdk("quenby_quenbyOpenExitView");
  else
    askToQuit();
}

void QuenbyChannelLogic::OpenExitMessageBox() {
  HOTFIX(OpenExitMessageBox);
  // Until the configuration is loaded, the request is dropped, not kept for later.
  if (ConfigUpdate::get_Instance()->get_bConfigLoadDone()) askToQuit();
}

void QuenbyChannelLogic::askToQuit() {
  MessageBox::Instance->CreateMessageIdBox(MESSAGE_ID::ANDROID_BACK,
                                           [this](bool bOK, Any param) { channelQuitGame(bOK, param); }, {});
}

void QuenbyChannelLogic::channelQuitGame(bool bOK, Any param) {
  HOTFIX(channelQuitGame, bOK, param);
  if (!bOK) return;
  // The report comes first, while the SDK and the scripts still run. After the two calls below, it
  // could come too late.
  LoginedSendUserInfoToPlatform(SendUserInfoTime::QuitGame);
  sdk("quenby_exit");
  Engine::quit();
}

void QuenbyChannelLogic::OpenWebViewCallback(bool bOK, Any param) {
  HOTFIX(OpenWebViewCallback, bOK, param);
  // Here the refusal is the answer that acts: it opens the view with param as text, and a yes does
  // nothing.
  if (!bOK) sdk("quenby_quenbyOpenGMView", {param.toText()});
}

bool QuenbyChannelLogic::IsShowManager() { HOTFIX(IsShowManager); return has("FEATURE_HAS_MANAGER"); }
// In the channel "kelmar" the answer is always no, and the SDK isn't even asked for the feature.
bool QuenbyChannelLogic::IsShowLogOut() { HOTFIX(IsShowLogOut); return !runsIn("kelmar") && has("FEATURE_HAS_LOGOUT"); }
bool QuenbyChannelLogic::QRCodeActive() { HOTFIX(QRCodeActive); return runsIn("quenby"); }

std::string QuenbyChannelLogic::GetVerifyTokenUrl() {
  HOTFIX(GetVerifyTokenUrl);
  // A missing token counts as an empty one, so the address then ends where mCustom_URL does.
  std::string url = mCustom_URL + get_CustomToken().value_or("");
  if (!JumpToGameSprite) return url;
  url += "&refer=/sprite.html";
  // A missing and an empty parameter are treated alike: nothing is added. With "a=1", the address
  // ends in "&refer=/sprite.html?q=a=1".
  if (const Text extra = get_ExtraParameter(); extra && !extra->empty()) url += "?q=" + *extra;
  return url;
}

// askToQuit is absent here and has no HOTFIX line, so scripts can change the question only by
// replacing its callers.
MEMBERS(QuenbyChannelLogic) {
  return {READONLY(Instance), FIELD(IsInited), FIELD(IsChannelLogined), FIELD(IsLogOut), FIELD(IsUserRedPoint), FIELD(LastUID),
          FIELD(GameServerID), FIELD(OldGuestAcoundID), FIELD(roleid), FIELD(orderSort), FIELD(payOrderSort), FIELD(mJF_GAMEID),
          FIELD(mCustom_URL), FIELD(JumpToGameSprite), PROPERTY(ClientToken), PROPERTY(ClientSecret), PROPERTY(CustomToken),
          PROPERTY(ExtraParameter), READONLY(Channel), METHOD(Set_expires_in), METHOD(Set_refresh_token), METHOD(Start),
          METHOD(Handle_quenbySetFloatBtnVisible), METHOD(LoginedSendUserInfoToPlatform), METHOD(OnMsgFromSdk),
          METHOD(Handle_quenbyGetAnnouncementInfo), METHOD(OpenManager), METHOD(checkRedPoint), METHOD(LogOut),
          METHOD(OpenExitView), METHOD(OpenExitMessageBox), METHOD(IsShowManager), METHOD(IsShowLogOut), METHOD(IsGuestAccount),
          METHOD(QRCodeActive), METHOD(GetVerifyTokenUrl), HOOK(Recv_SCTokenMsg), HIDDEN(OnAppPause), HIDDEN(OnLevelUp),
          HIDDEN(channelQuitGame), HIDDEN(OpenWebViewCallback), HIDDEN_FIELD(mAppid), HIDDEN_FIELD(mAppkey),
          HIDDEN_FIELD(mJF_OPEN_LOG_URL), HIDDEN_FIELD(mJF_PAY_LOG_URL), HIDDEN_FIELD(mJF_LOG_KEY),
          HIDDEN_FIELD(mPAVIS_JF_GAS3_URL), HIDDEN_FIELD(m_regproducted), HIDDEN_FIELD(m_OpenUrlType),
          HIDDEN_FIELD(m_expires_in), HIDDEN_FIELD(m_refresh_token), HOST_CONSTRUCTOR};
}

}  // namespace dance
