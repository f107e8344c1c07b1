// Static utilities for host code and scripts. Each family of them is a class with a header of its own, but scripts see all of
// them as one class. A new family needs one more base class here, and one more name in global_function.cpp.
#pragma once
#include "foundation/calls/script_calls.h"
#include "foundation/calls/value_operations.h"
#include "foundation/device/device_tools.h"
#include "foundation/scene/scene_search.h"
#include "foundation/scene/shader_cache.h"
#include "foundation/text/tolerant_parsing.h"

namespace dance {

/// Scripts make an object of this class for the few methods that take one as their first parameter.
class GlobalFunction : public Object,
                       public DeviceTools,
                       public SceneSearch,
                       public ScriptCalls,
                       public ShaderCache,
                       public TolerantParsing,
                       public ValueOperations {
  CLASS(GlobalFunction, Object)
 public:
  GlobalFunction() { HOTFIX_NEW(); }
};

}  // namespace dance
