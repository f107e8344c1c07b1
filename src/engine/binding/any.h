// A value of any kind, as scripts and by-name messages pass it. A number from a script is a 64-bit integer or a 64-bit float.
// Host code may also put in narrower ones, which keep their type.
#pragma once
#include <memory>
#include <variant>

#include "engine/binding/marshal.h"
#include "engine/binding/table_ref.h"

namespace dance {

class Any {
 public:
  struct EnumMember {
    const EnumInfo* type;
    std::int64_t value;
    bool operator==(const EnumMember&) const = default;
  };
  struct ValueCopy {  // a vector, colour or the like (see ValueClass)
    const ClassInfo* type;
    std::shared_ptr<const Bytes> bytes;
  };

  Any() = default;
  Any(std::nullptr_t) {}
  Any(bool v) : value_(v) {}
  Any(std::int32_t v) : value_(v) {}
  Any(std::int64_t v) : value_(v) {}
  Any(float v) : value_(v) {}
  Any(double v) : value_(v) {}
  Any(const char* v) : Any(std::string_view(v)) {}
  Any(std::string_view v);
  Any(std::string v);
  Any(Bytes v);
  Any(LuaTableRef v);
  Any(LuaFunctionRef v);
  Any(EnumMember v) : value_(v) {}
  template <NamedEnum E>
  Any(E v) : value_(EnumMember{&enumInfo(v), std::int64_t(v)}) {}
  template <ValueClass T>
  Any(const T& v) : Any(classOf<T>(), &v) {}
  Any(Object* v);
  template <std::derived_from<Object> T>
  Any(T* v) : Any(static_cast<Object*>(v)) {}
  template <class T>
  Any(const Handle<T>& v) : Any(static_cast<Object*>(v.get())) {}
  template <class T>
  Any(const Shared<T>& v) : Any(static_cast<Object*>(v.get())) {}
  /// Takes the value at a stack position.
  Any(lua_State* L, int i);
  // Each of these handles every kind of value, so its code is compiled only once, in any.cpp.
  Any(const Any&);
  Any(Any&&) noexcept;
  Any& operator=(const Any&);
  Any& operator=(Any&&) noexcept;
  ~Any();

  void push(lua_State* L) const;
  /// Whether the value is null, or an object that has been destroyed.
  bool missing() const;
  explicit operator bool() const { return !missing(); }

  /// The value if it has exactly this type, otherwise null.
  template <class T>
  const T* exactly() const { return std::get_if<T>(&value_); }
  /// The object if it is of this class or a derived one, otherwise null.
  template <std::derived_from<Object> T>
  T* object() const {
    Object* o = object();
    return o && o->classInfo().is(classOf<T>()) ? static_cast<T*>(o) : nullptr;
  }
  Object* object() const;
  template <ValueClass T>
  const T* value() const {
    auto* copy = std::get_if<ValueCopy>(&value_);
    return copy && copy->type == &classOf<T>() ? reinterpret_cast<const T*>(copy->bytes->data()) : nullptr;
  }
  /// Converts the value by the rules of marshalling. Gives the type's zero where that fails.
  template <class T>
  T as() const;
  /// The same, but a value of another kind is a script error.
  template <class T>
  T to() const;
  std::string toText() const;
  friend bool operator==(const Any& a, const Any& b);

 private:
  Any(const ClassInfo& type, const void* value);

  std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, double, std::string, Bytes, EnumMember, ValueCopy,
               Handle<Object>, Shared<Object>, LuaTableRef, LuaFunctionRef>
      value_;
};

using AnyList = std::vector<Any>;

template <>
struct Type<Any> {
  static constexpr std::string_view name = "object";
  static void push(lua_State* L, const Any& v) { v.push(L); }
  static Any get(lua_State* L, int i) { return lua_isnone(L, i) ? Any() : Any(L, i); }
  static int fit(lua_State*, int) { return 1; }
};

/// The last parameter of a method that takes any number of arguments. Scripts pass and get them one by one.
struct Rest : AnyList {
  using AnyList::AnyList;
};

template <class T>
T Any::as() const {
  lua_State* L = vm::open();
  vm::StackGuard guard(L);
  push(L);
  return Type<T>::fit(L, -1) > 0 ? Type<T>::get(L, lua_gettop(L)) : T{};
}
template <class T>
T Any::to() const {
  lua_State* L = vm::open();
  vm::StackGuard guard(L);
  push(L);
  return lua_isnil(L, -1) ? T{} : getExactly<T>(L, lua_gettop(L));
}

}  // namespace dance
