// The one Lua VM as the binding layer sees it: how host values are held on its stack, and how scripts are called.
#pragma once
#include <lua.hpp>

#include <stdexcept>
#include <string>
#include <utility>

#include "engine/binding/class_info.h"

namespace dance {

/// An error raised by a script, or by the VM on its behalf.
struct ScriptError : std::runtime_error {
  std::string trace;
  explicit ScriptError(const std::string& message, std::string trace = {})
      : runtime_error(message), trace(std::move(trace)) {}
};

/// Leads from the script value of a host object to the object. It isn't in Lua's memory, since Lua may free a value without
/// calling its finaliser, when it collects garbage near the limit of nested calls.
struct Twin {
  Object* object;  // null once a scene destroyed it
};

/// What a script holds for a host object, value or enumeration member. Values and members are stored right behind the box.
struct Box {
  const void* tag;  // tells our boxes from the userdata of other libraries
  const ClassInfo* type;
  void* value;  // for an object, its twin
  Object* object() const { return static_cast<Twin*>(value)->object; }
};

namespace vm {

inline lua_State* state = nullptr;
inline unsigned generation = 0;  // counts the VMs: references into an earlier one are null
inline constexpr char boxTag = 0;
inline bool closing = false;
/// Only the main thread may run scripts.
bool onMainThread();

void start();
/// The VM, made on first use.
inline lua_State* open() {
  if (!state) [[unlikely]]
    start();
  return state;
}
void close();

inline Box* boxAt(lua_State* L, int i) {
  auto* box = static_cast<Box*>(lua_touserdata(L, i));
  return box && lua_rawlen(L, i) >= sizeof(Box) && box->tag == &boxTag ? box : nullptr;
}

/// The number of the enumeration member at the position, or null.
inline const std::int64_t* memberAt(lua_State* L, int i) {
  const Box* box = boxAt(L, i);
  return box && box->type->enumeration ? static_cast<const std::int64_t*>(box->value) : nullptr;
}

/// A member's `call` or `set` as a script function.
void pushFunction(lua_State* L, const Member& member, lua_CFunction which);
/// Pushes a function that reads the value from the object that it is given.
void pushReader(lua_State* L, const Member& value);
void pushObject(lua_State* L, const Object* object);
void pushEnum(lua_State* L, const EnumInfo& type, std::int64_t value);
/// Pushes a script value for a value of the class, and returns the memory in it, which is not filled yet.
void* pushValue(lua_State* L, const ClassInfo& type);
void pushClass(lua_State* L, const ClassInfo& type);
/// The class whose table stands at the position, or null.
const ClassInfo* classAt(lua_State* L, int i);

/// The object at the position when it is of the class; null for nil and for a destroyed object. Anything else is
/// a script error.
Object* objectAt(lua_State* L, int i, const ClassInfo& type);
[[noreturn]] void wrongKind(lua_State* L, int i, std::string_view wanted);
/// Throws because the value at the position can't be assigned where this kind is expected.
[[noreturn]] void unreadable(lua_State* L, int i, std::string_view wanted);
/// Throws unless the number at the position lies between `least` and `most`, and is whole if it has to be.
void checkNumber(lua_State* L, int i, std::string_view wanted, bool whole, double least, double most);
[[noreturn]] void wrongSelf(lua_State* L, const ClassInfo& wanted);
/// The `self` of an instance member. It is never null: a missing one is a script error.
template <class T>
T* self(lua_State* L, const ClassInfo& type = classOf<T>()) {
  if (Box* box = boxAt(L, 1); box && (box->type == &type || box->type->is(type))) [[likely]] {
    if constexpr (!std::is_base_of_v<Object, T>)
      return static_cast<T*>(box->value);
    else if (auto* object = box->object(); object && object->alive()) [[likely]]
      return static_cast<T*>(object);
  }
  wrongSelf(L, type);
}

/// The message handler of protected calls: keeps the stack trace for the log.
int onError(lua_State* L);
/// Pushes the script error for a failure of host code: with the script's line, unless a script raised it and named its own.
void pushFailure(lua_State* L, const std::exception& failure);
/// Throws the error value on top of the stack as a ScriptError, and sets the stack back to `top`.
[[noreturn]] void raise(lua_State* L, int top);
/// The stack position of onError for host code that no script has called, so that the many calls of a frame needn't push it
/// each time. It is 0 in a function that a script has called, which has a stack of its own.
inline int standing = 0;
struct CalledByScript {
  int before = std::exchange(standing, 0);
  ~CalledByScript() { standing = before; }
};
/// Calls the function below the `arguments` on the stack; `handler` is the position of onError.
inline void call(lua_State* L, int arguments, int results, int handler) {
  if (lua_pcall(L, arguments, results, handler) != LUA_OK) raise(L, handler - 1);
}

/// At the end of its scope, removes whatever has come onto the stack since it was made.
struct StackGuard {
  lua_State* L;
  int top;
  explicit StackGuard(lua_State* L) : L(L), top(lua_gettop(L)) {}
  ~StackGuard() { lua_settop(L, top); }
};

}  // namespace vm
}  // namespace dance
