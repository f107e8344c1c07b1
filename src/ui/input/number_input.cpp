// Screens where players enter numbers and passwords, with their plus and minus buttons, and keys that press a button.
#include "engine/clock.h"
#include "engine/drawing/input.h"
#include "foundation/events/event_mgr.h"
#include "luahost/script_class.h"

namespace dance {

/// A plus or minus button, which fires an event with each press.
class InputNumberUpdateEvent : public LuaBehaviourUpdate {
  CLASS(InputNumberUpdateEvent, LuaBehaviourUpdate)
 public:
  bool mIsAdd = false;

  void OnPress(bool press) {
    HOTFIX(OnPress, press);
    if (luaOnPress) luaOnPress(scriptEnv, press);
    m_bPress = press;
    if (!press) return;
    m_fTick = float(gameClock.realTime) + DEFAULT;
    EventMgr::get_Instance()->FireEvent(mIsAdd ? EEventType::InputNumberAdd : EEventType::InputNumberDec, {});
  }

 protected:
  void InitLuaFunc() override { HOTFIX(InitLuaFunc); Super::InitLuaFunc(); bind(luaOnPress, "OnPress"); }
  void Dispose() override { HOTFIX(Dispose); Super::Dispose(); luaOnPress = {}; }

 private:
  bool m_bPress = false;  // only scripts read this and m_fTick
  float m_fTick = 0, DEFAULT = 0.15f;
  LuaFuncParamBool1 luaOnPress;
};
MemberList InputNumberUpdateEvent::members() {
  return {FIELD(mIsAdd), HIDDEN(OnPress), HIDDEN_FIELD(m_bPress), HIDDEN_FIELD(m_fTick), DESIGNED_FIELD(DEFAULT),
          HIDDEN_FIELD(luaOnPress), HIDDEN(InitLuaFunc), BASE_CALL(InitLuaFunc), HIDDEN(Dispose), BASE_CALL(Dispose)};
}

/// Makes a key act like a finger: it presses and clicks this component's object.
class GUIKeyboard : public Component {
  CLASS(GUIKeyboard, Component)
 public:
  GUIKeyboard() { HOTFIX_NEW(); }
  int KeyBind = 0;
  bool UseKeyboard = true;

  void Awake() override { HOTFIX(Awake); }
  void OnEnable() override { HOTFIX(OnEnable); wasDown_ = input.down(KeyBind); }
  void Update() override {
    HOTFIX(Update);
    const bool pressed = input.pressed(KeyBind), down = input.down(KeyBind), lifted = !down && (pressed || wasDown_);
    wasDown_ = down;
    if (!UseKeyboard || !KeyBind) return;
    if (pressed) {
      LastPressed = true;
      owner().send("OnPress", true);
    }
    if (!lifted) return;
    owner().send("OnPress", false);
    if (std::exchange(LastPressed, false)) owner().send("OnClick");
  }

 private:
  bool LastPressed = false, wasDown_ = false;
};
MEMBERS(GUIKeyboard) {
  return {FIELD(KeyBind), FIELD(UseKeyboard), HIDDEN_FIELD(LastPressed), HIDDEN(Awake), HIDDEN(OnEnable), HIDDEN(Update),
          HOST_CONSTRUCTOR};
}

static const ScriptClass numberScreens[] = {
    {.name = "InputNUmberEvent", .handlers = {allHidden("OnClose", "OnOk")}},
    {.name = "InputPasswordEvent", .handlers = {allHidden("OnClose", "OnOK")}},
    {.name = "InputNumberUpdateEvent", .base = extends<InputNumberUpdateEvent>()},
};

}  // namespace dance
