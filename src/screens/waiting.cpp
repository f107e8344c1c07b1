// Screens and markers that wait for something: a time, an update, a level.
#include "foundation/protocol_enums.h"
#include "luahost/screen_class.h"

namespace dance {
namespace {

/// Closes after its time. Its scripts replace both steps.
class CloseDelay : public LuaBehaviourUpdate {
  CLASS(CloseDelay, LuaBehaviourUpdate)
 public:
  void Start() override { HOTFIX(Start); }
  void Update() override { HOTFIX(Update); }
  void OnEnable() override {
    HOTFIX(OnEnable);
    Super::OnEnable();
  }
  void OnDisable() override {
    HOTFIX(OnDisable);
    Super::OnDisable();
  }
};
MemberList CloseDelay::members() {
  return {HIDDEN(Start),    HIDDEN(Update),    HIDDEN(OnEnable),    HIDDEN(OnDisable),
          BASE_CALL(Start), BASE_CALL(Update), BASE_CALL(OnEnable), BASE_CALL(OnDisable)};
}

const ScreenClass waitingScreens[] = {
    {.name = "PlayWaitEvent", .base = extends<LuaBehaviourUpdate>()},
    {.name = "LoadingWaitEvent",
     .base = extends<LuaBehaviourUpdate>(),
     .fields = {{"TimeOut", 0.f},
                hidden("m_fTime", 0.f),
                hidden("m_fTimeoutStarttime", 0.f),
                hidden("CachedTransfrom", Handle<Transform>()),
                hidden("ROTATION_SPEED", -360.f)}},
    {.name = "UpdateMessageBoxEvent",
     .handlers = {hidden("OnUpdateCheck").takes(Arg::Bool),
                  allHidden("ForceUpdateClick", "SkipUpdateClick", "ForceUpdateOffline")}},
    {.name = "CloseDelay",
     .base = extends<CloseDelay>(),
     .fields = {{"delayTime", 60.f}, hidden("isStart", false), hidden("m_timer", 0.f)}},
    {.name = "MusicLogoMainEvent", .base = extends<LuaBehaviourUpdate>(), .handlers = {hidden("Close")}},
    {.name = "SystemSwitch", .fields = {{"Switch", MusicCodec::ESystemSwitch::Max}}},
    {"CoroutineHolder"},
};

}  // namespace
}  // namespace dance
