// The one Lua VM as the binding layer sees it: how host values stand on its stack, and calls into scripts.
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

/// Where the script value of a host object finds it. This is no memory of Lua's: Lua may free a value without having called
/// its finaliser, when it collects garbage near the limit of nested calls.
struct Twin {
  Object* object;  // null once a scene destroyed it
};

/// What a script holds for a host object, value or enumeration member. Values and members follow the box.
struct Box {
  const void* tag;  // tells our boxes from the userdata of other libraries
  const ClassInfo* type;
  void* value;  // of an object, its twin
  Object* object() const { return static_cast<Twin*>(value)->object; }
};

namespace vm {

inline lua_State* state = nullptr;
inline unsigned generation = 0;  // counts the VMs, so that references to an earlier one read as missing
inline constexpr char boxTag = 0;
inline bool closing = false;
/// Scripts belong to the main thread.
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
/// What reads a value from an object that it gets.
void pushReader(lua_State* L, const Member& value);
void pushObject(lua_State* L, const Object* object);
void pushEnum(lua_State* L, const EnumInfo& type, std::int64_t value);
/// Room for a value of the class, on top of the stack.
void* pushValue(lua_State* L, const ClassInfo& type);
void pushClass(lua_State* L, const ClassInfo& type);
/// The class whose table stands at the position, or null.
const ClassInfo* classAt(lua_State* L, int i);

/// The object at the position when it is of the class; null for nil and for a destroyed object. Anything else is
/// a script error.
Object* objectAt(lua_State* L, int i, const ClassInfo& type);
[[noreturn]] void wrongKind(lua_State* L, int i, std::string_view wanted);
/// The value at the position can't be assigned where this kind is wanted.
[[noreturn]] void unreadable(lua_State* L, int i, std::string_view wanted);
/// The number there must lie between these ends, and be whole where that is wanted.
void checkNumber(lua_State* L, int i, std::string_view wanted, bool whole, double least, double most);
/// `self` of an instance member: never null.
[[noreturn]] void wrongSelf(lua_State* L, const ClassInfo& wanted);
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
/// The script error for a failure of host code: with the script's line, unless a script raised it and told its own.
void pushFailure(lua_State* L, const std::exception& failure);
/// Raises the error value on top of the stack in the host and sets the stack back.
[[noreturn]] void raise(lua_State* L, int top);
/// Where onError stands for host code that no script has called, so that a frame's many calls need not bring it along.
/// 0 in a function that scripts call: its stack is its own.
inline int standing = 0;
struct CalledByScript {
  int before = std::exchange(standing, 0);
  ~CalledByScript() { standing = before; }
};
/// Calls the function below the `arguments` on the stack; `handler` is where onError stands.
inline void call(lua_State* L, int arguments, int results, int handler) {
  if (lua_pcall(L, arguments, results, handler) != LUA_OK) raise(L, handler - 1);
}

/// Takes from the stack what has come onto it since.
struct StackGuard {
  lua_State* L;
  int top;
  explicit StackGuard(lua_State* L) : L(L), top(lua_gettop(L)) {}
  ~StackGuard() { lua_settop(L, top); }
};

}  // namespace vm
}  // namespace dance
