// The members of GlobalValue that come from the publisher's SDK and the phone: the channel through which the player got the
// client, and the device's version.
#pragma once
#include "foundation/state/global_value.h"

namespace dance {

struct GameChannel {
  CLASS(GameChannel, void)
 public:
  static std::string GetChannelName();
  static bool isQuenbyVersion();
  static GlobalValue::Text get_DeviceVersion();

 private:
  inline static std::string m_szGameChannel;
  inline static GlobalValue::Text m_szDeviceVersion = "";
};

}  // namespace dance
