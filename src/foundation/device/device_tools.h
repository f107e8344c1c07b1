// What touches the device rather than the game.
#pragma once
#include "engine/requests/web_client.h"

namespace dance {

class DeviceTools {
  CLASS(DeviceTools, void)
 public:
  // Stored by the scripts: the layout for a screen with a notch, whatever the device has.
  static bool ReadForceNotchScreenSwitch();
  static float ReadForceNotchScreenSize();

  /// Once a folder holds more than `keepCount` files of the pattern, the ones that were not used for longest go: down
  /// to that number, and at least `minDeleteCount`. Failures reach the caller.
  static void DeleteOldestFilesInPath(std::string path, std::string pattern, int keepCount, int minDeleteCount);
  static void DownloadFileAsync2(Shared<WebClient> web, std::string address, std::string fileName, Any userToken);
  static void LuaCallCS_SetDSPBufferSize(int bufferLength, int numBuffers);

  // Permissions of the phone's owner. The answers stand until a script that knows the platform replaces them.
  static int CheckAVCaptureDeviceStatus(int mediaType) { HOTFIX_STATIC(CheckAVCaptureDeviceStatus, mediaType); return -1; }
  static void GrantAVCaptureDeviceStatus(int mediaType) { HOTFIX_STATIC(GrantAVCaptureDeviceStatus, mediaType); }
  static int CheckPHPhotoLibraryStatus(int type) {
    HOTFIX_STATIC(CheckPHPhotoLibraryStatus, type);
    return -1;
  }
  static void CheckPHPhotoLibraryStatusForAccessLevel(int accessLevel) {
    HOTFIX_STATIC(CheckPHPhotoLibraryStatusForAccessLevel, accessLevel);
  }
  static void GrantPHPhotoLibraryStatus(int type) { HOTFIX_STATIC(GrantPHPhotoLibraryStatus, type); }
  static void GrantPHPhotoLibraryStatusForAccessLevel(int accessLevel) {
    HOTFIX_STATIC(GrantPHPhotoLibraryStatusForAccessLevel, accessLevel);
  }
  static void PresentLimitedLibraryPicker() { HOTFIX_STATIC(PresentLimitedLibraryPicker); }
  static int CheckCLLocationStatus(int type) { HOTFIX_STATIC(CheckCLLocationStatus, type); return -1; }
  static void GrantCLLocationStatus(int type) { HOTFIX_STATIC(GrantCLLocationStatus, type); }
  static int CheckCTCellularDataStatus(int type) { HOTFIX_STATIC(CheckCTCellularDataStatus, type); return -1; }
  static void OpenApplicationSetting() { HOTFIX_STATIC(OpenApplicationSetting); }

  /// The names of the folders with newer data. Only replacements call it.
  static std::vector<std::string> GetAllResData_UpdateDir();
};

}  // namespace dance
