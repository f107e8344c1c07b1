// Calls to the app's running activity, such as questions about the device. Most log their failures, in one of two forms:
//
//   const PhoneCalls<DeviceFacts> memory(activity(sayCall), {{"GetFreeMemory", "GetFreeMemory", "", std::int64_t(0)}});
#pragma once
#include "platform/android_host.h"
#include "platform/phone_calls.h"

namespace dance::running_activity {

void sayCall(const PhoneRequest& call, const std::string& why);  // "reboot error ! " and why
void sayWhy(const PhoneRequest& call, const std::string& why);
/// Logs the call before it is made.
void announce(const PhoneRequest& call);

inline PhoneSide activity(decltype(PhoneSide::failed) failed, decltype(PhoneSide::before) before = nullptr) {
  return {.javaClass = android_host::player, .object = "currentActivity", .before = before, .failed = failed};
}

}  // namespace dance::running_activity
