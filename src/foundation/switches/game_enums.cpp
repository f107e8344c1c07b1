// An enumeration is only known to scripts when some source file includes it.
#include "foundation/switches/game_enums.h"

#include "foundation/switches/game_ids.h"
