// A field that still has its text the next time the game is played. Passwords are not kept.
#pragma once
#include "ui/input/ui_input.h"

namespace dance {

class UIInputSaved : public UIInput {
  CLASS(UIInputSaved, UIInput)
 public:
  UIInputSaved() { HOTFIX_NEW(); }
  std::string playerPrefsField;  // the preference that stores the text; when empty, nothing is stored

  void Start() override;
  void OnApplicationQuit() override;

 private:
  bool keeps() const { return !playerPrefsField.empty() && !isPassword; }
  bool restored_ = false;  // the stored text was loaded; before that, the field's text mustn't replace it
};

}  // namespace dance
