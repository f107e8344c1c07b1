// What the client knows about the device it runs on. All facts are plain values: the program sets them at the start, the window
// keeps the screen's size up to date, and tests set whatever they need.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

ENUM(RunningPlatform, Android, IPhone, Windows, Linux, Mac, Editor, WindowsPhone, BlackBerry, Web);
ENUM(Reachability, NotReachable, CarrierData, LocalNetwork);

struct SystemFacts {
  RunningPlatform platform = RunningPlatform::Android;
  std::string dataPath;             // the installed package
  std::string persistentPath;       // where everything is stored
  std::string streamingAssetsPath;  // read-only files inside the package
  std::string operatingSystem = "Linux";
  std::string deviceId, deviceName, renderer;
  int memoryMegabytes = 4096;
  int screenWidth = 1280, screenHeight = 720;
  std::optional<Reachability> reachability;  // when not set, the machine is asked each time

  bool onPhone() const { return platform == RunningPlatform::Android || platform == RunningPlatform::IPhone; }
};

extern constinit SystemFacts systemFacts;

}  // namespace dance
