/*
 * Combines the device checks and a forced switch into one answer, and turns the reported notch
 * height into a size that can be used.
 */
#include "ui/layout/root/notch.h"

#include "foundation/global_function.h"
#include "foundation/log/client_log.h"
#include "foundation/state/global_value.h"
#include "platform/device/device_facts.h"

namespace dance {

bool notch::inForce() {
  return DeviceFacts::IsiPhoneXAlign() || DeviceFacts::IsAndroidAlign() || DeviceFacts::IsAutoAndroidAlign() ||
         GlobalFunction::ReadForceNotchScreenSwitch();
}

float notch::pixels() {
  constexpr int usual = 120;
  // A reported 0 or less gives 120, while 80 stays 80.
  const int told = GlobalValue::get_AndroidNotchHeight(), size = told >= 1 ? told : usual;
  ClientLog::Instance->LogEx("AndroidNotchHeight: " + std::to_string(told) + " offset: " + std::to_string(size));
  return float(size);
}

}  // namespace dance
