#include "engine/binding/vm.h"

#include <thread>
#include <vector>

#include "engine/binding/class_table.h"
#include "engine/binding/script_tables.h"

namespace dance {
namespace vm {

namespace {
std::string lastTrace;
const std::thread::id mainThread = std::this_thread::get_id();
}  // namespace

bool onMainThread() { return std::this_thread::get_id() == mainThread; }

void start() {
  state = luaL_newstate();
  luaL_openlibs(state);
  installClasses(state);
  lua_pushcfunction(state, onError);
  standing = lua_gettop(state);
}

void close() {
  if (!state) return;
  if (!standing) throw std::logic_error("scripts can not end the VM that runs them");
  closing = true;
  lua_close(state);
  state = nullptr;
  standing = 0;
  ++generation;
  closing = false;
  // What scripts replaced is as it was.
  for (auto* info : ClassRegistry::all())
    for (auto& m : info->members())
      for (Slot* slot : {m.slot, m.setSlot})
        if (slot) slot->function = Slot::empty;
}

int onError(lua_State* L) {
  luaL_tolstring(L, 1, nullptr);
  luaL_traceback(L, L, nullptr, 1);
  lastTrace = lua_tostring(L, -1);
  lua_pop(L, 1);
  return 1;
}

void pushFailure(lua_State* L, const std::exception& failure) {
  auto* script = dynamic_cast<const ScriptError*>(&failure);
  if (script && !script->trace.empty())
    lua_pushliteral(L, "");
  else
    luaL_where(L, 1);
  lua_pushstring(L, failure.what());
  lua_concat(L, 2);
}

void raise(lua_State* L, int top) {
  ScriptError error(lua_isstring(L, -1) ? lua_tostring(L, -1) : "unknown error", std::exchange(lastTrace, {}));
  lua_settop(L, top);
  throw error;
}

void wrongKind(lua_State* L, int i, std::string_view wanted) {
  Box* box = boxAt(L, i);
  const std::string got(box ? box->type->name : std::string_view(luaL_typename(L, i)));
  throw ScriptError(std::string(wanted) + " expected, got " + got);
}

void wrongSelf(lua_State* L, const ClassInfo& wanted) {
  Box* box = boxAt(L, 1);
  if (box && !box->type->valueSize && box->type->is(wanted)) throw ScriptError("the " + std::string(wanted.name) + " no longer exists");
  wrongKind(L, 1, wanted.name);
}

Object* objectAt(lua_State* L, int i, const ClassInfo& type) {
  Box* box = boxAt(L, i);
  if (!box) {
    if (!lua_isnoneornil(L, i)) wrongKind(L, i, type.name);
    return nullptr;
  }
  if (!box->type->is(type)) wrongKind(L, i, type.name);
  auto* object = static_cast<Object*>(box->object);
  return object && object->alive() ? object : nullptr;
}

}  // namespace vm

ScriptRef::ScriptRef(lua_State* L, int i) {
  if (lua_isnoneornil(L, i)) return;
  lua_pushvalue(L, i);
  cell_ = new Cell{luaL_ref(L, LUA_REGISTRYINDEX), 1, vm::generation};
}

void ScriptRef::release() {
  Cell* cell = std::exchange(cell_, nullptr);
  if (!cell || --cell->holders) return;
  // References may outlive the VM.
  if (vm::state && !vm::closing && cell->generation == vm::generation) luaL_unref(vm::state, LUA_REGISTRYINDEX, cell->key);
  delete cell;
}

bool operator==(const ScriptRef& a, const ScriptRef& b) {
  if (a.cell_ == b.cell_) return true;
  if (!a || !b) return !a && !b;
  lua_State* L = vm::open();
  vm::StackGuard guard(L);
  a.push(L);
  b.push(L);
  return lua_rawequal(L, -1, -2);
}

std::vector<Any> LuaFunctionRef::Call(const std::vector<Any>& arguments) const {
  lua_State* L = vm::open();
  const int handler = lua_gettop(L) + 1;
  luaL_checkstack(L, int(arguments.size()) + 8, "too many arguments");
  lua_pushcfunction(L, vm::onError);
  ScriptRef::push(L);
  for (auto& each : arguments) each.push(L);
  vm::call(L, int(arguments.size()), LUA_MULTRET, handler);
  vm::StackGuard guard(L);
  guard.top = handler - 1;
  std::vector<Any> results;
  for (int i = handler + 1, top = lua_gettop(L); i <= top; ++i) results.emplace_back(L, i);
  return results;
}

LuaTableRef LuaTableRef::make() {
  lua_State* L = vm::open();
  vm::StackGuard guard(L);
  lua_newtable(L);
  return {L, lua_gettop(L)};
}

void LuaTableRef::readField(lua_State* L) {  // table, key -> value
  const int top = lua_gettop(L) - 2;
  lua_pushcfunction(L, vm::onError);
  lua_pushcfunction(L, [](lua_State* s) {
    lua_gettable(s, 1);
    return 1;
  });
  lua_rotate(L, top + 1, 2);
  vm::call(L, 2, 1, top + 1);
}

void LuaTableRef::setField(lua_State* L) {  // table, key, value ->
  const int top = lua_gettop(L) - 3;
  lua_pushcfunction(L, vm::onError);
  lua_pushcfunction(L, [](lua_State* s) {
    lua_settable(s, 1);
    return 0;
  });
  lua_rotate(L, top + 1, 2);
  vm::call(L, 3, 0, top + 1);
}

void LuaTableRef::walk(lua_State* L, std::string_view dotted) const {
  push(L);
  for (;;) {
    const auto dot = std::min(dotted.find('.'), dotted.size());
    dance::push(L, dotted.substr(0, dot));
    readField(L);
    if (dot == dotted.size() || lua_isnil(L, -1)) return;
    dotted.remove_prefix(dot + 1);
  }
}

bool LuaTableRef::ContainsKey(std::string_view key) const {
  lua_State* L = vm::open();
  vm::StackGuard guard(L);
  pushField(L, key);
  return !lua_isnil(L, -1);
}

void LuaTableRef::ForEach(const std::function<void(const Any&, const Any&)>& visit) const {
  std::vector<std::pair<Any, Any>> pairs;  // first, since the visitor may change the table
  lua_State* L = vm::open();
  {
    vm::StackGuard guard(L);
    push(L);
    const int table = lua_gettop(L);
    for (lua_pushnil(L); lua_next(L, table); lua_pop(L, 1)) pairs.emplace_back(Any(L, table + 1), Any(L, table + 2));
  }
  for (auto& [key, value] : pairs) visit(key, value);
}

int LuaTableRef::Length() const {
  lua_State* L = vm::open();
  vm::StackGuard guard(L);
  push(L);
  return int(lua_rawlen(L, -1));
}

// ---- Any

Any::Any(Object* v) {
  if (!v) return;
  if (v->classInfo().sceneOwned)
    value_ = Handle<Object>(v);
  else
    value_ = Shared<Object>(v);
}

Any::Any(lua_State* L, int i) {
  switch (lua_type(L, i)) {
    case LUA_TBOOLEAN: value_ = bool(lua_toboolean(L, i)); break;
    case LUA_TNUMBER:
      if (lua_isinteger(L, i))
        value_ = std::int64_t(lua_tointeger(L, i));
      else
        value_ = lua_tonumber(L, i);
      break;
    case LUA_TSTRING: value_ = get<std::string>(L, i); break;
    case LUA_TTABLE: value_ = LuaTableRef(L, i); break;
    case LUA_TFUNCTION: value_ = LuaFunctionRef(L, i); break;
    case LUA_TUSERDATA:
      if (Box* box = vm::boxAt(L, i); !box) {
        value_ = LuaTableRef(L, i);  // another library's value: kept as it is
      } else if (box->type->enumeration) {
        value_ = EnumMember{box->type->enumeration, *static_cast<std::int64_t*>(box->object)};
      } else if (box->type->valueSize) {
        auto* raw = static_cast<std::uint8_t*>(box->object);
        value_ = ValueCopy{box->type, std::make_shared<const Bytes>(raw, raw + box->type->valueSize)};
      } else {
        *this = Any(static_cast<Object*>(box->object));
      }
      break;
    default: break;
  }
}

void Any::push(lua_State* L) const {
  std::visit(
      [L](const auto& v) {
        using T = std::remove_cvref_t<decltype(v)>;
        if constexpr (std::is_same_v<T, std::monostate>) {
          lua_pushnil(L);
        } else if constexpr (std::is_same_v<T, EnumMember>) {
          vm::pushEnum(L, *v.type, v.value);
        } else if constexpr (std::is_same_v<T, ValueCopy>) {
          std::copy(v.bytes->begin(), v.bytes->end(), static_cast<std::uint8_t*>(vm::pushValue(L, *v.type)));
        } else {
          dance::push(L, v);
        }
      },
      value_);
}

Object* Any::object() const {
  if (auto* handle = std::get_if<Handle<Object>>(&value_)) return handle->get();
  if (auto* shared = std::get_if<Shared<Object>>(&value_)) return shared->get();
  return nullptr;
}

bool Any::missing() const {
  if (std::holds_alternative<Handle<Object>>(value_) || std::holds_alternative<Shared<Object>>(value_)) return !object();
  return std::holds_alternative<std::monostate>(value_);
}

std::string Any::toText() const {
  lua_State* L = vm::open();
  vm::StackGuard guard(L);
  push(L);
  if (lua_isnil(L, -1)) return {};
  if (lua_isboolean(L, -1)) return lua_toboolean(L, -1) ? "True" : "False";
  luaL_tolstring(L, -1, nullptr);
  return get<std::string>(L, lua_gettop(L));
}

bool operator==(const Any& a, const Any& b) {
  if (a.missing() || b.missing()) return a.missing() && b.missing();
  if (a.value_.index() != b.value_.index()) return false;
  return std::visit(
      [&](const auto& v) {
        using T = std::remove_cvref_t<decltype(v)>;
        const T& other = std::get<T>(b.value_);
        if constexpr (std::is_same_v<T, Any::ValueCopy>)
          return v.type == other.type && *v.bytes == *other.bytes;
        else
          return v == other;
      },
      a.value_);
}

}  // namespace dance
