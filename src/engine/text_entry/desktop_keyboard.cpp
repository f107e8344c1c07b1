/*
 * Turns typed text into the content of the one open keyboard. `open` creates it and switches the
 * input method on; each HostNews event then runs `type`, until Return, Escape or the field ends
 * the entry. Once the keyboard is inactive, `type` lets it go and resets the input method.
 */
#include "engine/drawing/input.h"
#include "engine/engine.h"
#include "engine/text_entry/input_method.h"
#include "engine/text_entry/screen_keyboard.h"
#include "engine/text_entry/whole_characters.h"

namespace dance {

namespace {

class DesktopKeyboards : public Keyboards {
 public:
  DesktopKeyboards() {
    Engine::at(Engine::HostNews, [this] {
      if (open_) type();
    });
  }
  Shared<ScreenKeyboard> open(std::u16string text, const Wishes&) override {
    // Whoever holds the earlier keyboard learns from this that it is closed.
    if (open_) open_->active = false;
    open_ = make<ScreenKeyboard>();
    open_->text = std::move(text);
    inputMethod.on = true;
    return open_;
  }
  void hideNavigation() override {}

 private:
  void type() {
    if (open_->active) write(*open_, toUtf16(input.typed));
    if (input.pressed(Input::Escape)) open_->active = false;
    if (open_->active) return;
    open_ = nullptr;
    inputMethod = {};
  }
  // Whatever was typed after Return is dropped.
  static void write(ScreenKeyboard& keyboard, std::u16string_view typed) {
    for (const char16_t unit : typed) {
      if (unit == '\r') {
        keyboard.done = true;
        keyboard.active = false;
        return;
      }
      // A character of two units is removed as a whole.
      if (unit == '\b')
        keyboard.text.resize(shortened(keyboard.text).size());
      else if (unit == '\n')
        keyboard.text += u' ';  // pasted lines become one
      else if (unit >= ' ')
        keyboard.text += unit;
    }
  }

  Shared<ScreenKeyboard> open_;
};

DesktopKeyboards desktop;

}  // namespace

Keyboards* Keyboards::inUse = &desktop;

MEMBERS(ScreenKeyboard) { return {FIELD(text), FIELD(area), FIELD(visible), FIELD(active), FIELD(done)}; }

}  // namespace dance
