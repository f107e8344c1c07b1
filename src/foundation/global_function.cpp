#include "foundation/global_function.h"

namespace dance {

FACADE(GlobalFunction) { return joined<TolerantParsing>({CONSTRUCTOR()}); }

}  // namespace dance
