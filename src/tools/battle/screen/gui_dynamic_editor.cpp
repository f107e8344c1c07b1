#include "tools/battle/screen/gui_dynamic_editor.h"

namespace dance {

MEMBERS(GUIDynamicEditor) { return {HIDDEN(ShowInputBeatList), HIDDEN(RefreshNote), HIDDEN(RefreshBeatSelect), CONSTRUCTOR()}; }

}  // namespace dance
