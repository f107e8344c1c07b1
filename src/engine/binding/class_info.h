// What is known about a class at run time. One list of members per class serves scripts, replacements,
// by-name messages, scene files, cloning and creation by name.
#pragma once
#include <lua.hpp>

#include <algorithm>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/binding/lasting.h"
#include "engine/binding/object.h"

namespace dance {

struct Slot;
struct ClassInfo;
class CloneMap;
class Record;

/// A class or method name as a template argument.
template <std::size_t N>
struct Name {
  char text[N];
  consteval Name(const char (&s)[N]) { std::copy_n(s, N, text); }
};

struct Member {
  enum Kind : std::uint8_t {
    Method,
    Value,        // a field or property: `call` reads it, `set` writes it
    Constructor,  // `call` makes an object
    BaseCall,     // the base class's implementation of an overridden method
  };
  const char* name = "";
  Kind kind = Method;
  bool open = true;       // to every script; else only once the class has a replacement
  bool isStatic = false;  // belongs to the class, not to an object
  lua_CFunction call = nullptr;
  lua_CFunction set = nullptr;
  Slot* slot = nullptr;
  Slot* setSlot = nullptr;
  /// How well the arguments from a stack position on fit: 0 not at all. Only overloads carry it.
  int (*fit)(lua_State*, int first) = nullptr;
  /// Fails when `set` would make something else of the value at the position.
  void (*check)(lua_State*, int i) = nullptr;
  /// Copies the value into a clone; references into the cloned tree are turned to the copies.
  void (*copy)(Object& to, const Object& from, const CloneMap&, const void* data) = nullptr;
  /// Handed to `call` and `set` as their first upvalue: members that are rows of data share functions. A constructor
  /// finds the record of its class there.
  const void* data = nullptr;
  /// In place of `call` for a value that is a row: it gets `data` as it is.
  int (*read)(lua_State*, const void* data) = nullptr;
  /// The same in place of `set`, where a script writes the value.
  int (*write)(lua_State*, const void* data) = nullptr;
};

using MemberList = std::vector<Member>;

struct ClassInfo {
  std::string_view name;  // "Outer.Inner" for a nested class
  const ClassInfo* base = nullptr;
  MemberList (*list)() = nullptr;
  Object* (*create)(const ClassInfo&) = nullptr;  // without arguments; null where that is not possible (see creatable)
  std::uint32_t valueSize = 0;                    // of a class whose objects are copied, not referred to
  bool sceneOwned = false;                        // see Object
  std::uint32_t callbacks = 0;                   // engine calls the class answers (see Component)
  bool isGlobal = false;                          // also a plain global of the scripts
  const struct EnumInfo* enumeration = nullptr;

  mutable bool opened = false;  // a replacement was registered: non-public members are open
  Lasting<MemberList> own;      // of a row class, or filled from `list` on first use
  mutable bool listed = false;
  Lasting<std::vector<MemberList (*)()>> extensions;  // methods that other classes give to this one

  ClassInfo() = default;
  /// The record of a C++ class.
  template <class T>
  constexpr explicit ClassInfo(std::type_identity<T>);

  const MemberList& members() const {
    if (!listed) fill();
    return *own;
  }
  bool is(const ClassInfo& other) const {
    for (auto* c = this; c; c = c->base)
      if (c == &other) return true;
    return false;
  }
  /// Looks through the class and its bases, non-public members included.
  const Member* find(std::string_view member, Member::Kind kind = Member::Method) const;

 private:
  void fill() const;
};

/// Every class and enumeration that can be found by name.
class ClassRegistry {
 public:
  static void add(ClassInfo& info, std::string_view name);
  static const ClassInfo* find(std::string_view name);
  static const std::vector<const ClassInfo*>& all();
};

/// Constant-initialised, so its address and bases are good at any time.
template <class T>
inline constinit ClassInfo classRecord{std::type_identity<T>{}};

template <class T>
constexpr ClassInfo& classOf() {
  return classRecord<T>;
}

template <class T>
constexpr auto creation() -> decltype(ClassInfo::create) {
  if constexpr (std::is_base_of_v<Object, T> && std::is_default_constructible_v<T> && !std::is_abstract_v<T>)
    return [](const ClassInfo& c) -> Object* { return Maker::make<T>(c); };
  else
    return nullptr;
}
/// The record of a class whose objects can be made by it. Not every file that only names a class makes its constructor, too.
template <class T>
ClassInfo& creatable() {
  classOf<T>().create = creation<T>();
  return classOf<T>();
}

template <class T>
constexpr ClassInfo::ClassInfo(std::type_identity<T>) {
  if constexpr (!std::is_void_v<typename T::Super>) base = &classRecord<typename T::Super>;
  if constexpr (requires { T::members(); }) list = &T::members;
  if constexpr (requires { T::typeName; }) name = T::typeName;
  if constexpr (std::is_base_of_v<Object, T>) {
    sceneOwned = T::sceneOwned;
    if constexpr (std::is_base_of_v<Record, T>) create = creation<T>();  // a clone makes its records anew
    if constexpr (requires { T::template callbacksOf<T>(); }) callbacks = T::template callbacksOf<T>();
  } else {
    valueSize = sizeof(T);
  }
}

template <class T, class... A>
Shared<T> make(A&&... a) {
  return Maker::make<T>(classOf<T>(), std::forward<A>(a)...);
}

}  // namespace dance
