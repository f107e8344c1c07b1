/*
 * Lists MoveNow and a host constructor as the members of AutoScrollScript.
 */
#include "ui/controls/scroll/recycled/auto_scroll_script.h"

namespace dance {

MEMBERS(AutoScrollScript) { return {FIELD(MoveNow), HOST_CONSTRUCTOR}; }

}  // namespace dance
