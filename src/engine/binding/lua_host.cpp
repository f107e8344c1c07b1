#include "engine/binding/lua_host.h"

#include <dlfcn.h>

namespace dance {

namespace {

std::vector<ModuleLoader> moduleLoaders;
std::map<std::string, std::string> failures;  // why modules failed, for the next `require`: loaders may hand out each only once

template <class F>
auto noteFailure(const std::string& module, const F& step) {
  try {
    return step();
  } catch (const std::exception& failure) {
    failures[module] = failure.what();
    throw;
  }
}

/// Lua.UI.Panel#2 is the file Lua/UI/Panel.2.lua: a "#" stands for a dot inside a file name.
std::string modulePath(std::string name) {
  std::replace(name.begin(), name.end(), '.', '/');
  std::replace(name.begin(), name.end(), '#', '.');
  return name + ".lua";
}

/// Leaves the module's chunk on the stack, if a loader has it.
bool loadModule(lua_State* L, const std::string& module, const std::string& path) {
  for (std::size_t i = 0; i < moduleLoaders.size(); ++i) {
    std::string changed = path;
    std::optional<Bytes> bytes;
    try {
      bytes = moduleLoaders[i](changed);
    } catch (const std::exception& failure) {
      throw ScriptError("error in module loader: " + std::string(failure.what()));
    }
    if (!bytes) continue;
    if (luaL_loadbuffer(L, asText(*bytes).data(), bytes->size(), ("@" + changed).c_str()))
      throw ScriptError("error loading module " + module + " from CustomLoader, " + lua_tostring(L, -1));
    return true;
  }
  return false;
}

int runModule(lua_State* L) {
  return thunks::guarded(L, [L] {
    const auto module = get<std::string>(L, 1);
    failures[module] = "module " + module + " needs itself";  // in case it is required again before it is done
    lua_pushcfunction(L, vm::onError);
    lua_pushvalue(L, lua_upvalueindex(1));
    lua_rotate(L, 1, 2);
    noteFailure(module, [L] { vm::call(L, lua_gettop(L) - 2, 1, 1); });
    failures.erase(module);
    return 1;
  });
}

int searchLoaders(lua_State* L) {
  return thunks::guarded(L, [L] {
    const auto module = get<std::string>(L, 1), path = modulePath(module);
    const bool found = noteFailure(module, [&] { return loadModule(L, module, path); });
    if (found) return lua_pushcclosure(L, runModule, 1), 1;
    if (const auto known = failures.find(module); known != failures.end()) throw ScriptError(known->second);
    push(L, "\n\tno such file '" + path + "' in CustomLoaders!");
    return 1;
  });
}

/// Scripts expect setfenv and getfenv from an older version of the language.
constexpr char environments[] = R"(
local function slot(f)
  for i = 1, 255 do
    local name = debug.getupvalue(f, i)
    if name == '_ENV' then return i elseif not name then return end
  end
end
local function functionOf(f)  -- or the one so many calls above; 1 is the caller itself
  if type(f) == 'function' then return f end
  if f == 0 then error('the globals can not be exchanged', 3) end
  return debug.getinfo((f or 1) + 2, 'f').func
end
function setfenv(f, environment)
  local target = functionOf(f)
  local i = slot(target)
  if i then debug.upvaluejoin(target, i, function() return environment end, 1) end
  return target
end
function getfenv(f)
  if f == 0 then return _G end
  local target = functionOf(f)
  local i = slot(target)
  if not i then return _G end
  local _, environment = debug.getupvalue(target, i)
  return environment
end
)";

/// The socket library is a shared object of its own. Scripts may require it by either of its two names.
int openSockets(lua_State* L) {
  void* library = dlopen("liblua5.3-socket.so.2", RTLD_NOW);
  if (!library) return luaL_error(L, "%s", dlerror());
  auto open = reinterpret_cast<lua_CFunction>(dlsym(library, "luaopen_socket_core"));
  if (!open) return luaL_error(L, "%s", dlerror());
  return open(L);
}

void prepare(lua_State* L) {
  failures.clear();
  vm::StackGuard guard(L);
  luaL_dostring(L, environments);
  lua_getglobal(L, "package");
  lua_getfield(L, -1, "preload");
  for (const char* name : {"socket.core", "socket"}) {
    lua_pushcfunction(L, openSockets);
    lua_setfield(L, -2, name);
  }
  lua_pop(L, 1);
  // Modules are built in or come from the loaders, never from files that the loaders don't know.
  lua_getfield(L, -1, "searchers");
  for (auto i = lua_rawlen(L, -1); i > 2; --i) {
    lua_pushnil(L);
    lua_rawseti(L, -2, lua_Integer(i));
  }
  lua_pushcfunction(L, searchLoaders);
  lua_rawseti(L, -2, 2);
}

}  // namespace

LuaHost& LuaHost::Instance() {
  static LuaHost host;
  lua_State* L = vm::open();  // after Dispose this is a new VM, and has to be prepared again
  if (lua_rawgetp(L, LUA_REGISTRYINDEX, &host) == LUA_TNIL) {
    prepare(L);
    lua_pushboolean(L, true);
    lua_rawsetp(L, LUA_REGISTRYINDEX, &host);
  }
  lua_pop(L, 1);
  return host;
}

AnyList LuaHost::RunChunk(std::string_view chunk, const std::string& name, const LuaTableRef& environment) {
  lua_State* L = vm::open();
  vm::StackGuard guard(L);
  // The VM trusts compiled code blindly, so only text may run.
  if (luaL_loadbufferx(L, chunk.data(), chunk.size(), name.c_str(), "t")) vm::raise(L, guard.top);
  if (environment) {
    environment.push(L);
    lua_setupvalue(L, -2, 1);
  }
  return LuaFunctionRef(L, lua_gettop(L)).Call({});
}

LuaTableRef LuaHost::Globals() {
  lua_State* L = vm::open();
  vm::StackGuard guard(L);
  lua_pushglobaltable(L);
  return {L, lua_gettop(L)};
}

void LuaHost::AddModuleLoader(ModuleLoader loader) { moduleLoaders.push_back(std::move(loader)); }

void LuaHost::Dispose() {
  vm::close();  // throws when a script calls this: that script still needs the loaders
  moduleLoaders.clear();
}

}  // namespace dance
