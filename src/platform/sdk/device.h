// Questions and requests to the device: through the app's Android activity, and through its support class.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

struct PlatformControl {
  CLASS(PlatformControl, void)
 public:
  /// Scripts show the box.
  static void PopupMessageBox(std::string msgTip, std::string sure, std::string cancel) {
    HOTFIX_STATIC(PopupMessageBox, msgTip, sure, cancel);
  }
  // Whether the display has a notch, by the kind of device, by a list, and by its own word.
  static bool IsiPhoneXAlign() { HOTFIX_STATIC(IsiPhoneXAlign); return false; }
  static bool IsAndroidAlign() { HOTFIX_STATIC(IsAndroidAlign); return false; }
  static bool IsAutoAndroidAlign() { HOTFIX_STATIC(IsAutoAndroidAlign); return false; }
  // In lower case; empty where the device does not say.
  static std::string GetAndroidDeviceBrand() { HOTFIX_STATIC(GetAndroidDeviceBrand); return {}; }
  static std::string GetAndroidDeviceModel() { HOTFIX_STATIC(GetAndroidDeviceModel); return {}; }
  static int GetTotalMemory();           // KiB
  static std::int64_t GetFreeMemory();   // bytes
  static void CopyTextToClipboard(std::string szDeviceString);
  static std::string getDiskFilesDir();
  /// The server's address as this network reaches it, and its kind: "1.2.3.4&&ipv4".
  static std::string GetIPv6(std::string host, std::string port) { HOTFIX_STATIC(GetIPv6, host, port); return host + "&&ipv4"; }
};

struct GameReport {
  CLASS(GameReport, void)
 public:
  /// Of the operating system; nothing when the device does not say.
  static std::optional<std::string> GetDeviceVersion();
};

}  // namespace dance
