// The device's camera, for a picture that the player takes.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

struct UniCamera {
  CLASS(UniCamera, void)
 public:
  /// Opens the camera. The scene object `objName` is told the outcome by one of the two messages.
  static void GetImageFormCamera(std::string objName, std::string callbackOnSuccess, std::string callbackOnCancel);
};

}  // namespace dance
