#include "luahost/facades/engine_ex.h"

namespace dance {

FACADE(EngineEx) { return joined<>(); }

}  // namespace dance
