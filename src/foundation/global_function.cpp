/*
 * Joins the member tables of the utility base classes and adds the constructor of GlobalFunction.
 */
#include "foundation/global_function.h"

namespace dance {

FACADE(GlobalFunction) {
  return joined<DeviceTools,
                SceneSearch,
                ScriptCalls,
                ShaderCache,
                TolerantParsing,
                ValueOperations>({CONSTRUCTOR()});
}

}  // namespace dance
