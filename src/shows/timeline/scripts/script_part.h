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

/// Lets a part refer once more to the script object that it has released, while that object's last function runs.
template <class Part>
class LentScriptObject {
 public:
  LentScriptObject(Part* part, const LuaTableRef& object) : part_(part), object_(object) {
    if (part) part->scriptEnv = object;
  }
  ~LentScriptObject() {
    // The function may have given the part a new one, or the same one again.
    if (part_ && part_->scriptEnv == object_ && !part_->m_bInited) part_->scriptEnv = {};
  }
  LentScriptObject(const LentScriptObject&) = delete;

 private:
  const Handle<Part> part_;
  const LuaTableRef object_;
};

}  // namespace dance
