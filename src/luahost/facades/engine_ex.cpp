/*
 * Joins the member lists of the four families under one facade.
 */
#include "luahost/facades/engine_ex.h"

namespace dance {

FACADE(EngineEx) { return joined<EngineScene, PublisherCalls, EngineNumbers, EngineTexts>({HOST_CONSTRUCTOR}); }

}  // namespace dance
