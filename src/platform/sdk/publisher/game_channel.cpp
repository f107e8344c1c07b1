#include "platform/sdk/publisher/game_channel.h"

#include "foundation/switches/common_defines.h"
#include "platform/device/game_report.h"
#include "platform/sdk/publisher/channel_sdk.h"

namespace dance {

/// Empty when there is no SDK to tell it.
static std::string sdkChannel() { return callPhone<ChannelSdkController>("quenby_getChannel").toText(); }

std::string GameChannel::GetChannelName() {
  HOTFIX_STATIC(GetChannelName);
  if (!m_szGameChannel.empty()) return m_szGameChannel;
  if (!CommonDefines::isQuenbyAndroidVersion() && !CommonDefines::IsQUENBYIOSVersion()) return m_szGameChannel = "1001";
  return m_szGameChannel = sdkChannel();
}

bool GameChannel::isQuenbyVersion() {
  HOTFIX_STATIC(isQuenbyVersion);
  return CommonDefines::IsQUENBYIOSVersion() || sdkChannel() == "quenby";
}

GlobalValue::Text GameChannel::get_DeviceVersion() {
  HOTFIX_STATIC(get_DeviceVersion);
  if (!m_szDeviceVersion || m_szDeviceVersion->empty())
    m_szDeviceVersion = callPhone<GameReport>("GetDeviceVersion").to<GlobalValue::Text>();
  return m_szDeviceVersion;
}

MemberList GameChannel::members() {
  return {METHOD(GetChannelName), METHOD(isQuenbyVersion), READONLY(DeviceVersion), HIDDEN_FIELD(m_szGameChannel),
          HIDDEN_FIELD(m_szDeviceVersion)};
}
static const Extension ofGame(classOf<GlobalValue>(), GameChannel::members);

}  // namespace dance
