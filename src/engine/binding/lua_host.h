// The script host: the one VM of the process as the rest of the client uses it.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/binding/class_table.h"

namespace dance {

/// Returns a module's bytes, or nothing if it doesn't have the module. It may change the path, which then names the module in
/// error messages.
using ModuleLoader = std::function<std::optional<Bytes>(std::string& path)>;

class LuaHost {
 public:
  /// Makes the VM if there is none.
  static LuaHost& Instance();

  /// Runs a script text and returns all its results. Errors reach the caller as ScriptError.
  AnyList RunChunk(std::string_view chunk, const std::string& name = "chunk", const LuaTableRef& environment = {});
  LuaTableRef Globals();
  /// Loaders are asked in the order in which they were added.
  void AddModuleLoader(ModuleLoader loader);
  void Dispose();
};

}  // namespace dance
