// A number between a plus and a minus button, which the player can also write. Its script class decides how a button that is
// held goes on.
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
  bool m_IsAdd = false, m_bPress = false;  // the button that is held, and whether it is
  float m_fTick = 0;                       // real time from which it counts again
  float DEFAULT = 0.15f;                   // so long after the press

  /// What the field says; 0 when that is no number.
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
