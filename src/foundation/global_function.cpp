#include "foundation/global_function.h"

namespace dance {

FACADE(GlobalFunction) { return joined<ScriptCalls, TolerantParsing>({CONSTRUCTOR()}); }

}  // namespace dance
