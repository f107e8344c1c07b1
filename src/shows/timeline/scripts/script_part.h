// Every part of a scripted timeline has a script object: the track, its mixer, each clip and each clip's behaviour. It is made
// by class name, finds its part under "CS", and its functions are looked up once.
#pragma once
#include "engine/log.h"
#include "luahost/new_script_object.h"

namespace dance {

template <class Part>
using ScriptFunctions = std::vector<std::pair<const char*, LuaFunctionRef Part::*>>;

/// True when it was made just now. `unnamed` is the log's line for a class without a name.
template <class Part>
bool makeScriptObject(Part& part, const std::string& className, const char* unnamed, const ScriptFunctions<Part>& functions) {
  if (className.empty()) return engine_log::error(unnamed), false;
  if (part.m_bInited && part.scriptEnv) return false;
  part.m_bInited = true;
  part.scriptEnv = newScriptObject(className);
  if (!part.scriptEnv) return false;
  part.scriptEnv.Set("CS", static_cast<Object*>(&part));
  for (auto& [name, field] : functions) part.*field = part.scriptEnv.template Get<LuaFunctionRef>(name);
  return true;
}

template <class Part>
void releaseScriptObject(Part& part, const ScriptFunctions<Part>& functions) {
  for (auto& [name, field] : functions) part.*field = {};
  part.scriptEnv = {};
  part.m_bInited = false;
}

}  // namespace dance
