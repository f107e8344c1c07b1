// The script values that stand for host objects, values and enumeration members.
#include <charconv>
#include <cstring>
#include <deque>
#include <ranges>

#include "engine/binding/map.h"
#include "engine/binding/script_tables.h"
#include "engine/binding/script_twin.h"

namespace dance {

/// Gives the functions below access to an object's twin, and to its count of holders.
struct ScriptTwins {
  static Twin*& of(Object& object) { return object.twin_; }
  static void hold(Object& object) { ++object.holders_; }
  static void release(Object& object) {
    if (--object.holders_ == 0) delete &object;
  }
  static bool hasOthers(const Object& object) { return object.holders_ > 1; }
};
static auto& unheld = *new std::vector<Object*>;  // never destroyed: the VM may end after everything else

void endUnheld() {
  for (Object* const each : std::exchange(unheld, {})) ScriptTwins::release(*each);
}

// Twins are reused once their values have been collected, unless these were freed without a call of their finaliser.
static auto& twins = *new std::deque<Twin>;
static auto& unusedTwins = *new std::vector<Twin*>;
static Twin noTwin{};  // for values that aren't finished yet or are already collected: finalisers may see them
static Twin* newTwin(Object& object) {
  if (unusedTwins.empty()) return &twins.emplace_back(&object);
  Twin* const twin = unusedTwins.back();
  unusedTwins.pop_back();
  twin->object = &object;
  return twin;
}
Twin* scriptTwin(const Object& object) { return ScriptTwins::of(const_cast<Object&>(object)); }

namespace {

using vm::pushFunction;

struct OverloadSet {
  std::string name;  // with its class, for the error text
  std::vector<const Member*> forms;
};

int callOverload(lua_State* L) {
  auto& set = *static_cast<const OverloadSet*>(lua_touserdata(L, lua_upvalueindex(1)));
  const Member* best = nullptr;
  int most = 0;
  for (auto* form : set.forms)
    if (const int fit = form->fit(L, form->isStatic ? 1 : 2); fit > most) most = fit, best = form;
  if (best) return best->call(L);
  const bool ofClass = set.forms[0]->isStatic;
  if (!ofClass && !vm::boxAt(L, 1)) return luaL_error(L, "%s needs an object: call it with a colon", set.name.c_str());
  return luaL_error(L, "no form of %s takes %s", set.name.c_str(), vm::kindsFrom(L, ofClass ? 1 : 2).c_str());
}

/// Pushes the function for a name. If there are several overloads, including those of base classes, each call chooses one.
/// `used` is the class in which the script finds it.
void pushMethod(lua_State* L, const ClassInfo& used, const ClassInfo& info, const Member& first) {
  if (!first.fit) return pushFunction(L, first, first.call);
  static std::deque<OverloadSet> sets;
  OverloadSet set{std::string(used.name) + "." + first.name, {}};
  for (auto* c = &info; c; c = c->base)
    for (auto& m : c->members())
      if (m.kind == first.kind && m.fit && m.call && !std::strcmp(m.name, first.name)) set.forms.push_back(&m);
  sets.push_back(std::move(set));
  lua_pushlightuserdata(L, &sets.back());
  lua_pushcclosure(L, callOverload, 1);
}

/// Whether the script wants an element and not a member: list[2], list[Enumeration.Member], map[object].
bool isKey(lua_State* L) {
  return lua_type(L, 2) == LUA_TNUMBER || vm::memberAt(L, 2) || (vm::boxAt(L, 2) && vm::boxAt(L, 1)->type == &classOf<Map>());
}

int readValue(lua_State* L, const Member& value) { return value.read ? value.read(L, value.data) : value.call(L); }

int readMember(lua_State* L) {  // object, name
  lua_pushvalue(L, 2);
  switch (lua_rawget(L, lua_upvalueindex(1))) {
    case LUA_TFUNCTION: return 1;
    case LUA_TLIGHTUSERDATA: {
      auto* member = static_cast<const Member*>(lua_touserdata(L, -1));
      lua_settop(L, 1);
      return readValue(L, *member);
    }
    default:
      if (!isKey(L) || lua_getfield(L, lua_upvalueindex(1), "get_Item") != LUA_TFUNCTION) return 0;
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
    if (member->write) return member->write(L, member->data);
    pushFunction(L, *member, member->set);
    lua_insert(L, 1);
    lua_call(L, 2, 0);
    return 0;
  }
  if (isKey(L) && lua_getfield(L, lua_upvalueindex(1), "set_Item") == LUA_TFUNCTION) {
    lua_insert(L, 1);
    lua_settop(L, 4);
    lua_call(L, 3, 0);
    return 0;
  }
  const ClassInfo& type = *vm::boxAt(L, 1)->type;
  return luaL_error(L, "%s has no field %s%s", std::string(type.name).c_str(), luaL_tolstring(L, 2, nullptr),
                    &type == &classOf<Map>() ? ": a map's entries are set with set_Item" : "");
}

int length(lua_State* L) {
  lua_getfield(L, 1, "Count");
  return 1;
}

int collect(lua_State* L) {
  const vm::CalledByScript frame;
  Box* box = static_cast<Box*>(lua_touserdata(L, 1));
  auto* twin = static_cast<Twin*>(std::exchange(box->value, &noTwin));
  if (twin != &noTwin) unusedTwins.push_back(twin);
  Object* object = twin->object;
  if (!object) return 0;
  ScriptTwins::of(*object) = nullptr;
  if (box->type->sceneOwned) return 0;
  ScriptTwins::hasOthers(*object) ? ScriptTwins::release(*object) : unheld.push_back(object);
  return 0;
}

bool isField(const Member& m) { return m.kind == Member::Value && !m.isStatic && m.set; }

/// Compares the fields of the two values at the bottom of the stack, which are of one type. That way, 0 and -0 are equal.
bool sameFields(lua_State* L) {
  auto fields = vm::boxAt(L, 1)->type->members() | std::views::filter(isField);
  return !fields.empty() && std::ranges::all_of(fields, [L](auto& field) {
    lua_getfield(L, 1, field.name), lua_getfield(L, 2, field.name);
    const bool same = lua_compare(L, -1, -2, LUA_OPEQ);
    lua_pop(L, 2);
    return same;
  });
}

int equal(lua_State* L) {
  Box *a = vm::boxAt(L, 1), *b = vm::boxAt(L, 2);
  bool same = false;
  if (a && b && a->type->valueSize)
    same = a->type == b->type && (!std::memcmp(a->value, b->value, a->type->valueSize) || sameFields(L));
  else if (a && b)
    same = vm::objectAt(L, 1, *a->type) == vm::objectAt(L, 2, *b->type);  // two missing objects are equal
  lua_pushboolean(L, same);
  return 1;
}

/// The text of a value whose class has no ToString: its fields, such as (1, 0.5, 3)
std::string fieldsOf(lua_State* L) {
  std::string all = "(";
  for (auto& m : vm::boxAt(L, 1)->type->members()) {
    if (!isField(m)) continue;
    lua_getfield(L, 1, m.name);
    if (all.size() > 1) all += ", ";
    if (lua_type(L, -1) == LUA_TNUMBER) {
      char digits[32];
      all.append(digits, std::to_chars(digits, std::end(digits), float(lua_tonumber(L, -1))).ptr);
    } else {
      all += luaL_tolstring(L, -1, nullptr);
    }
    lua_settop(L, 1);
  }
  return all + ")";
}

int text(lua_State* L) {
  Box* box = vm::boxAt(L, 1);
  if (box->type->enumeration)
    push(L, box->type->enumeration->nameOf(*static_cast<std::int64_t*>(box->value)));
  else if (!box->type->valueSize && !vm::objectAt(L, 1, *box->type))
    lua_pushliteral(L, "null");
  else if (auto* own = box->type->find("ToString"))
    return own->call(L);
  else if (box->type->valueSize)
    push(L, fieldsOf(L));
  else
    push(L, box->type->name);
  return 1;
}

int enumValue(lua_State* L) {  // member.value is its number
  Box* box = vm::boxAt(L, 1);
  if (Type<std::string_view>::get(L, 2) != "value") return 0;
  lua_pushinteger(L, *static_cast<std::int64_t*>(box->value));
  return 1;
}

/// Replaces enumeration members among the two operands with their numbers.
void readOperands(lua_State* L) {
  lua_settop(L, 2);
  for (const int i : {1, 2})
    if (const auto* member = vm::memberAt(L, i)) {
      lua_pushinteger(L, *member);
      lua_replace(L, i);
    }
}
template <int Operator>
int compareMembers(lua_State* L) {
  readOperands(L);
  lua_pushboolean(L, lua_compare(L, 1, 2, Operator));
  return 1;
}
template <int Operator>
int reckonMembers(lua_State* L) {
  readOperands(L);
  lua_arith(L, Operator);
  return 1;
}

/// Pushes the metatable of a class's objects. The registry keeps it under the address of the class's record.
void pushMeta(lua_State* L, const ClassInfo& info) {
  if (lua_rawgetp(L, LUA_REGISTRYINDEX, &info) == LUA_TTABLE) return;
  lua_pop(L, 1);
  lua_newtable(L);
  lua_newtable(L);
  if (info.enumeration) {
    // Ids come in ranges, so members can be compared, added and subtracted, with each other and with plain numbers.
    const luaL_Reg operators[] = {{"__index", enumValue},
                                  {"__lt", compareMembers<LUA_OPLT>},
                                  {"__le", compareMembers<LUA_OPLE>},
                                  {"__add", reckonMembers<LUA_OPADD>},
                                  {"__sub", reckonMembers<LUA_OPSUB>},
                                  {nullptr, nullptr}};
    lua_pushvalue(L, -2);
    luaL_setfuncs(L, operators, 0);
    lua_pop(L, 1);
  } else {
    vm::fillMembers(L, info, true);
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
  lua_rawsetp(L, LUA_REGISTRYINDEX, &info);
}

int fillFields(lua_State* L) {  // table, value
  int order = 0;
  for (auto& m : vm::boxAt(L, 2)->type->members()) {
    if (!isField(m)) continue;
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

}  // namespace

namespace vm {

void pushFunction(lua_State* L, const Member& member, lua_CFunction which) {
  if (!member.data) return lua_pushcfunction(L, which);
  // Functions that need `data` are made only once: the registry keeps them under the address of the member's `call` or `set`.
  const void* key = which == member.set ? &member.set : &member.call;
  if (lua_rawgetp(L, LUA_REGISTRYINDEX, key) == LUA_TFUNCTION) return;
  lua_pop(L, 1);
  lua_pushlightuserdata(L, const_cast<void*>(member.data));
  lua_pushcclosure(L, which, 1);
  lua_pushvalue(L, -1);
  lua_rawsetp(L, LUA_REGISTRYINDEX, key);
}

void pushReader(lua_State* L, const Member& value) {
  lua_pushlightuserdata(L, const_cast<Member*>(&value));
  const auto read = [](lua_State* s) {
    return readValue(s, *static_cast<const Member*>(lua_touserdata(s, lua_upvalueindex(1))));
  };
  lua_pushcclosure(L, read, 1);
}

void fillMembers(lua_State* L, const ClassInfo& info, bool ofObjects) {
  std::vector<const ClassInfo*> chain;
  for (auto* c = &info; c; c = c->base) chain.push_back(c);
  for (auto c = chain.rbegin(); c != chain.rend(); ++c) {
    // A replacement reaches what the method itself could: the non-public members of its class and of the bases.
    const bool opened = std::any_of(chain.begin(), c.base(), [](auto* each) { return each->opened; });
    for (const Member* m = (*c)->members().data(), *end = m + (*c)->members().size(); m != end; ++m) {
      if ((!m->call && !m->read) || !(m->open || opened)) continue;
      if (m->kind == Member::Method) {
        pushMethod(L, info, **c, *m);
      } else if (m->kind == Member::Value && m->isStatic != ofObjects) {
        lua_pushlightuserdata(L, const_cast<Member*>(m));
      } else {
        continue;
      }
      lua_setfield(L, -2, m->name);
    }
  }
}

void refillObjects(lua_State* L, const ClassInfo& info) {
  const StackGuard guard(L);
  if (lua_rawgetp(L, LUA_REGISTRYINDEX, &info) != LUA_TTABLE) return;
  lua_getfield(L, -1, "members");
  fillMembers(L, info, true);
}

/// Pushes the table of script values by host object. It doesn't keep the values alive.
static void pushTwins(lua_State* L) {
  static ScriptRef twins;  // the registry finds its number faster than an address
  if (!twins) {
    lua_newtable(L);
    lua_newtable(L);
    lua_pushliteral(L, "v");
    lua_setfield(L, -2, "__mode");
    lua_setmetatable(L, -2);
    twins = ScriptRef(L, -1);
    lua_pop(L, 1);
  }
  twins.push(L);
}

void pushObject(lua_State* L, const Object* constant) {
  auto* object = const_cast<Object*>(constant);
  if (!object || !object->alive()) return lua_pushnil(L);
  Twin*& twin = ScriptTwins::of(*object);
  pushTwins(L);
  if (twin) {
    if (lua_rawgetp(L, -1, object) != LUA_TNIL) return lua_remove(L, -2);
    lua_pop(L, 1);
  }
  const ClassInfo& info = object->classInfo();
  auto* box = static_cast<Box*>(lua_newuserdata(L, sizeof(Box)));
  *box = {&boxTag, &info, &noTwin};
  pushMeta(L, info);
  lua_setmetatable(L, -2);
  if (twin) {
    // Making the value may have collected garbage, and a script's finaliser may have got the object meanwhile.
    if (lua_rawgetp(L, -2, object) != LUA_TNIL) return lua_replace(L, -3), lua_pop(L, 1);
    lua_pop(L, 1);
    twin->object = nullptr;  // the old value is being collected; its hold on the object passes to the new one
  } else if (!info.sceneOwned) {
    ScriptTwins::hold(*object);
  }
  box->value = twin = newTwin(*object);
  lua_pushvalue(L, -1);
  lua_rawsetp(L, -3, object);
  lua_remove(L, -2);
}

void* pushValue(lua_State* L, const ClassInfo& info) {
  auto* box = static_cast<Box*>(lua_newuserdata(L, sizeof(Box) + info.valueSize));
  *box = {&boxTag, &info, box + 1};
  pushMeta(L, info);
  lua_setmetatable(L, -2);
  return box->value;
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
  lua_pushcfunction(L, fillFields);  // protected, since host code also reads values where nothing would catch the VM's errors
  lua_pushvalue(L, table);
  lua_pushvalue(L, handler - 1);
  call(L, 2, 0, handler);
  std::memcpy(value, copy, type.valueSize);
}

}  // namespace vm
}  // namespace dance
