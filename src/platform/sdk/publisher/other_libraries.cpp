// The publisher's other two libraries on the phone: the review of what players write, and the payment service.
#include <iostream>

#include "engine/log.h"
#include "foundation/log/client_log.h"
#include "foundation/switches/common_defines.h"
#include "platform/android_host.h"
#include "platform/sdk/publisher/channel_sdk.h"
#include "platform/sdk/publisher/sides.h"

namespace dance {

namespace {

constexpr char reviewClass[] = "com.quenby.environment.EnvManager";

PhoneSide reviewSide() {
  PhoneSide side = publisher::announcing(publisher::facadeClass);
  side.javaClass = reviewClass;
  return side;
}
const PhoneCalls<ChannelSdkController> reviews(reviewSide(), {{"quenby_reviewNickname", "reviewNicknameV2", "T", ""},
                                                              {"quenby_reviewWords", "reviewWordsV2", "TTT", ""}});

const PhoneSide reviewLog{.javaClass = reviewClass, .failed = [](const PhoneRequest&, const std::string& why) {
                            ClientLog::Instance->LogError("EnableLog Environment SDK:" + why);
                          }};
const PhoneCalls<ChannelSdkController> reviewLogCalls(reviewLog, {{"quenby_enableEnvLog", "enableLog", "B"}});

}  // namespace

void ChannelSdkController::quenby_initEnvSDK(std::string gameid, std::string rkey, std::string host) {
  HOTFIX_STATIC(quenby_initEnvSDK, gameid, rkey, host);
  try {
    quenby_log("callSdkApi client initEnvSDK calling...");
  } catch (const std::exception& failure) {  // from a script that replaces quenby_log
    return ClientLog::Instance->LogError(std::string("init Environment SDK:") + failure.what());
  }
  try {
    const Any activity = android_host::call(android_host::player, "currentActivity");
    if (activity) android_host::call(reviewClass, "initSDK", {activity, gameid, rkey, host});
  } catch (const std::exception& failure) {
    std::cout << "initenvironmentManager failed, an unexpected error: " << failure.what() << std::endl;
  }
}

void ChannelSdkController::callSdkApi(std::string apiName, Shared<List<Any>> args) {
  HOTFIX_STATIC(callSdkApi, apiName, args);
  try {
    if (!CommonDefines::isQuenbyAndroidVersion()) return;
    try {
      const AnyList& arguments = present(args.get()).items;
      android_host::methodsOf("com.quenby.vantle");
      engine_log::info("android call " + apiName + " with " + std::string(List<Any>::typeName));
      android_host::call("com.quenby.vantle", apiName, arguments);
    } catch (const std::exception&) {
      std::string line = "android call ";
      for (int i = 0; i < 10; ++i) line += "Exception";
      engine_log::error(line);
    }
  } catch (const std::exception& failure) {  // from a script that replaces isQuenbyAndroidVersion
    ClientLog::Instance->LogError(std::string("sdkerr:") + failure.what());
  }
  ClientLog::Instance->Log("android logcat callSdkApi apiName=" + apiName);
}

}  // namespace dance
