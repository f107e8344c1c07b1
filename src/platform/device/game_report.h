// The app's own support class on the phone. The questions to it are rows, see game_report.cpp. When it can't answer one, the
// answer is false, 0 or no text:
//
//   callPhone<GameReport>("GetDeviceVersion").to<std::optional<std::string>>()
#pragma once
#include "platform/phone_calls.h"

namespace dance {

struct GameReport {
  CLASS(GameReport, void)
 public:
  static const PhoneSide questions;

  /// Scripts tell the player why the permission is needed, then go on with ShowPermissionMsgBoxFinish.
  static void RequestUserAuthorization(std::string permission);
};

}  // namespace dance
