/*
 * Makes the list of curves available to scripts as a field.
 */
#include "stage/notes/vos_curves.h"

namespace dance {

MEMBERS(VOSModelAnimationCurve) { return {FIELD(curves), HIDDEN(Start), HIDDEN(Update), HOST_CONSTRUCTOR}; }

}  // namespace dance
