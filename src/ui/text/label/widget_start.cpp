/*
 * Asks the scripts' data loader for a message's text and converts the first result to UTF-16.
 */
#include "ui/text/label/widget_start.h"

#include "foundation/calls/script_calls.h"
#include "foundation/text/format.h"

namespace dance {

MEMBERS(WidgetStart) { return {METHOD(GetMsgTxt)}; }

std::optional<std::u16string> WidgetStart::GetMsgTxt(int iId) {
  HOTFIX_STATIC(GetMsgTxt, iId);
  const auto results = ScriptCalls::CSCallLua("GetDataLoader", "GetMessageTxt", false, {iId});
  // An empty text blanks a label, whereas nullopt makes set_text keep the old one.
  if (!results || results->empty()) return std::u16string();
  if (!results->front()) return std::nullopt;
  return toUtf16(textOf(results->front()));  // scripts may return a number
}

}  // namespace dance
