// The device as scripts know it. Its questions are those of DeviceFacts; the component hears what the phone's side and
// the system report, and hands it to its script.
#pragma once
#include "luahost/lua_behaviour_update.h"

namespace dance {

class PlatformControl : public LuaBehaviourAll {
  CLASS(PlatformControl, LuaBehaviourAll)
 public:
  /// The texts of the app's own dialog, which brings a newer package.
  class AndroidUpdateBundle : public Object {
    CLASS(AndroidUpdateBundle, Object)
   public:
    AndroidUpdateBundle() { HOTFIX_NEW(); }
    std::string downloadLink, downloadfilePath, errorTitle, errorMessage, errorPositiveMsg, errorNegativeMsg,
        downloadProcessTitle, exitDownloadProcessTitle, exitDownloadTitle, exitDownloadBTOK, exitDownloadBTCance,
        downloadBTCance;
  };

  PlatformControl() { HOTFIX_NEW(); }

  static void AndroidCheckUpdateBundle(AndroidUpdateBundle* bundle);
  /// The dialog has ended.
  void AndroidCheckUpdateCallBack(std::string msg);
  /// What draws the pictures, as the phone's side found out.
  void GetGPUInfo(std::string info);
  /// The answer to a message box.
  void CommonQuitGame(bool bOK, Any param);

  void OnApplicationPause(bool paused) override;
  void OnApplicationQuit() override;

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "PlatformControl"; }
  void InitLuaFunc() override;
  void Dispose() override;

 private:
  LuaFunctionRef luaGetGPUInfo, luaOnApplicationPause;
};

}  // namespace dance
