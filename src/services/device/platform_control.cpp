/*
 * Carries calls between scripts, the Android activity and the engine. Scripts hand over the texts
 * for the download dialog, which go to the activity one by one before it is told to start. In the
 * other direction, pauses and the end of the dialog are forwarded to Lua, while the renderer's
 * name is stored for the whole game. InitLuaFunc connects the script functions and Dispose lets
 * them go, so a pause reaches its script function only between the two.
 */
#include "services/device/platform_control.h"

#include "data/tables/client_data_loader.h"
#include "engine/engine.h"
#include "engine/guard_call.h"
#include "engine/system_facts.h"
#include "foundation/calls/script_calls.h"
#include "foundation/log/client_log.h"
#include "foundation/state/global_value.h"
#include "platform/android_host.h"
#include "platform/device/device_facts.h"

namespace dance {

void PlatformControl::AndroidCheckUpdateBundle(AndroidUpdateBundle* bundle) {
  HOTFIX_STATIC(AndroidCheckUpdateBundle, bundle);
  using Texts = AndroidUpdateBundle;
  // On the left is the name called on the activity, on the right the text it gets. They can
  // differ: exitDownloadProcessTips gets exitDownloadProcessTitle.
  static constexpr std::pair<const char*, std::string Texts::*> fields[] = {
      {"downloadLink", &Texts::downloadLink},
      {"downloadfilePath", &Texts::downloadfilePath},
      {"errorTitle", &Texts::errorTitle},
      {"errorMessage", &Texts::errorMessage},
      {"errorPositiveMsg", &Texts::errorPositiveMsg},
      {"errorNegativeMsg", &Texts::errorNegativeMsg},
      {"downloadProcessTitle", &Texts::downloadProcessTitle},
      {"exitDownloadProcessTips", &Texts::exitDownloadProcessTitle},
      {"exitDownloadTitle", &Texts::exitDownloadTitle},
      {"exitDownloadBTOK", &Texts::exitDownloadBTOK},
      {"exitDownloadBTCance", &Texts::exitDownloadBTCance},
      {"downloadBTCance", &Texts::downloadBTCance}};
  try {
    const Any activity = android_host::call(android_host::player, "currentActivity");
    // A plain pointer taken from activity, so keep activity in scope until the last call.
    const auto* app = activity.object<android_host::JavaObject>();
    for (auto& [field, text] : fields) android_host::call(app, field, {present(bundle).*text});
    // Comes last, so the activity has the texts before it starts. If a call above throws, this one
    // is skipped and the failure is only logged.
    android_host::call(app, "update");
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(std::string(23, '_') + failure.what());
  }
}

void PlatformControl::AndroidCheckUpdateCallBack(std::string msg) {
  HOTFIX(AndroidCheckUpdateCallBack, msg);
  // The script side learns that the dialog has ended, but msg isn't handed to it.
  ScriptCalls::CSCallLua("PlatformControl", "AndroidCheckUpdateCallBack", false);
}

void PlatformControl::GetGPUInfo(std::string info) {
  HOTFIX(GetGPUInfo, info);
  // An empty report is logged, and a name stored earlier stays in place.
  if (info.empty())
    ClientLog::Instance->LogError("Android get GPU info error ! Device name : " + systemFacts.deviceName);
  else
    GlobalValue::set_AndroidGLString(info);
}

void PlatformControl::CommonQuitGame(bool bOK, Any param) {
  HOTFIX(CommonQuitGame, bOK, param);
  if (bOK) Engine::quit();
}

void PlatformControl::OnApplicationPause(bool paused) {
  HOTFIX(OnApplicationPause, paused);
  if (luaOnApplicationPause) luaOnApplicationPause(scriptEnv, paused);
}

void PlatformControl::OnApplicationQuit() {
  HOTFIX(OnApplicationQuit);
  // The base class goes first, while the tables are still open.
  guardCall([&] { Super::OnApplicationQuit(); }, "PlatformControl");  // the tables are closed even if this fails
  ClientDataLoader::CloseAllTxtFormatterStream();
}

void PlatformControl::InitLuaFunc() {
  HOTFIX(InitLuaFunc);
  Super::InitLuaFunc();
  bind(luaGetGPUInfo, "GetGPUInfo");
  bind(luaOnApplicationPause, "OnApplicationPause");
  // The phone's side reports the renderer as soon as there is a component to receive it.
  if (systemFacts.platform == RunningPlatform::Android && !systemFacts.renderer.empty()) GetGPUInfo(systemFacts.renderer);
}

void PlatformControl::Dispose() {
  HOTFIX(Dispose);
  Super::Dispose();
  luaGetGPUInfo = luaOnApplicationPause = {};
}

MEMBERS(PlatformControl::AndroidUpdateBundle) {
  return {FIELD(downloadLink), FIELD(downloadfilePath), FIELD(errorTitle), FIELD(errorMessage), FIELD(errorPositiveMsg),
          FIELD(errorNegativeMsg), FIELD(downloadProcessTitle), FIELD(exitDownloadProcessTitle), FIELD(exitDownloadTitle),
          FIELD(exitDownloadBTOK), FIELD(exitDownloadBTCance), FIELD(downloadBTCance), CONSTRUCTOR()};
}
MEMBERS(PlatformControl) {
  return {METHOD(AndroidCheckUpdateBundle), METHOD(AndroidCheckUpdateCallBack), METHOD(GetGPUInfo), METHOD(CommonQuitGame),
          HIDDEN(OnApplicationPause), HIDDEN(OnApplicationQuit), HIDDEN(GetLuaScript), HIDDEN(InitLuaFunc), HIDDEN(Dispose),
          BASE_CALL(OnApplicationQuit), BASE_CALL(GetLuaScript), BASE_CALL(InitLuaFunc), BASE_CALL(Dispose),
          HIDDEN_FIELD(luaGetGPUInfo), HIDDEN_FIELD(luaOnApplicationPause), HOST_CONSTRUCTOR};
}
// Adds the members of DeviceFacts to those of PlatformControl, so a function added there needs no
// second entry in the list above.
static const Extension facts(classOf<PlatformControl>(), [] { return classOf<DeviceFacts>().members(); });

}  // namespace dance
