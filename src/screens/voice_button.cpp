// The button that is held to talk, and the banner that shows what one player says to all.
#include "foundation/events/event_mgr.h"
#include "luahost/script_class.h"
#include "media/voice/sound_record.h"
#include "ui/text/label/ui_label.h"
#include "widgets/panel.h"
#include "widgets/sprites/sliced_sprite.h"

namespace dance {

/// What happens to a recording. It depends on the screen that the button belongs to.
class RecordConfigInfo : public Record {
  CLASS(RecordConfigInfo, Record)
 public:
  RecordConfigInfo() { HOTFIX_NEW(); }
  // A new record starts with no voice type, with recording not allowed and with an empty callback,
  // so whoever creates one has to fill in what the screen needs.
  CommonHeader::EVOICE_TYPE VoiceType = CommonHeader::EVOICE_TYPE::NONE;
  bool CanBeginRecord = false;
  Callback<void(std::string szNameKey)> OnRecordSoundAndUploadEnd;
};

/// Scripts decide when a press starts a recording, and how far a drag cancels it.
class SoundRecordButtonCtrl : public LuaBehaviourUpdate {
  CLASS(SoundRecordButtonCtrl, LuaBehaviourUpdate)
 public:
  // Chat is the starting UIType in the table below, and a new button starts in the state End, so
  // it does not count as recording.
  NESTED_ENUM(SoundRecordButtonCtrl, RecordUIType, Chat, Friend, Mini, BusinessCard, CloseFriend, Lover, Wedding, SoundToText)
  NESTED_ENUM(SoundRecordButtonCtrl, RecordState, Recording, Cancel, End)

  void OnSoundRecording(float time) {
    HOTFIX(OnSoundRecording, time);
    // Passes the time on unchanged as an event, so the button needs no link to the display that
    // shows the countdown.
    EventMgr::get_Instance()->FireEvent(EEventType::PublicUI_SetSoundCountdown, time);
  }

 private:
  // This method and the next four have no body beyond the HOTFIX line, so any effect must come in
  // through it. They are still listed in members(), which keeps their names and arguments known to
  // scripts.
  void OnMouseUp() { HOTFIX(OnMouseUp); }
  void BeginRecord() { HOTFIX(BeginRecord); }
  void CancelRecord() { HOTFIX(CancelRecord); }
  void EndRecord(float delaySendStateMS) { HOTFIX(EndRecord, delaySendStateMS); }
  void SetRecordConfigInfoByUIType() { HOTFIX(SetRecordConfigInfoByUIType); }
};
MemberList SoundRecordButtonCtrl::members() {
  return {METHOD(OnSoundRecording), HIDDEN(OnMouseUp), HIDDEN(BeginRecord), HIDDEN(CancelRecord), HIDDEN(EndRecord),
          HIDDEN(SetRecordConfigInfoByUIType)};
}

// Completes the class above with the fields and handlers that scripts work with. The
// RecordConfigInfo is created while this table is being initialised, not when a button is pressed.
// DelRecordSound accepts a text but passes nothing on. The hook OnRecordSoundAndUploadEnd has the
// same name as the callback in RecordConfigInfo, but the two are declared separately.
static const ScriptClass voiceButton{
    .name = "SoundRecordButtonCtrl",
    .base = extends<SoundRecordButtonCtrl>(),
    .fields = {{"UIType", SoundRecordButtonCtrl::RecordUIType::Chat},
               hidden("m_SoundRecord", Handle<SoundRecord>()),
               hidden("m_BtnLabel", Handle<UILabel>()),
               hidden("m_BtnLabelText", ""),
               hidden("m_vBeginPos", Vector2()),
               hidden("m_vEndPos", Vector2()),
               hidden("m_CurrState", SoundRecordButtonCtrl::RecordState::End),
               hidden("m_CurrRecordConfigInfo", make<RecordConfigInfo>())},
    .handlers = {hidden("OnPress").takes(Arg::Bool), hidden("OnDrag").takes(Arg::Any), hidden("DelaySendCountMobileState"),
                 on("DelRecordSound").takes(Arg::Text).passesNothing()},
    .hooks = {"OnRecordSoundAndUploadEnd"}};

// Shows or hides a banner by switching its own scene object on and off; no separate flag is kept.
// Hiding and telling others about it are two steps: OnShowInvoke hides the banner without running
// the callback, and OnHideInvoke runs the callback without hiding anything. Code that needs both
// must call both.
class HornCtrl : public LuaBehaviourUpdate {
  CLASS(HornCtrl, LuaBehaviourUpdate)
 public:
  using OnHideCallBack = Callback<void()>;

  // Gives 0 until nCharId is filled in. The property is read-only, and no method of this class
  // writes the field.
  std::int64_t get_CharId() { HOTFIX(get_CharId); return nCharId; }
  // Reads the state within the whole hierarchy, while the setter changes only this object. After
  // set_Visible(true) under an inactive parent, this still returns false.
  bool get_Visible() { HOTFIX(get_Visible); return owner().get_activeInHierarchy(); }
  void set_Visible(bool value) { HOTFIX(set_Visible, value); owner().SetActive(value); }
  /// For scripts to call when the banner's time is up: hides it.
  void OnShowInvoke() { HOTFIX(OnShowInvoke); set_Visible(false); }
  // The callback is optional, so an empty one is skipped.
  void OnHideInvoke() { HOTFIX(OnHideInvoke); if (onHideCallBack) onHideCallBack(); }
  void OnClickHeadIcon() { HOTFIX(OnClickHeadIcon); }
  void DoDelayBeginMoveMsgCtrl() { HOTFIX(DoDelayBeginMoveMsgCtrl); }

 private:
  std::int64_t nCharId = 0;  // the player who speaks
  Handle<Panel> panel;
  Handle<SceneObject> objGuildRecruitTip;
  Handle<SlicedSprite> hornBg;
  float msgMoveCount = 0;
  Handle<Transform> transOffset;
  bool m_isHornCtrl3 = false;
  OnHideCallBack onHideCallBack;
};

// Listing the constructor lets scripts create a configuration themselves instead of only changing
// an existing one.
MEMBERS(RecordConfigInfo) { return {FIELD(VoiceType), FIELD(CanBeginRecord), FIELD(OnRecordSoundAndUploadEnd), CONSTRUCTOR()}; }
MemberList HornCtrl::members() {
  return {READONLY(CharId), PROPERTY(Visible), HIDDEN(OnShowInvoke), HIDDEN(OnHideInvoke), HIDDEN(OnClickHeadIcon),
          HIDDEN(DoDelayBeginMoveMsgCtrl), HIDDEN_FIELD(nCharId), DESIGNED_FIELD(panel), DESIGNED_FIELD(objGuildRecruitTip),
          DESIGNED_FIELD(hornBg), DESIGNED_FIELD(msgMoveCount), DESIGNED_FIELD(transOffset), DESIGNED_FIELD(m_isHornCtrl3),
          HIDDEN_FIELD(onHideCallBack)};
}
// Needs only a name and a base, because the fields and methods all come from HornCtrl::members().
static const ScriptClass horn{.name = "HornCtrl", .base = extends<HornCtrl>()};

}  // namespace dance
