/*
 * Keeps a whole number in a text field that the player can type into or step with two buttons. The
 * text is the only place where the number is stored: a step reads it back, limits it and writes
 * it, and the write reports the new value through mUpdateCount. A press makes one step at once and
 * sets m_bPress and m_fTick, from which the repeating can be timed.
 */
#include "ui/input/ui_input_crtl.h"

#include "engine/clock.h"
#include "foundation/text/parse.h"

namespace dance {

int UIInputCrtl::get_InputCount() {
  HOTFIX(get_InputCount);
  return m_Input ? parseInteger<int>(toUtf8(m_Input->get_text())).value_or(0) : 0;
}
void UIInputCrtl::set_InputCount(int value) {
  HOTFIX(set_InputCount, value);
  if (m_Input) m_Input->set_text(toUtf16(std::to_string(value)));
  if (mUpdateCount) mUpdateCount(value);
}
void UIInputCrtl::OnFocus(bool bIsSelect, std::u16string input) {
  HOTFIX(OnFocus, bIsSelect, input);
  // Typed text is reported once the field loses focus, without being limited to 1..mMaxCounnt.
  if (!bIsSelect && mUpdateCount) mUpdateCount(get_InputCount());
}

void UIInputCrtl::OnPressAdd(bool bPress, bool bAdd) {
  HOTFIX(OnPressAdd, bPress, bAdd);
  // Set before Press, which chooses between Add and Dec by it.
  m_IsAdd = bAdd;
  Press(bPress);
}
void UIInputCrtl::Press(bool bPress) {
  HOTFIX(Press, bPress);
  m_bPress = bPress;
  if (!bPress) return;
  m_fTick = float(gameClock.realTime) + DEFAULT;
  m_IsAdd ? Add() : Dec();
}
void UIInputCrtl::Add() {
  HOTFIX(Add);
  const int count = get_InputCount();
  // With a maximum of 99, 98 becomes 99, and so does a typed 500.
  set_InputCount(count < mMaxCounnt ? count + 1 : mMaxCounnt);
}
void UIInputCrtl::Dec() {
  HOTFIX(Dec);
  const int count = get_InputCount();
  // An empty field reads as 0 and becomes 1 here.
  set_InputCount(count > 1 ? count - 1 : 1);
}

void UIInputCrtl::SetBanInput(bool bBan) {
  HOTFIX(SetBanInput, bBan);
  if (m_Input) m_Input->set_enabled(!bBan);
  for (SceneObject* button : {m_objAdd.get(), m_objDec.get()})
    if (button) button->SetActive(!bBan);
}

std::string UIInputCrtl::GetLuaScript() {
  HOTFIX(GetLuaScript);
  return "UIInputCrtl";
}

MEMBERS(UIInputCrtl) {
  return {FIELD(mMaxCounnt), FIELD(mInitCount), FIELD(mUpdateCount), FIELD(mBanInput), FIELD(m_IsAdd), FIELD(m_bPress),
          FIELD(m_fTick), FIELD(DEFAULT), FIELD(m_Input), FIELD(m_objAdd), FIELD(m_objDec), PROPERTY(InputCount),
          METHOD(OnFocus), METHOD(OnPressAdd), METHOD(Press), METHOD(Add), METHOD(Dec), METHOD(SetBanInput),
          HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HOST_CONSTRUCTOR};
}

}  // namespace dance
