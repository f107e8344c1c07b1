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
  bool open = true;       // every script can use it; otherwise only once the class has a replacement
  bool isStatic = false;  // belongs to the class, not to an object
  lua_CFunction call = nullptr;
  lua_CFunction set = nullptr;
  Slot* slot = nullptr;
  Slot* setSlot = nullptr;
  /// How well the arguments from stack position `first` on fit; 0 if they don't. Only overloads and constructors have it.
  int (*fit)(lua_State*, int first) = nullptr;
  /// Throws if `set` would turn the value at the position into something else, such as a fraction into an integer.
  void (*check)(lua_State*, int i) = nullptr;
  /// Copies the value into a clone. References to anything in the cloned tree then refer to its copy.
  void (*copy)(Object& to, const Object& from, const CloneMap&, const void* data) = nullptr;
  /// The first upvalue of `call` and `set`. It describes the member, so that many members can share these functions. For a
  /// constructor it is the record of the class.
  const void* data = nullptr;
  /// Used instead of `call` to read a value that `data` describes, such as a field.
  int (*read)(lua_State*, const void* data) = nullptr;
  /// Used instead of `set` when a script assigns to such a value.
  int (*write)(lua_State*, const void* data) = nullptr;
};

using MemberList = std::vector<Member>;

struct ClassInfo {
  std::string_view name;  // "Outer.Inner" for a nested class
  const ClassInfo* base = nullptr;
  MemberList (*list)() = nullptr;
  Object* (*create)(const ClassInfo&) = nullptr;  // without arguments; null where that is not possible (see creatable)
  std::uint32_t valueSize = 0;                    // in bytes, for a class whose objects are copied, not referred to
  bool sceneOwned = false;                        // see Object
  std::uint32_t callbacks = 0;                   // the per-frame calls that the class overrides (see Component)
  bool isGlobal = false;                          // scripts also have it as a global
  const struct EnumInfo* enumeration = nullptr;

  mutable bool opened = false;  // a replacement was registered: non-public members are open
  Lasting<MemberList> own;      // filled from `list` on first use, unless the class is a row of data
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

/// Constant-initialised, so that its address and bases are valid at any time.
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
/// Returns the record of a class, now able to create objects. Files that merely name a class don't call this, and so needn't
/// compile its constructor.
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
    if constexpr (std::is_base_of_v<Record, T>) create = creation<T>();  // cloning makes new records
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
