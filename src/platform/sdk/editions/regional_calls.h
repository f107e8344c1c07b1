// The scripts' calls to the regional publisher's SDK, which go through the app's activity in the Vietnamese edition. Most are
// rows, see regional_calls.cpp; all are members of ChannelSdkController:
//
//   callPhone<ChannelSdkController>("VietnamSDK_Login")
#pragma once
#include "engine/binding/map.h"

namespace dance {

struct RegionalCalls {
  CLASS(RegionalCalls, void)
 public:
  /// Ignores `environment`: the SDK always runs in its first one.
  static void VietnamSDK_Init(int environment, std::string language);
  /// Only passes on the product: the SDK knows the server, and needs nothing else.
  static void VietnamSDK_PurchaseProduct(std::string productId, std::string serverId, Shared<Map> properties);
  static void VietnamSDK_SendEventToAnalytic(std::string eventName, Shared<Map> eventProperties);
  /// Returns the engine's id of the device.
  static std::string VietnamSDK_GetUdid();
};

}  // namespace dance
