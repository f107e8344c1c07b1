// Scripts only know an enumeration if some source file includes its header.
#include "foundation/switches/game_enums.h"

#include "foundation/switches/game_ids.h"
