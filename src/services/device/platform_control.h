// The device as scripts know it. It has the same functions as DeviceFacts. As a component, it receives what the phone's side
// and the system report, and passes most of it on to scripts.
#pragma once
#include "luahost/lua_behaviour_update.h"

namespace dance {

class PlatformControl : public LuaBehaviourAll {
  CLASS(PlatformControl, LuaBehaviourAll)
 public:
  /// The texts of the app's own dialog, which downloads a newer package.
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
  /// Tells the scripts that the dialog has ended.
  void AndroidCheckUpdateCallBack(std::string msg);
  /// Keeps the OpenGL renderer's name in GlobalValue; Android only.
  void GetGPUInfo(std::string info);
  /// A callback for message boxes: quits the game if the answer is yes.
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
