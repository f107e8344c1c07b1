#include "ui/text/label/widget_start.h"

#include "foundation/calls/script_calls.h"

namespace dance {

MEMBERS(WidgetStart) { return {METHOD(GetMsgTxt)}; }

std::optional<std::u16string> WidgetStart::GetMsgTxt(int iId) {
  HOTFIX_STATIC(GetMsgTxt, iId);
  const auto results = ScriptCalls::CSCallLua("GetDataLoader", "GetMessageTxt", false, {iId});
  if (!results || results->empty()) return std::u16string();
  return results->front().as<std::optional<std::u16string>>();
}

}  // namespace dance
