// Functions that concern the device rather than the game.
#pragma once
#include "engine/requests/web_client.h"

namespace dance {

class DeviceTools {
  CLASS(DeviceTools, void)
 public:
  // Scripts store these settings to force the layout for a screen with a notch, whatever the device has.
  static bool ReadForceNotchScreenSwitch();
  static float ReadForceNotchScreenSize();

  /// If a folder has more than `keepCount` files that match the pattern, the least recently used ones are deleted until that
  /// number is left, but at least `minDeleteCount` of them. Throws when that fails.
  static void DeleteOldestFilesInPath(std::string path, std::string pattern, int keepCount, int minDeleteCount);
  static void DownloadFileAsync2(Shared<WebClient> web, std::string address, std::string fileName, Any userToken);
  static void LuaCallCS_SetDSPBufferSize(int bufferLength, int numBuffers);

  // Permissions that the phone's owner grants. These functions stand in until a script that knows the platform replaces them.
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

  /// The names of the folders with newer data. Scripts can only call it once they have replaced something in GlobalFunction.
  static std::vector<std::string> GetAllResData_UpdateDir();
};

}  // namespace dance
