// What the client wants to know about the device it runs on. Scripts find all of it among the members of PlatformControl.
// Questions that the running activity answers are rows:
//
//   const auto bytes = callPhone<DeviceFacts>("GetFreeMemory").as<std::int64_t>();
#pragma once
#include "platform/phone_calls.h"

namespace dance {

struct DeviceFacts {
  CLASS(DeviceFacts, void)
 public:
  static int GetTotalMemory();  // KiB
  /// Returns the host unchanged, but marked as IPv4: "1.2.3.4&&ipv4". Nothing is looked up.
  static std::string GetIPv6(std::string host, std::string port) {
    HOTFIX_STATIC(GetIPv6, host, port);
    return host + "&&ipv4";
  }

  // These are in lower case, and empty when the device doesn't name them.
  static std::string GetAndroidDeviceBrand();
  static std::string GetAndroidDeviceModel();
  /// Counts the entries that match this device in a list from the scripts' settings. An entry is "brand&#part of the model", in
  /// lower case, and commas separate the entries.
  static int timesListed(std::string_view setting, const std::string& brand, const std::string& model);
  static std::string GetDeviceModelNameByDeviceString(std::string text);
  static std::string GetiOSDeviceModelName();

  // Whether the display has a notch: IsAndroidAlign looks in the scripts' list of devices, IsAutoAndroidAlign asks the device.
  // Both keep their answers. GetAndroidDeviceisAlign asks the device with each call.
  static bool IsiPhoneXAlign() { HOTFIX_STATIC(IsiPhoneXAlign); return false; }
  static bool IsAndroidAlign();
  static bool IsAutoAndroidAlign();
  static bool GetAndroidDeviceisAlign();
  /// Lets scripts say whether there is a notch; "0" means none. This doesn't lay out the interface again.
  static void AndroidSendEngineIsAlign(std::string isAlign);
  /// Called when a notch is found, so that the interface makes room for it.
  inline static void (*makeRoom)() = [] {};

 private:
  inline static bool isInitAndroidDeviceInfo = false, isAndroidAlign = false;
  inline static bool isInitAutoAndroidDeviceInfo = false, isAutoAndroidAlign = false;
  inline static std::string m_szDeviceModelName;

  // Scripts keep track here of sending their push token.
  inline static bool mSendToketen = false, mCanSendToken = false;
  inline static float m_fSendTokenTime = 0, m_fSendProcessTime = 0, m_fSendCheckTime = 0;
  inline static int m_iTrySendToken = 0;
};

}  // namespace dance
