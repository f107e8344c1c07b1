// A field that still has its text the next time the game is played. Passwords are not kept.
#pragma once
#include "ui/input/ui_input.h"

namespace dance {

class UIInputSaved : public UIInput {
  CLASS(UIInputSaved, UIInput)
 public:
  UIInputSaved() { HOTFIX_NEW(); }
  std::string playerPrefsField;  // the stored preference; nothing is kept without one

  void Start() override;
  void OnApplicationQuit() override;

 private:
  bool keeps() const { return !playerPrefsField.empty() && !isPassword; }
  bool restored_ = false;  // before that its text is not the player's
};

}  // namespace dance
