// Voice rooms, which the app's activity runs. Scripts exchange JSON with it.
#include "platform/device/activity_calls.h"

namespace dance {

// Holds two fields for scripts and no behaviour. The rows below are registered for this type,
// which is how callers name them.
struct OrvoRealTimeVoiceMgr {
  CLASS(OrvoRealTimeVoiceMgr, void)
 public:
  static constexpr int bufSize = 2048;
  inline static std::int64_t jsonBuffer = 0;
};
MEMBERS(OrvoRealTimeVoiceMgr) { return {FIELD(bufSize), FIELD(jsonBuffer)}; }

namespace {

using namespace running_activity;
using VoiceCalls = PhoneCalls<OrvoRealTimeVoiceMgr>;

// Failures here are logged with the phone's method name, such as "RealTimeVoiceStart".
const VoiceCalls rooms(activity(sayCall, announce), {{"StartInit", "RealTimeVoiceStart"},
                                                     {"ControlMini", "RealTimeVoiceControlMini", "TI", ""}});
// These log only the reason of a failure, but announce has named the method just before.
const VoiceCalls others(activity(sayWhy, announce), {{"CloseAudioService", "RealTimeVoiceClose", "", 0},
                                                     {"GetJsonData", "GetJsonData", "", ""}});

}  // namespace
}  // namespace dance
