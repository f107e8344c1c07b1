/*
 * Starts and ends the VM, and carries errors between scripts and the host. onError stores a trace
 * in `lastTrace`, and raise moves it into a ScriptError. If a host function hands that error back
 * to a script, pushFailure remembers it in `passedOn`, so that the next onError can keep the first
 * trace. The rest checks and converts script values, and scores arguments for overloads.
 */
#include "engine/binding/vm.h"

#include <thread>
#include <vector>

#include "engine/binding/class_table.h"
#include "engine/binding/script_tables.h"
#include "engine/binding/script_twin.h"

namespace dance {
namespace vm {

namespace {
std::string lastTrace;
ScriptError passedOn{""};  // the last script error that the host passed on to a script,
const void* passedBy;      // and the host function that passed it on
const std::thread::id mainThread = std::this_thread::get_id();
}  // namespace

bool onMainThread() { return std::this_thread::get_id() == mainThread; }

// onError stays on the stack for the life of the VM, and `standing` is its position. Whatever
// restores the stack in host code must not go below it.
void start() {
  state = luaL_newstate();
  luaL_openlibs(state);
  installClasses(state);
  lua_pushcfunction(state, onError);
  standing = lua_gettop(state);
}

void close() {
  if (!state) return;
  // CalledByScript sets `standing` to 0 while a script's call into the host runs, and lua_close
  // would then free the stack in use.
  if (!standing) throw std::logic_error("scripts can not end the VM that runs them");
  closing = true;
  lua_close(state);
  endUnheld();
  state = nullptr;
  standing = 0;
  // Makes references into the closed VM count as null, even after open() has started another.
  ++generation;
  closing = false;
  // Undoes all replacements, including those in base classes without names of their own.
  for (auto* each : ClassRegistry::all())
    for (auto* info = each; info; info = info->base)
      for (auto& m : info->members())
        for (Slot* slot : {m.slot, m.setSlot})
          if (slot) slot->function = Slot::empty;
}

// The function's address serves only as its identity. Level 0 is the running function, level 1 its
// caller; a level beyond the stack gives null.
static const void* functionAt(lua_State* L, int level) {
  lua_Debug about;
  if (!lua_getstack(L, level, &about)) return nullptr;
  lua_getinfo(L, "f", &about);
  const void* const function = lua_topointer(L, -1);
  lua_pop(L, 1);
  return function;
}

int onError(lua_State* L) {
  // The text alone could match by chance, so the same host function must have raised it too. The
  // kept trace is moved out on use, and its emptiness stops a second match.
  const bool known = luaL_tolstring(L, 1, nullptr) == std::string_view(passedOn.what()) && !passedOn.trace.empty() &&
                     functionAt(L, 1) == passedBy;
  luaL_traceback(L, L, nullptr, 1);
  // An error that went through the host has already left the functions where it began, so its first trace is kept.
  lastTrace = known ? std::exchange(passedOn.trace, {}) : lua_tostring(L, -1);
  // Leaves the text made by luaL_tolstring on top as the new error value, so a table thrown by a
  // script also reaches raise as text.
  lua_pop(L, 1);
  return 1;
}

/// Pushes the line of the script that called the host. Our own metamethods for fields and lists are skipped.
static void pushPlace(lua_State* L) {
  lua_Debug caller;
  const bool ours = lua_getstack(L, 1, &caller) && lua_getinfo(L, "nS", &caller) && caller.what == std::string_view("C") &&
                    caller.namewhat == std::string_view("metamethod");
  luaL_where(L, ours ? 2 : 1);
}

void pushFailure(lua_State* L, const std::exception& failure) {
  auto* script = dynamic_cast<const ScriptError*>(&failure);
  if (script && !script->trace.empty()) {
    // Level 0 here is the failing host function. In onError the handler itself is level 0, so the
    // same function is found at level 1.
    passedOn = *script, passedBy = functionAt(L, 0);
    lua_pushliteral(L, "");
  } else {
    pushPlace(L);
  }
  lua_pushstring(L, failure.what());
  lua_concat(L, 2);
}

void raise(lua_State* L, int top) {
  // The message is copied before the stack is cut, as Lua may free the string afterwards. Emptying
  // `lastTrace` keeps an error for which no handler ran from getting an older trace.
  ScriptError error(lua_isstring(L, -1) ? lua_tostring(L, -1) : "unknown error", std::exchange(lastTrace, {}));
  lua_settop(L, top);
  throw error;
}

void unreadable(lua_State* L, int i, std::string_view wanted) {
  if (lua_isnoneornil(L, i)) throw ScriptError("can not assign nil to " + std::string(wanted));
  throw ScriptError("can not read a " + std::string(luaL_typename(L, i)) + " as " + std::string(wanted));
}
// With `whole` and a range of 0 to 255, 2.5 is refused as a fraction and 256 as beyond the range.
void checkNumber(lua_State* L, int i, std::string_view wanted, bool whole, double least, double most) {
  const double v = lua_tonumber(L, i);
  if (whole && v != std::floor(v)) throw ScriptError("can not read a fraction as " + std::string(wanted));
  if (v < least || v > most) throw ScriptError(Any(L, i).toText() + " is beyond the range of " + std::string(wanted));
}
std::string kindAt(lua_State* L, int i) {
  const Box* box = boxAt(L, i);
  return std::string(box ? box->type->name : std::string_view(luaL_typename(L, i)));
}
std::string kindsFrom(lua_State* L, int first) {
  std::string all;
  for (int i = first; i <= lua_gettop(L); ++i) all += (all.empty() ? "" : ", ") + kindAt(L, i);
  return "(" + all + ")";
}
void wrongKind(lua_State* L, int i, std::string_view wanted) {
  throw ScriptError(std::string(wanted) + " expected, got " + kindAt(L, i));
}

void wrongSelf(lua_State* L, const ClassInfo& wanted) {
  // A box of the right class gets here when its object is gone, which deserves a clearer message
  // than a wrong kind. Values are excluded, since they lie in the box itself.
  Box* box = boxAt(L, 1);
  if (box && !box->type->valueSize && box->type->is(wanted))
    throw ScriptError("the " + std::string(wanted.name) + " no longer exists");
  wrongKind(L, 1, wanted.name);
}

Object* objectAt(lua_State* L, int i, const ClassInfo& type) {
  Box* box = boxAt(L, i);
  if (!box) {
    if (!lua_isnoneornil(L, i)) wrongKind(L, i, type.name);
    return nullptr;
  }
  // The class is checked before the object, so a destroyed object of another class is still an
  // error and not null.
  if (!box->type->is(type)) wrongKind(L, i, type.name);
  auto* object = box->object();
  return object && object->alive() ? object : nullptr;
}

}  // namespace vm

// The view points into Lua's string, so it holds only while that value stays on the stack. Numbers
// are turned into strings in place, and nil gives an empty text.
std::string_view Type<std::string_view>::get(lua_State* L, int i) {
  if (int whole; lua_type(L, i) == LUA_TNUMBER && !lua_isinteger(L, i))
    if (const lua_Integer digits = lua_tointegerx(L, i, &whole); whole) {  // 5, and not 5.0 or 1e+15
      // The push below would shift a position counted from the top, so it is made absolute first.
      i = lua_absindex(L, i);
      lua_pushinteger(L, digits);
      lua_replace(L, i);
    }
  std::size_t size = 0;
  if (const char* text = lua_tolstring(L, i, &size)) return {text, size};
  if (!lua_isnoneornil(L, i)) vm::wrongKind(L, i, name);
  return {};
}
std::string Type<std::string>::get(lua_State* L, int i) { return std::string(Type<std::string_view>::get(L, i)); }

Extension::Extension(ClassInfo& to, MemberList (*methods)()) { to.extensions->push_back(methods); }

int thunks::constructPlain(lua_State* L, const ClassInfo& type) {
  return guarded(L, [L, &type] { return push(L, Shared<Object>(type.create(type))), 1; });
}

// Returns 0 for no match, otherwise a score that grows with better fits. Null entries in
// `parameters` take no argument. With `open`, surplus arguments are allowed but not scored. For
// two table parameters, a table (3) and a nil (1) give 1 + 16 + 8 = 25; a call without parameters
// gives 1, which still counts as a match.
int thunks::fitAll(lua_State* L, int first, std::initializer_list<Fit> parameters, bool open) {
  const int given = lua_gettop(L) - first + 1, wanted = int(std::ranges::count_if(parameters, [](Fit fit) { return fit; }));
  if (open ? given < wanted : given != wanted) return 0;
  int sum = 1;
  for (const Fit fit : parameters) {
    if (!fit) continue;
    const int n = fit(L, first++);
    if (!n) return 0;
    sum += 4 * (n + 1);
  }
  return sum;
}

}  // namespace dance
