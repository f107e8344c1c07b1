// The settings screen.
#include "engine/system_facts.h"
#include "foundation/log/client_log.h"
#include "foundation/protocol_enums.h"
#include "foundation/switches/game_enums.h"
#include "luahost/script_class.h"
#include "ui/motion/animation/ui_animation.h"

namespace dance {
namespace {

struct Settings {
  // Max closes the list and doubles as the starting value of mSwitch in the table below, so it
  // must stay distinct from the real options before it.
  NESTED_ENUM(SysSettingsEvent, ESysBaseSwitch, Match_Room, Match_Lev, Match_Music, LBS, Dancers, FixCamera, Power, Web,
              Shake_NoUse, BatchMusicDownload, ImageEffect, Max);
  NESTED_ENUM(SysSettingsEvent, ESysTopTableType, Base, Switch, Tutorial);
};

/// The row of one option. Scripts add it to `allSettingEvent`.
class SysHighLvSwitchEvent : public LuaBehaviour {
  CLASS(SysHighLvSwitchEvent, LuaBehaviour)
 public:
  using Rows = List<Handle<SysHighLvSwitchEvent>>;
  // One list serves all rows. It holds handles, and an entry may be empty, so test each one before
  // use. The pointer is const but the list behind it is not.
  inline static const Shared<Rows> allSettingEvent = make<Rows>();
  MusicCodec::OptionsType highLvSwitchType{};
  Handle<SceneObject> animGroup, parent;

  // Searches in the order of the list and returns the first live row of the type, so of two rows
  // with the same type the earlier one wins. The result is null when no row matches.
  static SysHighLvSwitchEvent* GetSettingEventMonoByType(MusicCodec::OptionsType type) {
    HOTFIX_STATIC(GetSettingEventMonoByType, type);
    for (auto& row : allSettingEvent->items)
      if (row && row->highLvSwitchType == type) return row.get();
    return nullptr;
  }
  static void ClearAllEventReference() {
    HOTFIX_STATIC(ClearAllEventReference);
    // Empties the list in place instead of replacing it, so whoever already holds the shared list
    // sees it empty too.
    allSettingEvent->Clear();
  }
  void PlayStateAnimation(bool state, bool finishImmediate) {
    HOTFIX(PlayStateAnimation, state, finishImmediate);
    // Walks a copy, so that a change to mSwitchAnim while an animation starts cannot invalidate
    // the loop.
    for (auto& animation : std::vector(mSwitchAnim)) {
      if (!animation) continue;
      animation->Play(state);
      // The handle is tested a second time because it may have become empty during Play.
      if (finishImmediate && animation) animation->FinishImmediate(true);
    }
  }

 private:
  // Both conditions must hold: the platform is an iPhone and the system's name contains this exact
  // lower-case text. On an iPhone "ios 9.3" matches, while "ios 10.1" does not. The name is logged
  // whatever the outcome.
  bool CheckIOSVersion() {
    HOTFIX(CheckIOSVersion);
    const std::string& system = systemFacts.operatingSystem;
    ClientLog::Instance->LogEx("---------------------------SystemInfo.operatingSystem : " + system);
    return systemFacts.platform == RunningPlatform::IPhone && system.find("ios 9") != system.npos;
  }
  std::vector<Handle<UIAnimation>> mSwitchAnim;
};
MemberList SysHighLvSwitchEvent::members() {
  return {FIELD(allSettingEvent),
          FIELD(highLvSwitchType),
          FIELD(animGroup),
          FIELD(parent),
          METHOD(GetSettingEventMonoByType),
          METHOD(ClearAllEventReference),
          METHOD(PlayStateAnimation),
          HIDDEN(CheckIOSVersion),
          DESIGNED_FIELD(mSwitchAnim)};
}

// Links the settings screens to their scripts. The slider handlers declare a float argument, while
// OnClickTopTableSetting is set to pass the field topTableType and OnClickSwitchButton to pass the
// row itself. The entry for SysHighLvSwitchEvent extends the C++ class above, so its list and
// lookup stay in C++ and only the click handler is added here.
const ScriptClass settingScreens[] = {
    {.name = "SysSettingsEvent",
     .fields = {{"mSwitch", Settings::ESysBaseSwitch::Max},
                {"eType", ESysSettingsType::None},
                {"topTableType", Settings::ESysTopTableType::Base},
                hidden("mLastCheckTime", 0.f)},
     .handlers = {allHidden("OnClose", "OnOpenImpromptu", "SwitchType"),
                  on("OnClickTopTableSetting").passesField("topTableType"), hidden("OnMusicSliderChange").takes(Arg::Float),
                  allHidden("OnMusicSliderButtonLeft", "OnMusicSliderButtonRight"),
                  hidden("OnVoiceSliderChange").takes(Arg::Float),
                  allHidden("OnVoiceSliderButtonLeft", "OnVoiceSliderButtonRight"),
                  hidden("OnGraphicSliderChange").takes(Arg::Float),
                  allHidden("OnGraphicsSliderButtonLeft", "OnGraphicsSliderButtonRight"),
                  hidden("OnGroundCountSliderChange").takes(Arg::Float),
                  allHidden("OnClickBatchDownload", "OnClickWeb", "OnClickPower", "OnCheckUpdate")},
     .hooks = {"OnClickOpenWall"}},
    {.name = "SysHighLvSwitchEvent",
     .base = extends<SysHighLvSwitchEvent>(),
     .handlers = {on("OnClickSwitchButton").passesSelf()}},
    {.name = "SettingSoundTip", .handlers = {hidden("OnPress").takes(Arg::Bool)}},
};

}  // namespace
}  // namespace dance
