/*
 * Lists the select and deselect steps of TabEffectBase as its methods.
 */
#include "ui/controls/choice/tab_effect_base.h"

namespace dance {

MEMBERS(TabEffectBase) { return {METHOD(OnSelectTabButton), METHOD(OnDeselectTabButton), HOST_CONSTRUCTOR}; }

}  // namespace dance
