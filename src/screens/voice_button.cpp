// The button that is held to talk, and the banner that shows what one player says to all.
#include "foundation/events/event_mgr.h"
#include "media/voice/sound_record.h"
#include "ui/text/label/ui_label.h"
#include "widgets/panel.h"
#include "widgets/sprites/sliced_sprite.h"

namespace dance {

/// What a button in one place does with a recording.
class RecordConfigInfo : public Object {
  CLASS(RecordConfigInfo, Object)
 public:
  RecordConfigInfo() { HOTFIX_NEW(); }
  CommonHeader::EVOICE_TYPE VoiceType = CommonHeader::EVOICE_TYPE::NONE;
  bool CanBeginRecord = false;
  Callback<void(std::string szNameKey)> OnRecordSoundAndUploadEnd;
};

/// When a press begins a recording, and how far a drag cancels it, say the scripts.
class SoundRecordButtonCtrl : public LuaBehaviourUpdate {
  CLASS(SoundRecordButtonCtrl, LuaBehaviourUpdate)
 public:
  NESTED_ENUM(SoundRecordButtonCtrl, RecordUIType, Chat, Friend, Mini, BusinessCard, CloseFriend, Lover, Wedding, SoundToText)
  NESTED_ENUM(SoundRecordButtonCtrl, RecordState, Recording, Cancel, End)

  SoundRecordButtonCtrl() { HOTFIX_NEW(); }
  RecordUIType UIType = RecordUIType::Chat;

  void OnPress(bool isPressed) { HOTFIX(OnPress, isPressed); if (luaOnPress) luaOnPress(scriptEnv, isPressed); }
  void OnDrag(Vector2 delta) { HOTFIX(OnDrag, delta); if (luaOnDrag) luaOnDrag(scriptEnv, delta); }
  void OnMouseUp() { HOTFIX(OnMouseUp); }
  void BeginRecord() { HOTFIX(BeginRecord); }
  void CancelRecord() { HOTFIX(CancelRecord); }
  void EndRecord(float delaySendStateMS) { HOTFIX(EndRecord, delaySendStateMS); }
  void DelaySendCountMobileState() { HOTFIX(DelaySendCountMobileState); ExecuteEvent(luaDelaySendCountMobileState); }
  void OnSoundRecording(float time) {
    HOTFIX(OnSoundRecording, time);
    EventMgr::get_Instance()->FireEvent(EEventType::PublicUI_SetSoundCountdown, time);
  }
  void OnRecordSoundAndUploadEnd(std::string szNameKey) { HOTFIX(OnRecordSoundAndUploadEnd, szNameKey); }
  void SetRecordConfigInfoByUIType() { HOTFIX(SetRecordConfigInfoByUIType); }
  void DelRecordSound(std::string szNameKey) { HOTFIX(DelRecordSound, szNameKey); ExecuteEvent(luaDelRecordSound); }

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "SoundRecordButtonCtrl"; }
  void InitLuaFunc() override {
    HOTFIX(InitLuaFunc);
    Super::InitLuaFunc();
    bind(luaOnPress, "OnPress");
    bind(luaOnDrag, "OnDrag");
    bind(luaDelaySendCountMobileState, "DelaySendCountMobileState");
    bind(luaDelRecordSound, "DelRecordSound");
  }
  void Dispose() override {
    HOTFIX(Dispose);
    Super::Dispose();
    luaOnPress = {}, luaOnDrag = {};
    luaDelaySendCountMobileState = luaDelRecordSound = {};
  }

 private:
  Handle<SoundRecord> m_SoundRecord;
  Handle<UILabel> m_BtnLabel;
  std::string m_BtnLabelText;
  Vector2 m_vBeginPos, m_vEndPos;
  RecordState m_CurrState = RecordState::End;
  Shared<RecordConfigInfo> m_CurrRecordConfigInfo = make<RecordConfigInfo>();
  LuaFuncParamLuaTable4 luaOnPress;
  LuaFuncParamLuaTable2 luaOnDrag;
  LuaFuncParamLuaTable1 luaDelaySendCountMobileState, luaDelRecordSound;
};

class HornCtrl : public LuaBehaviourUpdate {
  CLASS(HornCtrl, LuaBehaviourUpdate)
 public:
  using OnHideCallBack = Callback<void()>;
  HornCtrl() { HOTFIX_NEW(); }

  std::int64_t get_CharId() { HOTFIX(get_CharId); return nCharId; }
  bool get_Visible() { HOTFIX(get_Visible); return owner().get_activeInHierarchy(); }
  void set_Visible(bool value) { HOTFIX(set_Visible, value); owner().SetActive(value); }
  /// The time to show it is over.
  void OnShowInvoke() { HOTFIX(OnShowInvoke); set_Visible(false); }
  void OnHideInvoke() { HOTFIX(OnHideInvoke); if (onHideCallBack) onHideCallBack(); }
  void OnClickHeadIcon() { HOTFIX(OnClickHeadIcon); }
  void DoDelayBeginMoveMsgCtrl() { HOTFIX(DoDelayBeginMoveMsgCtrl); }

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "HornCtrl"; }

 private:
  std::int64_t nCharId = 0;  // who says it
  Handle<Panel> panel;
  Handle<SceneObject> objGuildRecruitTip;
  Handle<SlicedSprite> hornBg;
  float msgMoveCount = 0;
  Handle<Transform> transOffset;
  bool m_isHornCtrl3 = false;
  OnHideCallBack onHideCallBack;
};

MEMBERS(RecordConfigInfo) { return {FIELD(VoiceType), FIELD(CanBeginRecord), FIELD(OnRecordSoundAndUploadEnd), CONSTRUCTOR()}; }
MEMBERS(SoundRecordButtonCtrl) {
  return {FIELD(UIType), METHOD(OnSoundRecording), METHOD(OnRecordSoundAndUploadEnd), METHOD(DelRecordSound), HIDDEN(OnPress), HIDDEN(OnDrag),
          HIDDEN(OnMouseUp), HIDDEN(BeginRecord), HIDDEN(CancelRecord), HIDDEN(EndRecord), HIDDEN(DelaySendCountMobileState),
          HIDDEN(SetRecordConfigInfoByUIType), HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HIDDEN(InitLuaFunc), BASE_CALL(InitLuaFunc),
          HIDDEN(Dispose), BASE_CALL(Dispose), DESIGNED_FIELD(m_SoundRecord), DESIGNED_FIELD(m_BtnLabel), HIDDEN_FIELD(m_BtnLabelText),
          HIDDEN_FIELD(m_vBeginPos), HIDDEN_FIELD(m_vEndPos), HIDDEN_FIELD(m_CurrState), HIDDEN_FIELD(m_CurrRecordConfigInfo),
          HOST_CONSTRUCTOR};
}
MEMBERS(HornCtrl) {
  return {READONLY(CharId), PROPERTY(Visible), HIDDEN(OnShowInvoke), HIDDEN(OnHideInvoke), HIDDEN(OnClickHeadIcon),
          HIDDEN(DoDelayBeginMoveMsgCtrl), HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HIDDEN_FIELD(nCharId), DESIGNED_FIELD(panel),
          DESIGNED_FIELD(objGuildRecruitTip), DESIGNED_FIELD(hornBg), DESIGNED_FIELD(msgMoveCount), DESIGNED_FIELD(transOffset),
          DESIGNED_FIELD(m_isHornCtrl3), HIDDEN_FIELD(onHideCallBack), HOST_CONSTRUCTOR};
}

}  // namespace dance
