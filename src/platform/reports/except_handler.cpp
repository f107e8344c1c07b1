/*
 * Filters the engine's log for exceptions and assertions and hands them to the publisher's side as
 * phone calls. Init has to come first: it subscribes OnLog, which drops everything until
 * isInitialized is set. A switch in CommonDefines silences Init, setTestAddr and reportException
 * alike.
 */
#include "platform/reports/except_handler.h"

#include <iostream>

#include "foundation/switches/common_defines.h"
#include "platform/phone_calls.h"
#include "platform/reports/crash_reports.h"
#include "platform/sdk/publisher/channel_sdk.h"

namespace dance {

void ExceptHandler::Init(std::string appID) {
  HOTFIX_STATIC(Init, appID);
  // Returns before isInitialized is set, so a later Init can still take effect if the switch
  // changes.
  if (CommonDefines::CloseExceptionHandlerVersion()) return;
  // Going on would subscribe a second listener and replace the appid.
  if (isInitialized) return void(std::cout << "ExceptHandler is already initialized. " << std::endl);
  appid = appID;
  callPhone<ChannelSdkController>("initExceptionHandler");
  engine_log::messages().add([](const std::string& message, const std::string& stackTrace, LogType type) {
    OnLog(message, stackTrace, type);
  });
  crash_reports::keepLastException();
  lastExceptionName = "";
  isInitialized = true;
}

void ExceptHandler::setTestAddr(bool useTestAddr) {
  HOTFIX_STATIC(setTestAddr, useTestAddr);
  if (!CommonDefines::CloseExceptionHandlerVersion()) callPhone<ChannelSdkController>("setTestAddr", {useTestAddr});
}

void ExceptHandler::setSendCrashCallback(FnSendCallback fn, Any arg) {
  HOTFIX_STATIC(setSendCrashCallback, fn, arg);
  callbackFn = std::move(fn);
  callbackArg = std::move(arg);
}

void ExceptHandler::reportException(std::string name, std::string stack) {
  HOTFIX_STATIC(reportException, name, stack);
  if (!CommonDefines::CloseExceptionHandlerVersion()) callPhone<ChannelSdkController>("reportException", {name, stack});
}

void ExceptHandler::OnLog(std::string message, std::string stackTrace, LogType type) {
  HOTFIX_STATIC(OnLog, message, stackTrace, type);
  if (!isInitialized || (type != LogType::Exception && type != LogType::Assert)) return;
  // Only direct repeats are dropped: A, A, B, A is reported as A, B, A. An empty message is never
  // taken for a repeat.
  if (!message.empty() && lastExceptionName == message) return;
  // Stored before the report, so if reporting logs the same message again, that nested call stops
  // above.
  lastExceptionName = message;
  reportException(message, stackTrace);
}

MEMBERS(ExceptHandler) {
  return {METHOD(Init), METHOD(setTestAddr), METHOD(setSendCrashCallback), METHOD(_sendCallback), METHOD(reportException),
          HIDDEN(OnLog), FIELD(isInitialized), FIELD(lastExceptionName), FIELD(appid), FIELD(version), FIELD(EXCEPTION_TAG),
          FIELD(callbackFn), FIELD(callbackArg)};
}

}  // namespace dance
