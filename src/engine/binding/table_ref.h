// Script tables and functions held by host code.
#pragma once
#include <functional>

#include "engine/binding/marshal.h"

namespace dance {

class Any;

class LuaFunctionRef : public ScriptRef {
 public:
  using ScriptRef::ScriptRef;

  /// Passes the arguments in order and returns all results.
  std::vector<Any> Call(const std::vector<Any>& arguments) const;

  /// The fast way: typed arguments, and the first result converted (nil gives the type's zero).
  template <class R = void, class... A>
  R operator()(const A&... arguments) const {
    lua_State* L = vm::open();
    const bool inScript = !vm::standing;
    if (inScript) lua_pushcfunction(L, vm::onError);
    ScriptRef::push(L);
    (dance::push(L, arguments), ...);
    constexpr int count = sizeof...(A), results = !std::is_void_v<R>;
    if (lua_pcall(L, count, results, inScript ? -count - 2 : vm::standing) != LUA_OK)
      vm::raise(L, lua_gettop(L) - 1 - inScript);
    struct Pop {  // pops the result, and the handler if it was pushed here
      lua_State* L;
      int count;
      ~Pop() { if (count) lua_settop(L, -count - 1); }
    } pop{L, results + inScript};
    if constexpr (results) return lua_isnil(L, -1) ? R{} : getExactly<R>(L, lua_gettop(L));
  }
};

class LuaTableRef : public ScriptRef {
 public:
  using ScriptRef::ScriptRef;
  static LuaTableRef make();

  /// A missing key gives an empty text, or a null table, function or object. For numbers and bools it is an error.
  template <class T, class K>
  T Get(const K& key) const {
    lua_State* L = vm::open();
    vm::StackGuard guard(L);
    pushField(L, key);
    return getExactly<T>(L, lua_gettop(L));
  }
  template <class K, class T>
  void Set(const K& key, const T& value) {
    lua_State* L = vm::open();
    vm::StackGuard guard(L);
    push(L);
    dance::push(L, key);
    dance::push(L, value);
    setField(L);
  }
  /// The value at the end of a dotted path. If a name on the way is missing, so is the value.
  template <class T>
  T GetInPath(std::string_view dotted) const {
    lua_State* L = vm::open();
    vm::StackGuard guard(L);
    walk(L, dotted);
    return getExactly<T>(L, lua_gettop(L));
  }
  template <class T>
  void SetInPath(std::string_view dotted, const T& value) {
    const auto dot = dotted.rfind('.');
    if (dot == dotted.npos) return Set(dotted, value);
    GetInPath<LuaTableRef>(dotted.substr(0, dot)).Set(dotted.substr(dot + 1), value);
  }
  bool ContainsKey(std::string_view key) const;
  void ForEach(const std::function<void(const Any& key, const Any& value)>& visit) const;
  int Length() const;

 private:
  template <class K>
  void pushField(lua_State* L, const K& key) const {
    push(L);
    dance::push(L, key);
    readField(L);
  }
  // In protected calls, since a table may have metamethods that fail.
  static void readField(lua_State* L);
  static void setField(lua_State* L);
  void walk(lua_State* L, std::string_view dotted) const;
};

template <>
struct Type<LuaTableRef> {
  static constexpr std::string_view name = "table";
  static void push(lua_State* L, const LuaTableRef& v) { v.push(L); }
  static LuaTableRef get(lua_State* L, int i) {
    if (!lua_isnoneornil(L, i) && !lua_istable(L, i)) vm::wrongKind(L, i, name);
    return {L, i};
  }
  static int fit(lua_State* L, int i) { return lua_istable(L, i) ? 3 : lua_isnil(L, i); }
};
template <>
struct Type<LuaFunctionRef> {
  static constexpr std::string_view name = "function";
  static void push(lua_State* L, const LuaFunctionRef& v) { v.push(L); }
  static LuaFunctionRef get(lua_State* L, int i) {
    if (!lua_isnoneornil(L, i) && !lua_isfunction(L, i)) vm::wrongKind(L, i, name);
    return {L, i};
  }
  static int fit(lua_State* L, int i) { return lua_isfunction(L, i) ? 3 : lua_isnil(L, i); }
};

}  // namespace dance
