#include "platform/sdk/publisher/sides.h"

#include "foundation/log/client_log.h"
#include "platform/android_host.h"
#include "platform/sdk/publisher/channel_sdk.h"

namespace dance::publisher {

namespace {

constexpr char facadeName[] = "com.quenby.pavis.base.SdkEng", managerName[] = "com.quenby.pavis.base.SdkMgr",
               plugInName[] = "com.quenby.pavis.pavis4EnginePlugin.AndroidPlugin";

std::string shortName(const PhoneRequest& request) { return request.name.substr(std::string_view("quenby_").size()); }

void sayFacade(const PhoneRequest& request) {
  ChannelSdkController::quenby_log(shortName(request) + " client " + request.method + " calling...");
  if (request.name == "quenby_callSdkApi")  // the arguments themselves stay out of the log
    ClientLog::Instance->LogErrorEx("android call " + request.method + " with " +
                                    (request.arguments ? std::string(List<Any>::typeName) : "null"));
}
void sayManager(const PhoneRequest& request) {
  ChannelSdkController::quenby_log("quenby_callSdkLogApi " + request.method + " calling...");
}
void sayClass(const PhoneRequest& request) {
  ChannelSdkController::quenby_log(request.name == "quenby_callRawSdkApi"
                                       ? "client callRawSdkApi " + request.javaClass + " " + request.method + " calling..."
                                       : "callSdkApiReturnString client " + request.method + " calling...");
}
void saySingleton(const PhoneRequest& request) {
  ChannelSdkController::quenby_log(request.name + " " + request.javaClass + "." + request.object + "()." + request.method +
                                   " calling...");
}

// The rows that carry the calls of the sides below. Scripts don't see them until they have replaced something in this class.
const PhoneCalls<ChannelSdkController> facadeCalls(
    {.javaClass = facadeName, .object = "getInst", .before = sayFacade, .failed = sayFailure},
    {{"quenby_callSdkApi", "", "ML"},
     {"quenby_callSdkApiReturnString", "", "ML", ""},
     {"quenby_callSdkApiReturnInt", "", "ML", 0},
     {"quenby_callSdkApiReturnBool", "", "ML", false}},
    false);
const PhoneCalls<ChannelSdkController> managerCalls(
    {.javaClass = managerName, .object = "getInst", .before = sayManager, .failed = sayFailure},
    {{"quenby_callSdkLogApi", "", "ML"}, {"quenby_callSdkLogApiReturnstring", "", "ML", ""}}, false);
const PhoneCalls<ChannelSdkController> classCalls({.before = sayClass, .failed = sayFailure},
                            {{"quenby_callRawSdkApi", "", "CML"}, {"quenby_callSdkApiReturnSysString", "", "CML", ""}}, false);
const PhoneCalls<ChannelSdkController> activityCalls(
    {.javaClass = plugInName, .object = "currentActivity", .failed = sayFailure}, {{"quenby_callApiPublic", "", "M"}}, false);

// With these, scripts reach any Java class that has a static method which returns its only object.
const PhoneCalls<ChannelSdkController> singletonCalls({.before = saySingleton, .failed = sayFailure},
                                {{"callSingletonApi", "", "COML"},
                                 {"callSingletonApiNoParam", "", "COM"},
                                 {"callSingletonApiReturnBool", "", "COML", false},
                                 {"callSingletonApiReturnBoolNoParam", "", "COM", false},
                                 {"callSingletonApiReturnInt", "", "COML", -1},
                                 {"callSingletonApiReturnIntNoParam", "", "COM", -1},
                                 {"callSingletonApiReturnString", "", "COML", ""},
                                 {"callSingletonApiReturnStringNoParam", "", "COM", ""}});
const PhoneCalls<ChannelSdkController> publicCalls({.failed = sayFailure, .through = &activityCalls},
                                                   {{"quenby_callPublic", "", "M"}});

}  // namespace

constinit const PhoneSide facade{.failed = sayFailure, .through = &facadeCalls},
    manager{.failed = sayFailure, .through = &managerCalls},
    facadeClass{.javaClass = facadeName, .failed = sayFailure, .through = &classCalls},
    plugIn{.javaClass = plugInName, .failed = sayFailure, .through = &classCalls};

void sayFailure(const PhoneRequest&, const std::string& why) { ClientLog::Instance->LogError("sdkerr:" + why); }
PhoneSide announcing(PhoneSide side) {
  side.before = [](const PhoneRequest& request) {
    ChannelSdkController::quenby_log("callSdkApi client " + shortName(request) + " calling...");
  };
  return side;
}

}  // namespace dance::publisher
