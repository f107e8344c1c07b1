/*
 * Links a voice bubble to its Lua script. InitLuaFunc binds the script's OnClickSound, the method
 * of the same name runs it, and Dispose lets it go. Besides that, the code here only switches the
 * mark for new messages and registers the class as UISpeakerWidget with the script UIVoiceCtrl.
 */
#include "ui/text/tags/ui_voice_ctrl.h"

#include "luahost/script_class.h"
#include "ui/text/label/ui_label.h"

namespace dance {

void UIVoiceCtrl::InitLuaFunc() {
  HOTFIX(InitLuaFunc);
  LuaBehaviour::InitLuaFunc();
  bind(luaOnClickSound, "OnClickSound");
}
void UIVoiceCtrl::Dispose() {
  HOTFIX(Dispose);
  LuaBehaviour::Dispose();
  // Gives up the reference, so that this object no longer keeps the Lua function alive.
  luaOnClickSound = {};
}
void UIVoiceCtrl::OnClickSound() {
  HOTFIX(OnClickSound);
  ExecuteEvent(luaOnClickSound);
}
void UIVoiceCtrl::set_played(bool played) {
  HOTFIX(set_played, played);
  // The mark stands for an unplayed message, so played = true hides it and false shows it. A
  // bubble without a mark is left as it is.
  if (m_objNewMsgFlag) m_objNewMsgFlag->SetActive(!played);
}

MEMBERS(UIVoiceCtrl) {
  return {PROPERTY(speakerData), PROPERTY(AutoSize), WRITEONLY(played), FIELD(onVoicePlayCallback), FIELD(MIN_VOICE_CTRL_LEN),
          FIELD(MAX_VOICE_CTRL_LEN), HIDDEN_FIELD(MIN_VOICE_TIME_LEN), READONLY(MAX_VOICE_TIME_LEN), HIDDEN(GetLuaScript),
          BASE_CALL(GetLuaScript), HIDDEN(InitLuaFunc), BASE_CALL(InitLuaFunc), HIDDEN(Dispose), BASE_CALL(Dispose),
          HIDDEN(OnClickSound), DESIGNED_FIELD(m_txtTimeLen), DESIGNED_FIELD(m_objBackGround), DESIGNED_FIELD(m_objNewMsgFlag),
          DESIGNED_FIELD(m_objPlayFinishFlag), DESIGNED_FIELD(m_BoxCollider), DESIGNED_FIELD(m_SprBackGround),
          DESIGNED_FIELD(m_SprAnimation), DESIGNED_FIELD(m_SprVipChat), HIDDEN_FIELD(m_Data), DESIGNED_FIELD(m_AutoSize),
          HIDDEN_FIELD(m_fTimeLen), HIDDEN_FIELD(luaOnClickSound), HIDDEN_FIELD(mLastPlayCtrl), HOST_CONSTRUCTOR};
}

/// The voice messages inside texts.
static const ScriptClass speakerWidget{
    .name = "UISpeakerWidget", .script = "UIVoiceCtrl", .base = extends<UIVoiceCtrl>()};

}  // namespace dance
