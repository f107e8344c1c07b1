/*
 * Registers the fields of both components by name; there is no behaviour beyond that.
 */
#include "foundation/scene/scene_data.h"

namespace dance {

MEMBERS(MBagTools) { return {FIELD(Id), FIELD(isBag), HOST_CONSTRUCTOR}; }
MEMBERS(SaveDefaultFont) { return {FIELD(DefaultFont), FIELD(DefaultFontVietnam), FIELD(Text3DMaterial), HOST_CONSTRUCTOR}; }

}  // namespace dance
