/*
 * Fills a text field from a preference when it starts, and writes the text back when the game
 * quits.
 */
#include "ui/input/ui_input_saved.h"

#include "engine/preferences.h"

namespace dance {

void UIInputSaved::Start() {
  HOTFIX(Start);
  Init();
  restored_ = true;
  // If nothing has been stored yet, the field keeps the text it has.
  if (keeps() && preferences::has(playerPrefsField)) set_text(toUtf16(preferences::text(playerPrefsField)));
}
void UIInputSaved::OnApplicationQuit() {
  HOTFIX(OnApplicationQuit);
  if (restored_ && keeps()) preferences::set(playerPrefsField, std::string_view(toUtf8(get_text())));
}

MEMBERS(UIInputSaved) { return {FIELD(playerPrefsField), HIDDEN(Start), HIDDEN(OnApplicationQuit), HOST_CONSTRUCTOR}; }

}  // namespace dance
