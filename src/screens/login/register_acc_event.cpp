// A component on each input field of the registration form. It checks what the player has typed as soon as he leaves the field.
#include "engine/binding/utf16.h"
#include "luahost/message_box.h"
#include "luahost/script_class.h"
#include "screens/login/client_login.h"
#include "ui/input/ui_input.h"

namespace dance {
namespace {

/// Accounts and passwords are made of 6 to 20 of these characters.
bool allowed(std::string_view text) {
  // Capitals are not in the set: "player_1" passes, "Player_1" fails, and "abc_1" fails with 5
  // characters. The size counts UTF-8 bytes, which equals the characters in any text that passes,
  // as the set is plain ASCII.
  constexpr std::string_view characters = "abcdefghijklmnopqrstuvwxyz0123456789_";
  return text.size() >= 6 && text.size() <= 20 && text.find_first_not_of(characters) == text.npos;
}

class RegisterAccEvent : public LuaBehaviour {
  CLASS(RegisterAccEvent, LuaBehaviour)
 public:
  // The numbers matter, since the field type is a plain int that can be set from outside. That is
  // also why inForm checks its range.
  enum Field : std::uint8_t { Account, Password, RepeatedPassword };

  int type = Account;

  void Start() override {
    HOTFIX(Start);
    LuaBehaviour::Start();
    if (auto* field = owner().component<UIInput>())
      field->focusWatch = UIInput::OnFocus([self = Handle(this)](bool selected, const std::u16string& text) {
        // The input field may outlive this component. The callback therefore holds a handle and
        // ignores focus changes once that is empty.
        if (self) self->OnFocus(selected, toUtf8(text));
      });
  }

 private:
  void OnSubmit(std::string szText) {
    HOTFIX(OnSubmit, szText);
    // Runs before the flags are read below, because it stores the verdict on a filled field in
    // m_ClientLogin.
    check(szText);
    const bool right = m_ClientLogin && (type == Account    ? m_ClientLogin->get_RegisterAccRight()
                                         : type == Password ? m_ClientLogin->get_RegisterPswRight()
                                                            : false);
    if (right) goOn();
  }
  void OnFocus(bool bIsSelect, std::string szText) {
    HOTFIX(OnFocus, bIsSelect, szText);
    // Entering a field is ignored, so an untouched field brings up no tip until the player leaves
    // it.
    if (!bIsSelect) check(szText);
  }
  void OnPasswordConfirmSubmit(std::string szText) {
    HOTFIX(OnPasswordConfirmSubmit, szText);
    if (inForm()) filled(szText, MESSAGE_ID::PASSWORD_EMPTY);
  }

  bool inForm() const { return type >= Account && type <= RepeatedPassword; }
  // Besides answering whether there is text, this shows the given tip when there is none.
  static bool filled(const std::string& text, MESSAGE_ID otherwise) {
    if (text.empty()) MessageBox::Instance->CreateTipIdBox(otherwise, 2);
    return !text.empty();
  }
  /// Whether the two passwords match is only checked when the form is sent.
  void check(const std::string& text) {
    if (!inForm()) return;
    // The text is tested first, so the tip for an empty field appears even without a ClientLogin.
    if (!filled(text, type == Account ? MESSAGE_ID::ACCOUNT_EMPTY : MESSAGE_ID::PASSWORD_EMPTY) || !m_ClientLogin) return;
    const bool right = allowed(text);
    if (type == Account) {
      m_ClientLogin->set_RegisterAccRight(right);
      // Only a well-formed name is worth the further check.
      if (right) m_ClientLogin->checkAccount(text);
    } else if (type == Password) {
      m_ClientLogin->set_RegisterPswRight(right);
      m_ClientLogin->set_PasswordRight(right);
    }
  }
  void goOn() {
    auto* field = owner().component<UIInput>();
    // Without a next field the focus stays where it is.
    if (field && field->nextFocusInput) field->nextFocusInput->set_selected(true);
  }

  Handle<ClientLogin> m_ClientLogin;
};

MemberList RegisterAccEvent::members() {
  return {FIELD(type), DESIGNED_FIELD(m_ClientLogin), HIDDEN(Start), BASE_CALL(Start), HIDDEN(OnSubmit), HIDDEN(OnFocus),
          HIDDEN(OnPasswordConfirmSubmit)};
}
const ScriptClass formField{.name = "RegisterAccEvent", .base = extends<RegisterAccEvent>()};

}  // namespace
}  // namespace dance
