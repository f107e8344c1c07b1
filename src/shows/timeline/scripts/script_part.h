// Every part of a scripted timeline has a script object: the track, its mixer, each clip and each clip's behaviour. The object
// is made by class name, and its field "CS" refers to the part. Its functions are looked up only once.
#pragma once
#include "engine/log.h"
#include "luahost/new_script_object.h"

namespace dance {

template <class Part>
using ScriptFunctions = std::vector<std::pair<const char*, LuaFunctionRef Part::*>>;

/// Returns whether the object has just been made. `unnamed` is logged if the class has no name.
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

/// Calls the last function of a script object that its part has released. The part refers to the object until the call ends.
template <class Part, class... A>
void callLast(Part& part, const LuaFunctionRef& last, const LuaTableRef& object, const A&... a) {
  const struct Lent {
    Part& part;
    ~Lent() { part.scriptEnv = {}; }
  } lent{part};
  part.scriptEnv = object;
  last(object, a...);
}

}  // namespace dance
