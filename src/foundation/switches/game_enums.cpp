// Included somewhere, an enumeration is there for the scripts.
#include "foundation/switches/game_enums.h"

#include "foundation/switches/game_ids.h"
