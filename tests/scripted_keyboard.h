// A phone's keyboard as a test plays it: the test writes into the open one, and reads what was asked of the phone.
#pragma once
#include "engine/text_entry/screen_keyboard.h"

namespace dance {

struct ScriptedKeyboard : Keyboards {
  Shared<ScreenKeyboard> opened;
  Wishes wishes;
  int hidden = 0;  // how often the navigation keys were hidden

  ScriptedKeyboard() { inUse = this; }
  ~ScriptedKeyboard() override { inUse = before_; }
  Shared<ScreenKeyboard> open(std::u16string text, const Wishes& how) override {
    wishes = how;
    opened = make<ScreenKeyboard>();
    opened->text = std::move(text);
    return opened;
  }
  void hideNavigation() override { ++hidden; }

 private:
  Keyboards* const before_ = inUse;
};

}  // namespace dance
