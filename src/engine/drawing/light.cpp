/*
 * Names color as the one field in the member list of Light.
 */
#include "engine/drawing/light.h"

namespace dance {

MEMBERS(Light) { return {FIELD(color)}; }

}  // namespace dance
