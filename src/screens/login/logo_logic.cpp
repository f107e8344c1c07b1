/*
 * Keeps the progress of loading in static fields and turns counts of items or bytes into one
 * fraction. A caller first sets the total with InitLoadCount or InitDownSize and then reports what
 * has arrived; the reports are capped at that total and end in SetProgressValue, which stores the
 * fraction and fires DownloadProgress. The rest answers callbacks of the logo, the video and the
 * web view. LogoUIEvent binds and releases the script functions of its message box buttons from
 * one table.
 */
#include "screens/login/logo_logic.h"

#include "engine/engine.h"
#include "foundation/events/event_mgr.h"
#include "platform/device/device_facts.h"
#include "services/reports/quenby_log.h"
#include "ui/layout/root/ui_auto_align_root.h"

namespace dance {

namespace {
// The conversion to float comes before the division, so parts of a megabyte survive: 524288 bytes
// give 0.5.
constexpr float megabytes(std::int64_t bytes) { return float(bytes) / 1048576; }
}  // namespace

float LogoLogic::GetProgress() { HOTFIX_STATIC(GetProgress); return m_fProgress; }
float LogoLogic::GetCurLoadMB() { HOTFIX_STATIC(GetCurLoadMB); return m_fCurLoadMB; }
float LogoLogic::GetTotalLoadMB() { HOTFIX_STATIC(GetTotalLoadMB); return m_fTotalLoadMB; }
bool LogoLogic::IsShowingLogo() { HOTFIX_STATIC(IsShowingLogo); return m_bShowingLogo; }
bool LogoLogic::get_Complete() { HOTFIX_STATIC(get_Complete); return m_bComplete; }
// InitDownSize clears this flag, but nothing here sets it when the progress reaches 1: a finished
// load has to be marked through this setter or the field.
void LogoLogic::set_Complete(bool value) { HOTFIX_STATIC(set_Complete, value); m_bComplete = value; }

void LogoLogic::SetProgressValue(float fValue) {
  HOTFIX_STATIC(SetProgressValue, fValue);
  // Stored before the event goes out, so that a listener calling GetProgress gets the new value.
  // The range is left to the caller.
  m_fProgress = fValue;
  EventMgr::get_Instance()->FireEvent(EEventType::DownloadProgress, m_fProgress);
}
void LogoLogic::SetLoadindType(ELoadingType eType) {
  HOTFIX_STATIC(SetLoadindType, eType);
  m_eLoadingType = eType;
}

// Fires no event and leaves m_fProgress as it was, so the old fraction stays until the next
// AddLoadedCount or SetProgressValue.
void LogoLogic::InitLoadCount(int iCount) {
  HOTFIX_STATIC(InitLoadCount, iCount);
  m_iCurLoadCount = 0;
  m_iTotalLoadCount = iCount;
}
void LogoLogic::AddLoadedCount(int iAddCount) {
  HOTFIX_STATIC(AddLoadedCount, iAddCount);
  // The sum is made in 64 bits, as two large ints could overflow before the cap applies. With 8 of
  // 10 loaded, adding 5 gives 13, which is cut to 10.
  m_iCurLoadCount = int(std::min(std::int64_t(m_iCurLoadCount) + iAddCount, std::int64_t(m_iTotalLoadCount)));
  // Without a total there is neither a division nor an event. The casts keep the fraction: 3 of 4
  // gives 0.75, where integers would give 0.
  if (m_iTotalLoadCount > 0) SetProgressValue(float(m_iCurLoadCount) / float(m_iTotalLoadCount));
}

void LogoLogic::InitDownSize(std::int64_t iTotalSizeByte) {
  HOTFIX_STATIC(InitDownSize, iTotalSizeByte);
  set_Complete(false);
  SetProgressValue(0);
  // The lower bound keeps the divisor in showSize above zero even for an empty download: 0 bytes
  // count as 0.01 MB, while 10485760 bytes give 10.
  m_fTotalLoadMB = std::max(megabytes(iTotalSizeByte), 0.01f);
  m_fCurLoadMB = 0;
  SetLoadindType(ELoadingType::DownSize);
}
void LogoLogic::showSize() {
  // The capped value is written back, so GetCurLoadMB agrees with the progress: 12 of 10 MB
  // becomes 10 and the fraction 1, while 2.5 of 10 gives 0.25.
  m_fCurLoadMB = std::min(m_fCurLoadMB, m_fTotalLoadMB);
  // The total is 0 until InitDownSize has run, and 0 / 0 would send NaN to the listeners.
  SetProgressValue(m_fTotalLoadMB > 0 ? m_fCurLoadMB / m_fTotalLoadMB : 0);
}
void LogoLogic::AddLoadedSizeByte(int iSizeByte) {
  HOTFIX_STATIC(AddLoadedSizeByte, iSizeByte);
  m_fCurLoadMB += megabytes(iSizeByte);
  showSize();
}
void LogoLogic::SetLoadedSizeByte(int iSizeByte) {
  HOTFIX_STATIC(SetLoadedSizeByte, iSizeByte);
  m_fCurLoadMB = megabytes(iSizeByte);
  // Has to come before showSize, which cuts the surplus off and would leave nothing to report.
  if (m_fCurLoadMB > m_fTotalLoadMB) QuenbyLog::get_instance()->Send_Lomax(ELomax_Type::DownLoadResOver, "", "");
  showSize();
}

// Quits whatever the result says: the arguments only matter to a script that replaces the method.
void LogoLogic::OnDiskQuitGame(Any pResult, Any pPrame) {
  HOTFIX_STATIC(OnDiskQuitGame, pResult, pPrame);
  Engine::quit();
}
void LogoLogic::BGEffectObjInstance(int iUniqueId, SceneObject* EffectInstObj, Any param) {
  HOTFIX_STATIC(BGEffectObjInstance, iUniqueId, EffectInstObj, param);
  const auto shape = UIAutoAlign::AlignResolution(UIAutoAlignRoot::GetMatchAlignIndex(true));
  EventMgr::get_Instance()->FireEvent(EEventType::UpdateUIAlign, shape);
}
void LogoLogic::SetisCanAgainView(bool isAgain) {
  HOTFIX_STATIC(SetisCanAgainView, isAgain);
  isFirst = isAgain;
}
void LogoLogic::OpenWebViewCallback(bool bOK, Any param) {
  HOTFIX_STATIC(OpenWebViewCallback, bOK, param);
  // The address travels in param, so whoever passes this callback must hand over the address there
  // for the retry to work.
  if (!bOK) DoOpenWebView(param.toText());
}
void LogoLogic::OnVideoError(int errorCode, int errorCodeExtra) {
  HOTFIX_STATIC(OnVideoError, errorCode, errorCodeExtra);
  // An error counts as the end of the video, so what follows the video runs in both cases.
  OnVideoEnd();
}
void LogoLogic::OnMyLogoTweenerFinished2(UIAnimation* Owner) {
  HOTFIX(OnMyLogoTweenerFinished2, Owner);
  // The flag is static and nothing here sets it back, so IsShowingLogo stays false unless a script
  // writes the field.
  m_bShowingLogo = false;
}
void LogoLogic::PopupMessageBox(Any param) {
  HOTFIX(PopupMessageBox, param);
  // Passed by position: the message about the denied network access, then the labels for agreeing
  // and for declining.
  callPhone<DeviceFacts>("PopupMessageBox", {"Zumora没有网络访问权限，去设置一下吧。", "好的", "不设置"});
}

MemberList LogoLogic::members() {
  return {METHOD(GetProgress), METHOD(GetCurLoadMB), METHOD(GetTotalLoadMB), METHOD(IsShowingLogo), PROPERTY(Complete),
          METHOD(InitLoadCount), METHOD(AddLoadedCount), METHOD(InitDownSize), METHOD(AddLoadedSizeByte),
          METHOD(SetLoadedSizeByte), METHOD(SetProgressValue), METHOD(SetLoadindType), METHOD(OnDiskQuitGame),
          METHOD(BGEffectObjInstance), METHOD(SetisCanAgainView), METHOD(OpenWebViewCallback), METHOD(OnVideoError),
          METHOD(OnMyLogoTweenerFinished2), METHOD(PopupMessageBox), METHOD(DoOpenWebView), METHOD(OnVideoEnd),
          FIELD(ORLANE_LOGO_SHOW_TIME), FIELD(m_LogoRoot), FIELD(m_iCurLoadCount), FIELD(m_iTotalLoadCount),
          FIELD(m_fCurLoadMB), FIELD(m_fTotalLoadMB), FIELD(m_fProgress), FIELD(m_bComplete), FIELD(m_iPointIndex),
          FIELD(m_fPointAnimTimer), FIELD(m_eLoadingType), FIELD(m_eLastLoadingType), FIELD(m_NoticeOffset),
          FIELD(m_szExLoadBack), FIELD(m_szExLoadLogo), FIELD(m_ExLoadBackTex), FIELD(m_ExLoadLogoTex), FIELD(isFirst),
          FIELD(m_iLogoShowState), FIELD(m_bShowingLogo), FIELD(m_isOpenLocation), FIELD(m_effectUID),
          FIELD(m_hasInitedAnimEffect), FIELD(isDiskTips), FIELD(m_Url)};
}

// Each row ties the name of a script function to the static slot that holds it. InitLuaFunc and
// Dispose both walk this table, so one new row is enough to have a function bound and released.
const LogoUIEvent::Button LogoUIEvent::buttons[] = {
    {"OnQuitGame", &LuaOnQuitGame},
    {"OnAcceptUpdate", &LuaOnAcceptUpdate},
    {"OnReBootGame", &LuaOnReBootGame},
    {"OnMiniVersionPlayDownload", &LuaOnMiniVersionPlayDownload},
    {"OnMiniVersionCancelPlayDownload", &LuaOnMiniVersionCancelPlayDownload},
    {"OnMiniVersionDynamicDownLoad", &LuaOnMiniVersionDynamicDownLoad},
    {"OnMiniVersionCancelDynamicDownLoad", &LuaOnMiniVersionCancelDynamicDownLoad},
};
void LogoUIEvent::InitLuaFunc() {
  HOTFIX(InitLuaFunc);
  LuaBehaviour::InitLuaFunc();
  for (auto& button : buttons) bind(*button.bound, button.function);
}
void LogoUIEvent::Dispose() {
  HOTFIX(Dispose);
  LuaBehaviour::Dispose();
  // Lets go of the script functions. The slots are static, so this unbinds them for every
  // LogoUIEvent, not just for this one.
  for (auto& button : buttons) *button.bound = {};
}

MEMBERS(LogoUIEvent) {
  return {HIDDEN_FIELD(LuaOnQuitGame), HIDDEN_FIELD(LuaOnAcceptUpdate), HIDDEN_FIELD(LuaOnReBootGame),
          HIDDEN_FIELD(LuaOnMiniVersionPlayDownload), HIDDEN_FIELD(LuaOnMiniVersionCancelPlayDownload),
          HIDDEN_FIELD(LuaOnMiniVersionDynamicDownLoad), HIDDEN_FIELD(LuaOnMiniVersionCancelDynamicDownLoad),
          METHOD(OnQuitGame), METHOD(OnAcceptUpdate), METHOD(OnReBootGame), METHOD(OnMiniVersionPlayDownload),
          METHOD(OnMiniVersionCancelPlayDownload), HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HIDDEN(InitLuaFunc),
          BASE_CALL(InitLuaFunc), HIDDEN(Dispose), BASE_CALL(Dispose), HOST_CONSTRUCTOR};
}

// The entry builds on the C++ class and adds fields that exist for scripts only. Their initial
// values carry the type, so 5.f makes a float where 5 would be an int.
static const ScriptClass logoScreens[] = {
    {.name = "LogoLogic",
     .base = extends<LogoLogic>(),
     .fields = {{"LoadingTipFile", Shared<TextAsset>()},
                {"LoadingTipFileEx", Shared<TextAsset>()},
                {"m_TipEx", std::vector<std::string>()},
                {"send_Lomax_Interval", 5.f},
                {"isFirstSend_Lomax", true}},
     .hooks = {hook("ShowUpdateQuitOnly").onClass(), hook("ShowSelectDownloadMode").onClass(),
               hook("ShowNoWifiUpdate").onClass(), hook("ShowUpdateNotice").onClass(), hook("ShowCodeUpdateQuit").onClass(),
               hook("OpenLoadMsgBox").onClass(), hook("SetPlayerArmatureLoopPlay").onClass(), hook("CloseWebView").onClass(),
               hook("LoadLogoTexture").onClass(), hook("DeleteLogoRes").onClass(), hook("StartOpeningVideo").onClass(),
               "CheckIOSNetworkPermission", "ExportLogoTexture"}},
    {.name = "LogoRotation", .base = extends<LuaBehaviourUpdate>()},
};

}  // namespace dance
