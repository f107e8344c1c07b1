// A number between a plus and a minus button, which the player can also type in. Its script class decides how a button goes on
// counting while it is held.
#pragma once
#include "luahost/lua_behaviour_update.h"
#include "ui/input/ui_input.h"

namespace dance {

class UIInputCrtl : public LuaBehaviourUpdate {
  CLASS(UIInputCrtl, LuaBehaviourUpdate)
 public:
  using UpdateCount = Callback<void(int nCount)>;

  UIInputCrtl() { HOTFIX_NEW(); }
  int mMaxCounnt = 0;
  UpdateCount mUpdateCount;
  Handle<UIInput> m_Input;
  Handle<SceneObject> m_objAdd, m_objDec;
  // For the scripts.
  int mInitCount = 0;
  bool mBanInput = false;
  bool m_IsAdd = false, m_bPress = false;  // which button was pressed last, and whether it is held
  float m_fTick = 0;                       // real time from which a held button repeats
  float DEFAULT = 0.15f;                   // seconds from the press until it repeats

  /// The number in the field; 0 if it holds anything else.
  int get_InputCount();
  void set_InputCount(int value);
  void OnFocus(bool bIsSelect, std::u16string input);
  void OnPressAdd(bool bPress, bool bAdd);
  void Press(bool bPress);
  void Add();
  void Dec();
  void SetBanInput(bool bBan);

 protected:
  std::string GetLuaScript() override;
};

}  // namespace dance
