// A voice message as players see it: a bubble that says how long the message is, and plays it when clicked. The script class
// UIVoiceCtrl does all of that.
#pragma once
#include "engine/physics/collider.h"
#include "foundation/paths/speaker_data.h"
#include "luahost/lua_behaviour.h"
#include "widgets/sprites/sliced_sprite.h"

namespace dance {

class UILabel;

class UIVoiceCtrl : public LuaBehaviour {
  CLASS(UIVoiceCtrl, LuaBehaviour)
 public:
  using OnVoicePlay = Callback<void()>;

  UIVoiceCtrl() { HOTFIX_NEW(); }

  /// Widths of the bubble, for the shortest and the longest message.
  inline static int MIN_VOICE_CTRL_LEN = 140, MAX_VOICE_CTRL_LEN = 250;

  Shared<SpeakerData> get_speakerData() { HOTFIX(get_speakerData); return m_Data; }
  void set_speakerData(Shared<SpeakerData> data) { HOTFIX(set_speakerData, data); m_Data = data; }
  /// Used by scripts only: whether the bubble is wider for longer messages.
  bool get_AutoSize() { HOTFIX(get_AutoSize); return m_AutoSize; }
  void set_AutoSize(bool on) { HOTFIX(set_AutoSize, on); m_AutoSize = on; }
  void set_played(bool played);
  /// Used by scripts only: what to call when the message plays.
  OnVoicePlay onVoicePlayCallback;

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "UIVoiceCtrl"; }
  void InitLuaFunc() override;
  void Dispose() override;

 private:
  static constexpr float MIN_VOICE_TIME_LEN = 3;
  float get_MAX_VOICE_TIME_LEN() { HOTFIX(get_MAX_VOICE_TIME_LEN); return 10; }
  void OnClickSound();

  Handle<UILabel> m_txtTimeLen;
  Handle<SceneObject> m_objBackGround, m_objNewMsgFlag, m_objPlayFinishFlag;
  Handle<BoxCollider> m_BoxCollider;
  Handle<SlicedSprite> m_SprBackGround;
  Handle<Component> m_SprAnimation, m_SprVipChat;
  Shared<SpeakerData> m_Data;
  bool m_AutoSize = true;
  float m_fTimeLen = 0;
  LuaFunctionRef luaOnClickSound;
  inline static Handle<UIVoiceCtrl> mLastPlayCtrl;
};

}  // namespace dance
