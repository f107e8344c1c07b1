// The state of the logo screen, which shows the progress while scripts check and load the resources. Each change of the
// progress fires the event DownloadProgress. Scripts make the screen itself, and report what they load:
//
//   Host.LogoLogic.InitDownSize(pack.size)  ...  Host.LogoLogic.AddLoadedSizeByte(received)
#pragma once
#include "engine/asset.h"
#include "engine/drawing/texture.h"
#include "luahost/script_class.h"
#include "ui/motion/animation/ui_animation.h"

namespace dance {

// The loading state is static: all instances share it, it outlives them, and it can be read and
// reported without one. Only OnMyLogoTweenerFinished2 and PopupMessageBox need an object.
class LogoLogic : public LuaBehaviourAll {
  CLASS(LogoLogic, LuaBehaviourAll)
 public:
  NESTED_ENUM(LogoLogic, ELoadingType, CheckRes, Init, DownSize, Max);

  static float GetProgress();
  static float GetCurLoadMB();
  static float GetTotalLoadMB();
  static bool IsShowingLogo();
  static bool get_Complete();
  static void set_Complete(bool value);

  // Progress by the number of items, or by size.
  static void InitLoadCount(int iCount);
  // Needs InitLoadCount first. With a total of 0 the count is capped at 0 and no event is fired.
  static void AddLoadedCount(int iAddCount);
  // The total has 64 bits, while a single report is an int and so carries at most 2147483647
  // bytes, just under 2048 MB.
  static void InitDownSize(std::int64_t iTotalSizeByte);
  // Takes the bytes that came in since the last report, whereas SetLoadedSizeByte takes the whole
  // amount so far and replaces the sum.
  static void AddLoadedSizeByte(int iSizeByte);
  static void SetLoadedSizeByte(int iSizeByte);
  static void SetProgressValue(float fValue);
  static void SetLoadindType(ELoadingType eType);

  static void OnDiskQuitGame(Any pResult, Any pPrame);
  static void BGEffectObjInstance(int iUniqueId, SceneObject* EffectInstObj, Any param);
  static void SetisCanAgainView(bool isAgain);
  static void OpenWebViewCallback(bool bOK, Any param);
  static void OnVideoError(int errorCode, int errorCodeExtra);
  void OnMyLogoTweenerFinished2(UIAnimation* Owner);
  void PopupMessageBox(Any param);

  // Scripts replace these.
  static void DoOpenWebView(std::string szURL) { HOTFIX_STATIC(DoOpenWebView, szURL); }
  // Has no effect until a script replaces it, and the same then goes for OnVideoError, which only
  // calls this.
  static void OnVideoEnd() { HOTFIX_STATIC(OnVideoEnd); }

 private:
  // The common end of both size reports. It is not in members(), so scripts reach it only through
  // them.
  static void showSize();

  static constexpr float ORLANE_LOGO_SHOW_TIME = 3;
  inline static Handle<SceneObject> m_LogoRoot;
  inline static int m_iCurLoadCount = 0, m_iTotalLoadCount = 0;
  // Sizes are in megabytes and the progress is a fraction of 1.
  inline static float m_fCurLoadMB = 0, m_fTotalLoadMB = 0, m_fProgress = 0;
  inline static bool m_bComplete = false;
  inline static ELoadingType m_eLoadingType = ELoadingType::CheckRes;
  // The logo counts as showing from the start, before any instance exists.
  inline static bool isFirst = true, m_bShowingLogo = true;

  // Used by scripts only.
  inline static int m_iPointIndex = 0, m_iLogoShowState = 0, m_effectUID = 0;
  inline static float m_fPointAnimTimer = 0;
  // Starts at Max, which differs from the initial CheckRes of m_eLoadingType, so a first
  // comparison of the two finds a change.
  inline static ELoadingType m_eLastLoadingType = ELoadingType::Max;
  inline static std::vector<float> m_NoticeOffset{0, 0, 0, 0};
  inline static std::string m_szExLoadBack, m_szExLoadLogo;
  inline static std::optional<std::string> m_Url;
  inline static Shared<Texture> m_ExLoadBackTex, m_ExLoadLogoTex;
  inline static bool m_isOpenLocation = false, m_hasInitedAnimEffect = false, isDiskTips = false;
};

/// Passes clicks in the screen's message boxes to the script functions that were bound last.
class LogoUIEvent : public LuaBehaviour {
  CLASS(LogoUIEvent, LuaBehaviour)
 public:
  LogoUIEvent() { HOTFIX_NEW(); }
  void OnQuitGame() { HOTFIX(OnQuitGame); ExecuteEvent(LuaOnQuitGame); }
  void OnAcceptUpdate() { HOTFIX(OnAcceptUpdate); ExecuteEvent(LuaOnAcceptUpdate); }
  void OnReBootGame() { HOTFIX(OnReBootGame); ExecuteEvent(LuaOnReBootGame); }
  void OnMiniVersionPlayDownload() { HOTFIX(OnMiniVersionPlayDownload); ExecuteEvent(LuaOnMiniVersionPlayDownload); }
  void OnMiniVersionCancelPlayDownload() {
    HOTFIX(OnMiniVersionCancelPlayDownload);
    ExecuteEvent(LuaOnMiniVersionCancelPlayDownload);
  }

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "LogoUIEvent"; }
  void InitLuaFunc() override;
  void Dispose() override;

 private:
  inline static LuaFuncParamLuaTable1 LuaOnQuitGame, LuaOnAcceptUpdate, LuaOnReBootGame, LuaOnMiniVersionPlayDownload,
      LuaOnMiniVersionCancelPlayDownload, LuaOnMiniVersionDynamicDownLoad, LuaOnMiniVersionCancelDynamicDownLoad;
  // Holds a pointer to the slot, not a copy, because binding and releasing must change the static
  // member itself.
  struct Button {
    const char* function;
    LuaFuncParamLuaTable1* bound;
  };
  // The size comes from the definition in the source file, so a loop over the table compiles only
  // below that definition.
  static const Button buttons[];
};

}  // namespace dance
