/*
 * Lists the members of a component whose lifecycle methods await scripts.
 */
#include "ui/lists/panel/ui_swipe.h"

namespace dance {

MEMBERS(UISwipe) { return {HIDDEN(Awake), HIDDEN(Start), HIDDEN(Update), HIDDEN_FIELD(m_lstChild), HOST_CONSTRUCTOR}; }

}  // namespace dance
