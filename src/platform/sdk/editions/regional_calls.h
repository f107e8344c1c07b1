// What scripts ask of the regional publisher's SDK, which the app's activity fronts in the Vietnamese edition. Most
// calls are rows, see regional_calls.cpp; all are members of ChannelSdkController:
//
//   callPhone<ChannelSdkController>("VietnamSDK_Login")
#pragma once
#include "engine/binding/map.h"

namespace dance {

struct RegionalCalls {
  CLASS(RegionalCalls, void)
 public:
  /// The SDK always runs in its first environment.
  static void VietnamSDK_Init(int environment, std::string language);
  /// The SDK knows the server and asks for nothing else.
  static void VietnamSDK_PurchaseProduct(std::string productId, std::string serverId, Shared<Map> properties);
  static void VietnamSDK_SendEventToAnalytic(std::string eventName, Shared<Map> eventProperties);
  /// The engine's id of the device.
  static std::string VietnamSDK_GetUdid();
};

}  // namespace dance
