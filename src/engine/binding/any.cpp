/*
 * Holds one value of varying type and carries it between C++ and Lua. The constructors choose how
 * a value is kept, push gives it back to Lua, and comparison and toText work on what is kept. An
 * empty value stands for nil, and an object that is gone counts as missing too.
 */
#include "engine/binding/any.h"

#include <algorithm>

namespace dance {

Any::Any(const Any&) = default;
Any::Any(Any&&) noexcept = default;
Any& Any::operator=(const Any&) = default;
Any& Any::operator=(Any&&) noexcept = default;
Any::~Any() = default;

Any::Any(std::string_view v) : value_(std::string(v)) {}
Any::Any(std::string v) : value_(std::move(v)) {}
Any::Any(Bytes v) : value_(std::move(v)) {}
// An empty reference leaves the value nil, so that missing tells the truth about it.
Any::Any(LuaTableRef v) {
  if (v) value_ = std::move(v);
}
Any::Any(LuaFunctionRef v) {
  if (v) value_ = std::move(v);
}
// Copies the value's raw bytes. Copies of this Any share them, which works because they are const.
Any::Any(const ClassInfo& type, const void* value) {
  auto* raw = static_cast<const std::uint8_t*>(value);
  value_ = ValueCopy{&type, std::make_shared<const Bytes>(raw, raw + type.valueSize)};
}
// An object that its scene owns is held by a Handle, which may find it gone later. Others are held
// by a Shared. Null becomes nil.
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
      // Lua's integers and floating-point numbers stay apart, so 1 comes back as 1 and not as 1.0.
      if (lua_isinteger(L, i))
        value_ = std::int64_t(lua_tointeger(L, i));
      else
        value_ = lua_tonumber(L, i);
      break;
    case LUA_TSTRING: value_ = get<std::string>(L, i); break;
    case LUA_TTABLE: value_ = LuaTableRef(L, i); break;
    case LUA_TFUNCTION: value_ = LuaFunctionRef(L, i); break;
    case LUA_TUSERDATA:
      // Userdata in one of our boxes can be an enumeration member, a value or an object, told
      // apart in that order by its type.
      if (Box* box = vm::boxAt(L, i); !box) {
        value_ = LuaTableRef(L, i);  // another library's value: kept as it is
      } else if (box->type->enumeration) {
        value_ = EnumMember{box->type->enumeration, *static_cast<std::int64_t*>(box->value)};
      } else if (box->type->valueSize) {
        *this = Any(*box->type, box->value);
      } else {
        *this = Any(box->object());
      }
      break;
    default: break;
  }
}

void Any::push(lua_State* L) const {
  // A shortcut for the most frequent kind of value in the fields of screens.
  if (const auto* number = std::get_if<std::int32_t>(&value_)) return lua_pushinteger(L, *number);
  std::visit(
      [L](const auto& v) {
        using T = std::remove_cvref_t<decltype(v)>;
        if constexpr (std::is_same_v<T, std::monostate>) {
          lua_pushnil(L);
        } else if constexpr (std::is_same_v<T, EnumMember>) {
          vm::pushEnum(L, *v.type, v.value);
        } else if constexpr (std::is_same_v<T, ValueCopy>) {
          // pushValue makes room for a value of that type in Lua, and the bytes are copied into
          // it.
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

// Gives empty text for nil and a capital letter to True and False. Other values go through
// luaL_tolstring in a protected call, whose error handler was pushed first and so lies at
// guard.top + 1.
std::string Any::toText() const {
  lua_State* L = vm::open();
  vm::StackGuard guard(L);
  lua_pushcfunction(L, vm::onError);
  lua_pushcfunction(L, [](lua_State* s) { return (luaL_tolstring(s, 1, nullptr), 1); });  // a table's own __tostring may fail
  push(L);
  if (lua_isnil(L, -1)) return {};
  if (lua_isboolean(L, -1)) return lua_toboolean(L, -1) ? "True" : "False";
  vm::call(L, 1, 1, guard.top + 1);
  return get<std::string>(L, lua_gettop(L));
}

bool operator==(const Any& a, const Any& b) {
  // Nil and an object that is gone are equal, which comparing the kinds alone would deny.
  if (a.missing() || b.missing()) return a.missing() && b.missing();
  // The kinds must match: an integer 1 differs from a floating-point 1.0.
  if (a.value_.index() != b.value_.index()) return false;
  return std::visit(
      [&](const auto& v) {
        using T = std::remove_cvref_t<decltype(v)>;
        const T& other = std::get<T>(b.value_);
        // Copied values compare byte by byte, so 0.0 and -0.0 inside them differ.
        if constexpr (std::is_same_v<T, Any::ValueCopy>)
          return v.type == other.type && *v.bytes == *other.bytes;
        else
          return v == other;
      },
      a.value_);
}

}  // namespace dance
