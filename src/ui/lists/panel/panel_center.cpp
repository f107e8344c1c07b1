/*
 * Registers the class with an empty member list.
 */
#include "ui/lists/panel/panel_center.h"

namespace dance {

MEMBERS(PanelCenter) { return {}; }

}  // namespace dance
