/*
 * Lists the fields and constructors through which two plain data classes are reached by name.
 */
#include "luahost/facades/scene/limit_and_func.h"

namespace dance {

MEMBERS(LAFParam) { return {FIELD(Desc), FIELD(Param), FIELD(Param2), FIELD(Param3), FIELD(Param4), CONSTRUCTOR()}; }
MEMBERS(LimitAndFunc) { return {FIELD(Desc), FIELD(LimitID), FIELD(FuncID), FIELD(Params), CONSTRUCTOR()}; }

}  // namespace dance
