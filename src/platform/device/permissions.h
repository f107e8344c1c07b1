// Permissions that the player has to grant, such as for the microphone or the camera. Requesting one doesn't wait for the
// answer: request it, return, and check again next time:
//
//   if (!AndroidPermissionGranter::HasUserAuthorization(AndroidPermissionGranter::PERMISSION_WEBCAM))
//     return AndroidPermissionGranter::RequestUserAuthorization(AndroidPermissionGranter::PERMISSION_WEBCAM);
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

struct AndroidPermissionGranter {
  CLASS(AndroidPermissionGranter, void)
 public:
  // The names that the phone's side knows. Scripts may change them.
  inline static std::string PERMISSION_MICROPHONE = "Microphone", PERMISSION_WEBCAM = "Webcam",
                            PERMISSION_LOCATION = "Location", PERMISSION_WRITE = "Write",
                            PERMISSION_READ_PHONE_STATE = "ReadState";
  inline static std::string JAVA_PERMISSION_CLASS = "com.quenby.pavis.base.Permission";  // for scripts

  static bool HasUserAuthorization(std::string permission);
  static bool ShouldShowRequestPermissionRationale(std::string permission);
  static void RequestUserAuthorization(std::string permission);
  /// Called when the player has allowed the location. Scripts then start to use it.
  static void OnLocationGranted();
};

}  // namespace dance
