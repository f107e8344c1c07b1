/*
 * Gives PanelCenter an empty member list, without even a host constructor.
 */
#include "ui/controls/scroll/panel/panel_center.h"

namespace dance {

MEMBERS(PanelCenter) { return {}; }

}  // namespace dance
