/*
 * Writes the log lines for calls to the running activity: failures with or without the method's
 * name, and a notice ahead of a call.
 */
#include "platform/device/activity_calls.h"

#include "engine/log.h"
#include "foundation/log/client_log.h"

namespace dance::running_activity {

void sayCall(const PhoneRequest& call, const std::string& why) {
  ClientLog::Instance->LogError(call.method + " error ! " + why);
}
void sayWhy(const PhoneRequest&, const std::string& why) { ClientLog::Instance->LogError(why); }
void announce(const PhoneRequest& call) { engine_log::info("android logcat Call " + call.method); }

}  // namespace dance::running_activity
