// How scripts take over the methods of host classes.
#include "engine/binding/class_table.h"
#include "engine/binding/script_tables.h"

namespace dance {
namespace {

/// Calls the script function that replaces a class's get_Instance. It must return an object, since callers rely on one.
int answering(lua_State* L) {
  lua_pushvalue(L, lua_upvalueindex(1));
  lua_insert(L, 1);
  lua_call(L, lua_gettop(L) - 1, 1);
  return Any(L, 1) ? 1 : luaL_error(L, "a replacement of %s answers nothing", lua_tostring(L, lua_upvalueindex(2)));
}

/// Replaces one method of a class, with all its overloads, which share the slot. Returns whether there is such a method. A base
/// class without a name of its own counts as part of the class.
bool replace(lua_State* L, const ClassInfo& info, std::string_view name, int function) {
  const auto accessor = [&](const Member& m) { return name.substr(4) == m.name; };
  Slot* slot = nullptr;
  const bool named = !info.base || ClassRegistry::find(info.base->name) == info.base;
  if (!named && replace(L, *info.base, name, function)) return true;
  for (auto& m : info.members()) {
    if (m.kind == Member::Value) {
      if (name.starts_with("get_") && accessor(m)) slot = m.slot;
      if (name.starts_with("set_") && accessor(m)) slot = m.setSlot;
    } else if (m.slot && name == m.name) {
      slot = m.slot;
    }
    if (slot) break;
  }
  if (!slot) return false;
  if (slot->function > 0) luaL_unref(L, LUA_REGISTRYINDEX, slot->function);
  slot->function = Slot::empty;
  if (lua_isfunction(L, function)) {
    lua_pushvalue(L, function);
    const bool one = name == "get_Instance" || name == "get_instance" || name == "GetInstance";
    if (one && !info.sceneOwned) {  // only an instance in the scene may be missing
      push(L, name);
      lua_pushcclosure(L, answering, 2);
    }
    slot->function = luaL_ref(L, LUA_REGISTRYINDEX);
  }
  return true;
}

/// Opens a class's non-public members, even in tables that exist already.
void openMembers(lua_State* L, const ClassInfo& info) {
  if (std::exchange(info.opened, true)) return;
  for (auto* each : ClassRegistry::all())
    if (each->is(info)) vm::refillObjects(L, *each), vm::refillClass(L, *each);
}

}  // namespace

namespace vm {

int replaceFromScript(lua_State* L) {  // class, name, function   or   class, table
  return thunks::guarded(L, [L] {
    const ClassInfo* info = classAt(L, 1);
    if (!info) wrongKind(L, 1, "class");
    const auto one = [&](std::string_view name, int function) {
      if (replace(L, *info, name, function)) return;
      const bool fixed = std::ranges::any_of(
          info->members(), [&](auto& m) { return m.kind == Member::Method && name == m.name; });
      const std::string type(info->name), method(name);
      throw ScriptError(fixed ? type + "." + method + " is a part of the host that scripts can not replace"
                              : type + " has no method " + method);
    };
    if (lua_istable(L, 2)) {
      for (lua_pushnil(L); lua_next(L, 2); lua_pop(L, 1)) {
        lua_pushvalue(L, -2);
        const auto name = get<std::string>(L, lua_gettop(L));
        lua_pop(L, 1);
        one(name, lua_gettop(L));
      }
    } else {
      one(get<std::string>(L, 2), 3);
    }
    openMembers(L, *info);
    return 0;
  });
}

int baseFromScript(lua_State* L) {  // class, name
  return thunks::guarded(L, [L] {
    const ClassInfo* info = classAt(L, 1);
    if (!info) wrongKind(L, 1, "class");
    const auto name = get<std::string>(L, 2);
    const Member* entry = info->find(name, Member::BaseCall);
    if (!entry) throw ScriptError(std::string(info->name) + " overrides no method " + name);
    pushFunction(L, *entry, entry->call);
    return 1;
  });
}

}  // namespace vm
}  // namespace dance
