// Reports new failures of the client. Exceptions and assertions in the engine's log go to reportException of
// ChannelSdkController, which does nothing until scripts replace it. A std::runtime_error that ends the process leaves a crash
// report. Scripts start it:
//
//   Host.ExceptHandler.Init(appId)
#pragma once
#include "engine/log.h"

namespace dance {

struct ExceptHandler {
  CLASS(ExceptHandler, void)
 public:
  using FnSendCallback = Callback<std::optional<std::string>(Any)>;

  /// Only the first call counts.
  static void Init(std::string appID);
  static void setTestAddr(bool useTestAddr);
  static void setSendCrashCallback(FnSendCallback fn, Any arg);
  static std::string _sendCallback(Any arg) { HOTFIX_STATIC(_sendCallback, arg); return "track log"; }
  static void reportException(std::string name, std::string stack);
  /// Receives the lines of the engine's log.
  static void OnLog(std::string message, std::string stackTrace, LogType type);

 private:
  inline static bool isInitialized = false;
  inline static std::optional<std::string> lastExceptionName;  // repeats right after it are not reported
  inline static std::optional<std::string> appid;
  inline static std::string version = "1.1.4";
  // For scripts.
  static constexpr std::string_view EXCEPTION_TAG = "exception";
  inline static FnSendCallback callbackFn;
  inline static Any callbackArg;
};

}  // namespace dance
