#include "engine/binding/script_tables.h"

#include <cstring>
#include <deque>

#include "engine/binding/class_table.h"

namespace dance {

/// Keeps an object and the script value that stands for it in step.
struct ScriptTwins {
  static Box*& of(Object& object) { return object.twin_; }
  static void hold(Object& object) { ++object.holders_; }
  static void release(Object& object) {
    if (--object.holders_ == 0) delete &object;
  }
};

namespace {

using vm::pushFunction;

constexpr char twinsKey = 0;  // registry: host object -> its script value, weak

/// The registry keys of a class's tables are addresses inside its record.
const void* metaKey(const ClassInfo& info) { return &info; }
const void* classKey(const ClassInfo& info) { return &info.list; }

std::vector<const ClassInfo*>& built() {
  static std::vector<const ClassInfo*> all;
  return all;
}

// ---- members

struct OverloadSet {
  const char* name;
  std::vector<const Member*> forms;
};

int callOverload(lua_State* L) {
  auto& set = *static_cast<const OverloadSet*>(lua_touserdata(L, lua_upvalueindex(1)));
  const Member* best = nullptr;
  int most = 0;
  for (auto* form : set.forms)
    if (const int fit = form->fit(L, form->isStatic ? 1 : 2); fit > most) most = fit, best = form;
  if (best) return best->call(L);
  return luaL_error(L, "no form of %s takes these arguments", set.name);
}

/// A function under its name; several forms of one name, those of the bases included, are chosen between at
/// each call.
void pushMethod(lua_State* L, const ClassInfo& info, const Member& first) {
  if (!first.fit) return pushFunction(L, first, first.call);
  static std::deque<OverloadSet> sets;
  OverloadSet set{first.name, {}};
  for (auto* c = &info; c; c = c->base)
    for (auto& m : c->members())
      if (m.kind == first.kind && m.fit && m.call && !std::strcmp(m.name, first.name)) set.forms.push_back(&m);
  sets.push_back(std::move(set));
  lua_pushlightuserdata(L, &sets.back());
  lua_pushcclosure(L, callOverload, 1);
}

/// Fills the table at the top: functions stand as they are, fields and properties as the address of their row.
void fillMembers(lua_State* L, const ClassInfo& info, bool instance) {
  std::vector<const ClassInfo*> chain;
  for (auto* c = &info; c; c = c->base) chain.push_back(c);
  for (auto c = chain.rbegin(); c != chain.rend(); ++c) {
    // A replacement reaches what the method itself could: the non-public members of its class and of the bases.
    const bool opened = std::any_of(chain.begin(), c.base(), [](auto* each) { return each->opened; });
    for (const Member* m = (*c)->members().data(), *end = m + (*c)->members().size(); m != end; ++m) {
      if (!m->call || !(m->open || opened)) continue;
      if (m->kind == Member::Method) {
        pushMethod(L, **c, *m);
      } else if (m->kind == Member::Value && m->isStatic != instance) {
        lua_pushlightuserdata(L, const_cast<Member*>(m));
      } else {
        continue;
      }
      lua_setfield(L, -2, m->name);
    }
  }
}

// ---- objects

int readMember(lua_State* L) {  // object, name
  lua_pushvalue(L, 2);
  switch (lua_rawget(L, lua_upvalueindex(1))) {
    case LUA_TFUNCTION: return 1;
    case LUA_TLIGHTUSERDATA: {
      auto* member = static_cast<const Member*>(lua_touserdata(L, -1));
      lua_settop(L, 1);
      if (!member->data) [[likely]]
        return member->call(L);
      pushFunction(L, *member, member->call);
      lua_insert(L, 1);
      lua_call(L, 1, 1);
      return 1;
    }
    default:
      if (!lua_isinteger(L, 2) || lua_getfield(L, lua_upvalueindex(1), "get_Item") != LUA_TFUNCTION) return 0;
      lua_insert(L, 1);
      lua_settop(L, 3);
      lua_call(L, 2, 1);
      return 1;
  }
}

int writeMember(lua_State* L) {  // object, name, value
  lua_pushvalue(L, 2);
  if (lua_rawget(L, lua_upvalueindex(1)) == LUA_TLIGHTUSERDATA) {
    auto* member = static_cast<const Member*>(lua_touserdata(L, -1));
    if (!member->set) return luaL_error(L, "%s can only be read", member->name);
    lua_settop(L, 3);
    lua_remove(L, 2);
    pushFunction(L, *member, member->set);
    lua_insert(L, 1);
    lua_call(L, 2, 0);
    return 0;
  }
  if (lua_isinteger(L, 2) && lua_getfield(L, lua_upvalueindex(1), "set_Item") == LUA_TFUNCTION) {
    lua_insert(L, 1);
    lua_settop(L, 4);
    lua_call(L, 3, 0);
    return 0;
  }
  return luaL_error(L, "%s has no field %s", std::string(vm::boxAt(L, 1)->type->name).c_str(), luaL_tolstring(L, 2, nullptr));
}

int length(lua_State* L) {
  lua_getfield(L, 1, "Count");
  return 1;
}

int collect(lua_State* L) {
  const vm::CalledByScript frame;
  Box* box = static_cast<Box*>(lua_touserdata(L, 1));
  auto* object = static_cast<Object*>(std::exchange(box->object, nullptr));
  if (!object) return 0;
  if (ScriptTwins::of(*object) == box) ScriptTwins::of(*object) = nullptr;
  if (!box->type->sceneOwned) ScriptTwins::release(*object);
  return 0;
}

int equal(lua_State* L) {
  Box *a = vm::boxAt(L, 1), *b = vm::boxAt(L, 2);
  bool same = false;
  if (a && b && a->type->valueSize)
    same = a->type == b->type && !std::memcmp(a->object, b->object, a->type->valueSize);
  else if (a && b)
    same = vm::objectAt(L, 1, *a->type) == vm::objectAt(L, 2, *b->type);  // two missing objects are equal
  lua_pushboolean(L, same);
  return 1;
}

int text(lua_State* L) {
  Box* box = vm::boxAt(L, 1);
  if (box->type->enumeration)
    push(L, box->type->enumeration->nameOf(*static_cast<std::int64_t*>(box->object)));
  else if (!box->type->valueSize && !vm::objectAt(L, 1, *box->type))
    lua_pushliteral(L, "null");
  else if (auto* own = box->type->find("ToString"))
    return own->call(L);
  else
    push(L, box->type->name);
  return 1;
}

int enumValue(lua_State* L) {  // member.value is its number
  Box* box = vm::boxAt(L, 1);
  if (Type<std::string_view>::get(L, 2) != "value") return 0;
  lua_pushinteger(L, *static_cast<std::int64_t*>(box->object));
  return 1;
}

/// The metatable of a class's objects.
void pushMeta(lua_State* L, const ClassInfo& info) {
  if (lua_rawgetp(L, LUA_REGISTRYINDEX, metaKey(info)) == LUA_TTABLE) return;
  lua_pop(L, 1);
  built().push_back(&info);
  lua_newtable(L);
  lua_newtable(L);
  if (info.enumeration) {
    lua_pushcfunction(L, enumValue);
    lua_setfield(L, -3, "__index");
  } else {
    fillMembers(L, info, true);
    lua_pushvalue(L, -1);
    lua_pushcclosure(L, readMember, 1);
    lua_setfield(L, -3, "__index");
    lua_pushvalue(L, -1);
    lua_pushcclosure(L, writeMember, 1);
    lua_setfield(L, -3, "__newindex");
  }
  lua_setfield(L, -2, "members");
  const luaL_Reg shared[] = {{"__eq", equal}, {"__tostring", text}, {"__len", length}, {nullptr, nullptr}};
  luaL_setfuncs(L, shared, 0);
  if (!info.valueSize) {
    lua_pushcfunction(L, collect);
    lua_setfield(L, -2, "__gc");
  }
  lua_pushboolean(L, false);
  lua_setfield(L, -2, "__metatable");
  lua_pushvalue(L, -1);
  lua_rawsetp(L, LUA_REGISTRYINDEX, metaKey(info));
}

// ---- classes

constexpr char infoKey = 0;  // in a class table's metatable: its record

const ClassInfo& infoOf(lua_State* L) { return *static_cast<const ClassInfo*>(lua_touserdata(L, lua_upvalueindex(1))); }

/// Fills a class table on first use; the second upvalue holds the static fields and properties.
void fillClass(lua_State* L, const ClassInfo& info, int table) {
  table = lua_absindex(L, table);
  lua_pushvalue(L, table);
  if (info.enumeration) {
    for (auto& [name, value] : info.enumeration->entries()) {
      push(L, name);
      vm::pushEnum(L, *info.enumeration, value);
      lua_rawset(L, -3);
    }
    lua_pop(L, 1);
    return;
  }
  lua_newtable(L);
  fillMembers(L, info, false);
  for (lua_pushnil(L); lua_next(L, -2);) {  // functions go into the class table itself
    if (lua_isfunction(L, -1)) {
      lua_pushvalue(L, -2);
      lua_insert(L, -2);
      lua_rawset(L, table);
    } else {
      lua_pushvalue(L, -2);
      lua_insert(L, -2);
      lua_rawset(L, lua_upvalueindex(2));
    }
  }
  lua_pop(L, 2);
}

/// Answers whether this was the first use of the class.
bool fillOnce(lua_State* L, const ClassInfo& info) {
  const bool first = lua_rawgeti(L, lua_upvalueindex(2), 1) == LUA_TNIL;
  lua_pop(L, 1);
  if (!first) return false;
  lua_pushboolean(L, true);
  lua_rawseti(L, lua_upvalueindex(2), 1);
  fillClass(L, info, 1);
  return true;
}

int readClass(lua_State* L) {  // class, name
  const ClassInfo& info = infoOf(L);
  if (fillOnce(L, info)) {
    lua_pushvalue(L, 2);
    if (lua_rawget(L, 1) != LUA_TNIL) return 1;
  }
  lua_settop(L, 2);
  lua_pushvalue(L, 2);
  if (lua_rawget(L, lua_upvalueindex(2)) == LUA_TLIGHTUSERDATA) {
    auto* member = static_cast<const Member*>(lua_touserdata(L, -1));
    lua_settop(L, 0);
    return member->call(L);
  }
  if (lua_type(L, 2) != LUA_TSTRING) return 0;
  auto* nested = ClassRegistry::find(std::string(info.name) + "." + lua_tostring(L, 2));
  if (!nested) return 0;
  vm::pushClass(L, *nested);
  lua_pushvalue(L, 2);
  lua_pushvalue(L, -2);
  lua_rawset(L, 1);
  return 1;
}

int writeClass(lua_State* L) {  // class, name, value
  fillOnce(L, infoOf(L));
  lua_pushvalue(L, 2);
  if (lua_rawget(L, lua_upvalueindex(2)) == LUA_TLIGHTUSERDATA) {
    auto* member = static_cast<const Member*>(lua_touserdata(L, -1));
    if (!member->set) return luaL_error(L, "%s can only be read", member->name);
    lua_settop(L, 3);
    lua_replace(L, 1);
    lua_settop(L, 1);
    return member->set(L);
  }
  return luaL_error(L, "%s has no static field %s", std::string(infoOf(L).name).c_str(), luaL_tolstring(L, 2, nullptr));
}

int walkClass(lua_State* L) {  // class -> what pairs() needs
  fillOnce(L, infoOf(L));
  lua_getglobal(L, "next");
  lua_insert(L, 1);
  lua_settop(L, 2);
  return 2;
}

int construct(lua_State* L) {  // class, arguments
  const ClassInfo& info = infoOf(L);
  lua_remove(L, 1);
  const Member* best = nullptr;
  int most = 0;
  for (auto& m : info.members())
    if (m.kind == Member::Constructor && m.call)
      if (const int fit = m.fit(L, 1); fit > most) most = fit, best = &m;
  if (best) return best->call(L);
  return luaL_error(L, "no constructor of %s takes these arguments", std::string(info.name).c_str());
}

// ---- replacements

/// Takes over one method of a class; its overloads share the slot. Answers whether there is one.
bool replace(lua_State* L, const ClassInfo& info, std::string_view name, int function) {
  const auto accessor = [&](const Member& m) { return name.substr(4) == m.name; };
  Slot* slot = nullptr;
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
    slot->function = luaL_ref(L, LUA_REGISTRYINDEX);
  }
  return true;
}

/// Opens a class's non-public members in every table made so far.
void openMembers(lua_State* L, const ClassInfo& info) {
  if (std::exchange(info.opened, true)) return;
  for (auto* each : built())
    if (each->is(info)) {
      pushMeta(L, *each);
      lua_getfield(L, -1, "members");
      fillMembers(L, *each, true);
      lua_pop(L, 2);
    }
  for (auto* each : ClassRegistry::all())
    if (each->is(info) && lua_rawgetp(L, LUA_REGISTRYINDEX, classKey(*each)) == LUA_TTABLE) {
      lua_getmetatable(L, -1);
      lua_getfield(L, -1, "__index");
      lua_getupvalue(L, -1, 2);
      lua_pushnil(L);
      lua_rawseti(L, -2, 1);  // filled again at the next look
      lua_settop(L, -5);
    } else if (each->is(info)) {
      lua_pop(L, 1);
    }
}

int replaceFromScript(lua_State* L) {  // class, name, function   or   class, table
  return thunks::guarded(L, [L] {
    const ClassInfo* info = vm::classAt(L, 1);
    if (!info) vm::wrongKind(L, 1, "class");
    const auto one = [&](std::string_view name, int function) {
      if (!replace(L, *info, name, function)) throw ScriptError(std::string(info->name) + " has no method " + std::string(name));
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
    const ClassInfo* info = vm::classAt(L, 1);
    if (!info) vm::wrongKind(L, 1, "class");
    const auto name = get<std::string>(L, 2);
    const Member* entry = info->find(name, Member::BaseCall);
    if (!entry) throw ScriptError(std::string(info->name) + " overrides no method " + name);
    pushFunction(L, *entry, entry->call);
    return 1;
  });
}

int fillFields(lua_State* L) {  // table, value
  int order = 0;
  for (auto& m : vm::boxAt(L, 2)->type->members()) {
    if (m.kind != Member::Value || m.isStatic || !m.set) continue;
    ++order;
    if (lua_getfield(L, 1, m.name) == LUA_TNIL) {
      lua_pop(L, 1);
      lua_rawgeti(L, 1, order);
    }
    if (!lua_isnil(L, -1)) {
      pushFunction(L, m, m.set);
      lua_pushvalue(L, 2);
      lua_pushvalue(L, -3);
      lua_call(L, 2, 0);
    }
    lua_settop(L, 2);
  }
  return 0;
}

int readHost(lua_State* L) {  // host table, name
  if (lua_type(L, 2) != LUA_TSTRING) return 0;
  auto* info = ClassRegistry::find(lua_tostring(L, 2));
  if (!info) return 0;
  vm::pushClass(L, *info);
  lua_pushvalue(L, 2);
  lua_pushvalue(L, -2);
  lua_rawset(L, 1);
  return 1;
}

}  // namespace

namespace vm {

void pushFunction(lua_State* L, const Member& member, lua_CFunction which) {
  if (member.data) lua_pushlightuserdata(L, const_cast<void*>(member.data));
  lua_pushcclosure(L, which, member.data != nullptr);
}

void installClasses(lua_State* L) {
  built().clear();
  for (auto* info : ClassRegistry::all()) info->opened = false;
  lua_newtable(L);
  lua_newtable(L);
  lua_pushliteral(L, "v");
  lua_setfield(L, -2, "__mode");
  lua_setmetatable(L, -2);
  lua_rawsetp(L, LUA_REGISTRYINDEX, &twinsKey);

  const luaL_Reg functions[] = {{"replace", replaceFromScript}, {"base", baseFromScript}, {nullptr, nullptr}};
  luaL_newlib(L, functions);
  lua_newtable(L);
  lua_pushcfunction(L, readHost);
  lua_setfield(L, -2, "__index");
  lua_setmetatable(L, -2);
  lua_setglobal(L, hostTable);

  for (auto* info : ClassRegistry::all())
    if (info->isGlobal && info->name.find('.') == info->name.npos) {
      pushClass(L, *info);
      lua_setglobal(L, std::string(info->name).c_str());
    }
}

void pushClass(lua_State* L, const ClassInfo& info) {
  if (lua_rawgetp(L, LUA_REGISTRYINDEX, classKey(info)) == LUA_TTABLE) return;
  lua_pop(L, 1);
  lua_newtable(L);  // the class table
  lua_newtable(L);  // its metatable
  lua_newtable(L);  // static fields and properties
  const luaL_Reg functions[] = {{"__index", readClass}, {"__newindex", writeClass}, {"__pairs", walkClass}, {"__call", construct}};
  for (auto& f : functions) {
    lua_pushlightuserdata(L, const_cast<ClassInfo*>(&info));
    lua_pushvalue(L, -2);
    lua_pushcclosure(L, f.func, 2);
    lua_setfield(L, -3, f.name);
  }
  lua_pop(L, 1);
  lua_pushlightuserdata(L, const_cast<ClassInfo*>(&info));
  lua_rawsetp(L, -2, &infoKey);
  lua_setmetatable(L, -2);
  lua_pushvalue(L, -1);
  lua_rawsetp(L, LUA_REGISTRYINDEX, classKey(info));
}

const ClassInfo* classAt(lua_State* L, int i) {
  if (!lua_istable(L, i) || !lua_getmetatable(L, i)) return nullptr;
  lua_rawgetp(L, -1, &infoKey);
  auto* info = static_cast<const ClassInfo*>(lua_touserdata(L, -1));
  lua_pop(L, 2);
  return info;
}

void pushObject(lua_State* L, const Object* constant) {
  auto* object = const_cast<Object*>(constant);
  if (!object || !object->alive()) return lua_pushnil(L);
  Box*& twin = ScriptTwins::of(*object);
  lua_rawgetp(L, LUA_REGISTRYINDEX, &twinsKey);
  if (twin) {
    if (lua_rawgetp(L, -1, object) != LUA_TNIL) return lua_remove(L, -2);
    lua_pop(L, 1);
  }
  const ClassInfo& info = object->classInfo();
  auto* box = static_cast<Box*>(lua_newuserdata(L, sizeof(Box)));
  *box = {&boxTag, &info, object};
  if (twin)
    twin->object = nullptr;  // being collected; its hold on the object passes to the new value
  else if (!info.sceneOwned)
    ScriptTwins::hold(*object);
  twin = box;
  pushMeta(L, info);
  lua_setmetatable(L, -2);
  lua_pushvalue(L, -1);
  lua_rawsetp(L, -3, object);
  lua_remove(L, -2);
}

void* pushValue(lua_State* L, const ClassInfo& info) {
  auto* box = static_cast<Box*>(lua_newuserdata(L, sizeof(Box) + info.valueSize));
  *box = {&boxTag, &info, box + 1};
  pushMeta(L, info);
  lua_setmetatable(L, -2);
  return box->object;
}

void pushEnum(lua_State* L, const EnumInfo& info, std::int64_t value) {
  if (lua_rawgetp(L, LUA_REGISTRYINDEX, &info.text) != LUA_TTABLE) {
    lua_pop(L, 1);
    lua_newtable(L);
    lua_pushvalue(L, -1);
    lua_rawsetp(L, LUA_REGISTRYINDEX, &info.text);
  }
  if (lua_rawgeti(L, -1, value) == LUA_TNIL) {
    lua_pop(L, 1);
    *static_cast<std::int64_t*>(pushValue(L, info.type)) = value;
    lua_pushvalue(L, -1);
    lua_rawseti(L, -3, value);
  }
  lua_remove(L, -2);
}

void fillValue(lua_State* L, int table, const ClassInfo& type, void* value) {
  table = lua_absindex(L, table);
  StackGuard guard(L);
  void* copy = pushValue(L, type);
  std::memcpy(copy, value, type.valueSize);
  const int handler = lua_gettop(L) + 1;
  lua_pushcfunction(L, onError);
  lua_pushcfunction(L, fillFields);  // a call of its own, since host code reads values where nobody takes an error
  lua_pushvalue(L, table);
  lua_pushvalue(L, handler - 1);
  call(L, 2, 0, handler);
  std::memcpy(value, copy, type.valueSize);
}

}  // namespace vm
}  // namespace dance
