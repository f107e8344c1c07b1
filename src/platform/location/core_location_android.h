// The phone's location plug-in, which reports to CoreLocationManager.
#pragma once
#include "platform/android_host.h"

namespace dance {

struct CoreLocationAndroid {
  CLASS(CoreLocationAndroid, void)
 public:
  /// Asks for permission instead, as long as the player hasn't given it.
  static void startUpdatingLocation();
  static void stopUpdatingLocation();

 private:
  static bool ready();
  static void tell(const char* method);

  inline static std::optional<Shared<android_host::JavaObject>> plugIn;  // looked for once; null where there is none
};

}  // namespace dance
