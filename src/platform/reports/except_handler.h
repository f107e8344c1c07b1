// Has new failures of the client reported: what the engine's log says of exceptions and assertions, as the publisher's SDK
// bridge passes it on, and the exception that ends the process, as a report of the crash kit. The scripts start it:
//
//   Host.ExceptHandler.Init(appId)
#pragma once
#include "engine/log.h"

namespace dance {

struct ExceptHandler {
  CLASS(ExceptHandler, void)
 public:
  using FnSendCallback = Callback<std::optional<std::string>(Any)>;

  /// Once per process.
  static void Init(std::string appID);
  static void setTestAddr(bool useTestAddr);
  static void setSendCrashCallback(FnSendCallback fn, Any arg);
  static std::string _sendCallback(Any arg) { HOTFIX_STATIC(_sendCallback, arg); return "track log"; }
  static void reportException(std::string name, std::string stack);
  /// Hears the engine's log.
  static void OnLog(std::string message, std::string stackTrace, LogType type);

 private:
  inline static bool isInitialized = false;
  inline static std::optional<std::string> lastExceptionName;  // one that comes again at once is not reported
  inline static std::optional<std::string> appid;
  inline static std::string version = "1.1.4";
  // For scripts.
  static constexpr std::string_view EXCEPTION_TAG = "exception";
  inline static FnSendCallback callbackFn;
  inline static Any callbackArg;
};

}  // namespace dance
