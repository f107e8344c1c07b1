// How values of each C++ type are passed to scripts and back. The declared type decides, never what the value looks like.
//
//   Type<T>::push  puts a value on the VM's stack
//   Type<T>::get   reads one. nil gives the type's zero, but is a script error where a vector, a date or the like is expected.
//                  So is a value of the wrong kind, except that anything can be read as a number or a bool
//   Type<T>::fit   says how well a value suits: 0 not at all, up to 3 exactly. Overloads are chosen by it. A number where a
//                  text is expected is the last choice, -1: typed reads don't accept it.
#pragma once
#include <algorithm>
#include <climits>
#include <cmath>
#include <concepts>
#include <limits>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/binding/enum_info.h"
#include "engine/binding/script_ref.h"
#include "engine/binding/vm.h"

namespace dance {

template <class T>
struct Type;

template <class T>
void push(lua_State* L, const T& value) {
  Type<std::remove_cvref_t<T>>::push(L, value);
}
template <class T>
T get(lua_State* L, int i) {
  return Type<T>::get(L, i);
}

template <>
struct Type<bool> {
  static constexpr std::string_view name = "bool";
  static void push(lua_State* L, bool v) { lua_pushboolean(L, v); }
  static bool get(lua_State* L, int i) { return lua_toboolean(L, i); }
  static int fit(lua_State* L, int i) { return lua_isboolean(L, i) ? 3 : 0; }
};

/// A floating-point value as an integer: rounded towards zero, limited to the type's range, and 0 for not-a-number.
template <std::integral T>
T saturate(double v) {
  if (std::isnan(v)) return 0;
  // The type's maximum may not be exact as a double, but the power of two above it always is.
  if (v >= std::ldexp(1.0, std::numeric_limits<T>::digits)) return std::numeric_limits<T>::max();
  if (v <= double(std::numeric_limits<T>::min())) return std::numeric_limits<T>::min();
  return T(v);
}

/// Reads any number as saturate() does, and members of enumerations as their number. Unsigned types and those narrower than
/// `int` take the low bits of a whole number instead, as in messages.
template <std::integral T>
struct Type<T> {
  static constexpr std::string_view name = sizeof(T) == 8 ? "long" : "int";
  static void push(lua_State* L, T v) { lua_pushinteger(L, lua_Integer(v)); }
  static T get(lua_State* L, int i) {
    int ok;
    const lua_Integer v = lua_tointegerx(L, i, &ok);
    if (ok) [[likely]] {
      if constexpr (std::is_same_v<T, int>) return T(std::clamp<lua_Integer>(v, INT_MIN, INT_MAX));
      return T(v);
    }
    return fromOther(L, i);
  }
  [[gnu::noinline]] static T fromOther(lua_State* L, int i) {
    if (const auto* member = vm::memberAt(L, i)) return T(*member);
    return saturate<T>(lua_tonumber(L, i));
  }
  static int fit(lua_State* L, int i) {
    if (lua_type(L, i) != LUA_TNUMBER) return vm::memberAt(L, i) != nullptr;
    const double v = lua_tonumber(L, i);
    const auto within = [v]<class N>(N) { return v >= std::numeric_limits<N>::min() && v <= std::numeric_limits<N>::max(); };
    // A number that only a long can hold selects the overload with a long, however the VM stores it.
    if constexpr (sizeof(T) == 8) return lua_isinteger(L, i) || !within(std::int32_t()) ? 2 : 1;
    return lua_isinteger(L, i) && within(T()) ? 3 : 1;
  }
};

template <std::floating_point T>
struct Type<T> {
  static constexpr std::string_view name = sizeof(T) == 8 ? "double" : "float";
  static void push(lua_State* L, T v) { lua_pushnumber(L, v); }
  static T get(lua_State* L, int i) { return T(lua_tonumber(L, i)); }
  static int fit(lua_State* L, int i) {
    return lua_type(L, i) != LUA_TNUMBER ? 0 : lua_isinteger(L, i) ? 1 : sizeof(T) == 8 ? 2 : 3;
  }
};

/// Plain text. nil reads as an empty text; where the difference matters, use std::optional<std::string>.
template <>
struct Type<std::string_view> {
  static constexpr std::string_view name = "text";
  static void push(lua_State* L, std::string_view v) { lua_pushlstring(L, v.data(), v.size()); }
  static std::string_view get(lua_State* L, int i);
  static int fit(lua_State* L, int i) {
    const int type = lua_type(L, i);
    return type == LUA_TSTRING ? 3 : type == LUA_TNUMBER ? -1 : type == LUA_TNIL;
  }
};
template <>
struct Type<std::string> : Type<std::string_view> {
  static std::string get(lua_State* L, int i);
};
template <>
struct Type<const char*> {
  static void push(lua_State* L, const char* v) { lua_pushstring(L, v); }
};
template <std::size_t N>
struct Type<char[N]> : Type<const char*> {};

using Bytes = std::vector<std::uint8_t>;
inline std::span<const std::uint8_t> asBytes(std::string_view text) {
  return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}
inline std::string_view asText(std::span<const std::uint8_t> bytes) {
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}
/// To scripts, byte arrays are texts, copied in both directions.
template <>
struct Type<Bytes> {
  static constexpr std::string_view name = "bytes";
  static void push(lua_State* L, const Bytes& v) { lua_pushlstring(L, asText(v).data(), v.size()); }
  static Bytes get(lua_State* L, int i) {
    const auto text = Type<std::string_view>::get(L, i);
    return {text.begin(), text.end()};
  }
  static int fit(lua_State* L, int i) { return Type<std::string_view>::fit(L, i); }
};

/// Null or a value.
template <class T>
struct Type<std::optional<T>> {
  static constexpr std::string_view name = Type<T>::name;
  static void push(lua_State* L, const std::optional<T>& v) { v ? Type<T>::push(L, *v) : lua_pushnil(L); }
  static std::optional<T> get(lua_State* L, int i) {
    if (lua_isnoneornil(L, i)) return std::nullopt;
    return Type<T>::get(L, i);
  }
  static int fit(lua_State* L, int i) { return lua_isnoneornil(L, i) ? 1 : Type<T>::fit(L, i); }
};

/// Scripts get typed members, and may pass a typed member, an integer or a name.
template <NamedEnum E>
struct Type<E> {
  static constexpr std::string_view name = "enumeration";
  static void push(lua_State* L, E v) { vm::pushEnum(L, enumInfo(v), std::int64_t(v)); }
  static E get(lua_State* L, int i) {
    const EnumInfo& info = enumInfo(E{});
    if (Box* box = vm::boxAt(L, i); box && box->type == &info.type) return E(*static_cast<std::int64_t*>(box->value));
    if (lua_type(L, i) == LUA_TSTRING && !lua_isnumber(L, i)) {
      if (auto value = info.valueOf(lua_tostring(L, i))) return E(*value);
      throw ScriptError(std::string(info.type.name) + " has no member " + lua_tostring(L, i));
    }
    if (!lua_isnoneornil(L, i) && !lua_isnumber(L, i)) vm::wrongKind(L, i, info.type.name);
    return E(Type<int>::get(L, i));
  }
  static int fit(lua_State* L, int i) {
    Box* box = vm::boxAt(L, i);
    return box && box->type == &enumInfo(E{}).type ? 3 : lua_type(L, i) == LUA_TNUMBER;
  }
};

inline int fitObject(lua_State* L, int i, const ClassInfo& type) {
  if (lua_isnil(L, i)) return 1;
  Box* box = vm::boxAt(L, i);
  return !box ? 0 : box->type == &type ? 3 : box->type->is(type) ? 2 : 0;
}

template <class T>
  requires std::derived_from<T, Object>
struct Type<T*> {
  static constexpr std::string_view name = "object";
  static void push(lua_State* L, const T* v) { vm::pushObject(L, v); }
  static T* get(lua_State* L, int i) { return static_cast<T*>(vm::objectAt(L, i, classOf<std::remove_const_t<T>>())); }
  static int fit(lua_State* L, int i) { return fitObject(L, i, classOf<std::remove_const_t<T>>()); }
};
template <class T>
struct Type<Handle<T>> : Type<T*> {};
template <class T>
struct Type<Shared<T>> : Type<T*> {};

/// A class itself, as scripts name it.
template <>
struct Type<const ClassInfo*> {
  static constexpr std::string_view name = "class";
  static void push(lua_State* L, const ClassInfo* v) { v ? vm::pushClass(L, *v) : lua_pushnil(L); }
  static const ClassInfo* get(lua_State* L, int i) {
    const ClassInfo* const type = vm::classAt(L, i);
    if (!type && !lua_isnoneornil(L, i)) vm::wrongKind(L, i, name);
    return type;
  }
  static int fit(lua_State* L, int i) { return vm::classAt(L, i) ? 3 : lua_isnil(L, i); }
};

/// Classes whose objects are copied: vectors, colours, dates.
template <class T>
concept ValueClass = std::is_class_v<T> && !std::derived_from<T, Object> && requires { T::members(); typename T::Super; };

namespace vm {
/// Sets a value's fields from a table, by name or in the order of the member list.
void fillValue(lua_State* L, int table, const ClassInfo& type, void* value);
}

/// There must be a value: nil is a script error, and never reads as zero.
template <ValueClass T>
struct Type<T> {
  static constexpr std::string_view name = "value";
  static_assert(std::is_trivially_destructible_v<T> && alignof(T) <= 8, "the VM moves and drops values as bytes");
  static void push(lua_State* L, const T& v) { new (vm::pushValue(L, classOf<T>())) T(v); }
  static T get(lua_State* L, int i) {
    if (Box* box = vm::boxAt(L, i); box && box->type == &classOf<T>()) return *static_cast<T*>(box->value);
    if (!lua_istable(L, i)) vm::wrongKind(L, i, classOf<T>().name);
    T value{};
    vm::fillValue(L, i, classOf<T>(), &value);
    return value;
  }
  static int fit(lua_State* L, int i) {
    Box* box = vm::boxAt(L, i);
    return box && box->type == &classOf<T>() ? 3 : lua_istable(L, i);
  }
};

template <>
struct Type<ScriptRef> {
  static void push(lua_State* L, const ScriptRef& v) { v.push(L); }
};

/// Throws unless the value is of the expected kind. A number with a fraction will do for an integer, and loses the fraction.
template <class T>
void needExactly(lua_State* L, int i) {
  const bool missing = lua_isnoneornil(L, i);
  if (missing ? std::is_arithmetic_v<T> : Type<T>::fit(L, i) <= 0) vm::unreadable(L, i, Type<T>::name);
}
template <class T>
T getExactly(lua_State* L, int i) {
  needExactly<T>(L, i);
  return Type<T>::get(L, i);
}

}  // namespace dance
