/*
 * Walks the fields of a schema class, fetches each value from a script table and writes those that
 * fit as compact bytes. The values stay on the VM stack and are passed on by absolute index. fits
 * has to approve a value before write sends it, and write calls writeStruct, writeList or writeMap
 * for what is nested. Mistakes in the table's values are logged, and the rest is still written.
 */
#include "data/codec/table_writer.h"

#include <algorithm>
#include <set>
#include <unordered_set>

#include "engine/log.h"

namespace dance {

namespace {
// The same kinds that SchemaReader::readMap takes as keys. A map with another key type is written
// without entries.
bool isKey(ThriftType type) {
  constexpr ThriftType kinds[] = {ThriftType::Byte, ThriftType::I16, ThriftType::I32, ThriftType::I64,
                                  ThriftType::String};
  return std::ranges::find(kinds, type) != std::end(kinds);
}

bool isContainer(ThriftType type) {
  return type == ThriftType::Map || type == ThriftType::Set || type == ThriftType::List;
}

}  // namespace

/// Warns of a script's mistake in filling a message, once for each field.
void TableWriter::complain(const ThriftCodeVar& var, const std::string& what) const {
  // The set is shared by all writers and never emptied, so a second, different mistake in the same
  // field stays silent.
  static std::unordered_set<int> told;
  if (told.insert(var.nameKey).second) engine_log::warning("The field " + var.VarName + " of " + type_->name + " " + what);
}

/// Warns of values that are never sent because the class has no such field, once for each name. `taken` values have a field.
void TableWriter::complainOfOthers(int table, int taken) const {
  int values = 0;
  for (lua_pushnil(L_); lua_next(L_, table); lua_pop(L_, 1)) ++values;
  // writeStruct's lookups follow the metatable, so inherited values count as taken. With a
  // misspelt lvel of its own and an inherited level, taken and values are both 1, and only a raw
  // recount reveals the stray name.
  if (lua_getmetatable(L_, table)) {
    lua_pop(L_, 1);
    taken = 0;  // some of the taken values may be inherited
    for (auto var = type_->listIdVars.begin(); taken < values && var != type_->listIdVars.end(); ++var) {
      names_.push(var->nameKey, var->VarName);
      taken += lua_rawget(L_, table) != LUA_TNIL;
      lua_pop(L_, 1);
    }
  }
  if (taken >= values) return;  // mostly there are no others, and comparing all names takes long
  static std::set<std::pair<int, std::string>> told;
  for (lua_pushnil(L_); lua_next(L_, table); lua_pop(L_, 1)) {
    // The type is tested first because lua_tostring turns a number key into text in place, which
    // would confuse lua_next. Keys that aren't strings are passed over.
    const std::string_view name(lua_type(L_, -2) == LUA_TSTRING ? lua_tostring(L_, -2) : "");
    if (!name.empty() && std::ranges::find(type_->listIdVars, name, &ThriftCodeVar::VarName) == type_->listIdVars.end() &&
        told.emplace(type_->nameKey, name).second)
      engine_log::warning(type_->name + " has no field " + std::string(name) + ", so it isn't sent");
  }
}

void TableWriter::writeStruct(const ThriftCodeClass& type, int table) {
  // Put back at the end, so that warnings about the outer structure's remaining fields name the
  // right class.
  const auto* const outer = std::exchange(type_, &type);
  int taken = 0, sent = 0;  // how many fields have a value, and how many have one that fits
  luaL_checkstack(L_, 8, nullptr);
  out_.writeStruct([&] {
    for (const ThriftCodeVar& var : type.listIdVars) {
      names_.push(var.nameKey, var.VarName);
      lua_gettable(L_, table);
      const int value = lua_gettop(L_);
      taken += !lua_isnil(L_, value);
      if (fits(var.DataType, var, value)) {
        out_.writeField(var.DataType, var.VarFieldId);
        write(var.DataType, var, value);
        ++sent;
      }
      lua_pop(L_, 1);
    }
  });
  if (sent < int(type.listIdVars.size())) complainOfOthers(table, taken);  // a missing field's value may have a misspelt name
  type_ = outer;
}

/// Warns that a value is not sent, and returns false.
bool TableWriter::leaveOut(const ThriftCodeVar& var, int value, const std::string& wanted) const {
  complain(var, std::string("leaves out a ") + luaL_typename(L_, value) + ": it takes a " + wanted);
  return false;
}

/// Whether a value is sent at all. A number field sends 0 for anything that is not a number of its kind.
bool TableWriter::fits(ThriftType type, const ThriftCodeVar& var, int value) const {
  if (lua_isnil(L_, value)) return false;
  switch (type) {
    case ThriftType::String: return lua_type(L_, value) == LUA_TSTRING || leaveOut(var, value, "text");
    case ThriftType::Struct: return var.varClass && (lua_istable(L_, value) || leaveOut(var, value, "table"));
    case ThriftType::Map:
    case ThriftType::List:
      // The schema doesn't say what the inner containers hold.
      if (!isContainer(var.ValueType)) return lua_istable(L_, value) || leaveOut(var, value, "table");
      complain(var, "has containers in a container, and those are never sent");
      return false;
    case ThriftType::Set: complain(var, "is a set, and sets are never sent"); return false;
    default: return type != ThriftType::Stop;
  }
}

void TableWriter::write(ThriftType type, const ThriftCodeVar& var, int value) {
  switch (type) {
    case ThriftType::Bool:
      // lua_toboolean alone would take 0 and any text as true; here both are sent as false.
      if (!lua_isboolean(L_, value)) complain(var, "is sent as false: it takes a boolean");
      return out_.writeBool(lua_isboolean(L_, value) && lua_toboolean(L_, value));
    case ThriftType::Byte: return out_.writeByte(integer<std::int8_t>(var, value));
    case ThriftType::I16: return out_.writeInteger(integer<std::int16_t>(var, value));
    case ThriftType::I32: return out_.writeInteger(integer<std::int32_t>(var, value));
    case ThriftType::I64: return out_.writeInteger(integer<std::int64_t>(var, value));
    case ThriftType::Double: return out_.writeDouble(number(var, value));
    case ThriftType::Struct: return writeStruct(*var.varClass, value);
    case ThriftType::Map: return writeMap(var, value);
    case ThriftType::List: return writeList(var, value);
    default: {
      // fits has made sure that this is a string, so nothing is converted in place. The size is
      // passed along because text may contain zero bytes.
      std::size_t size;
      const char* text = lua_tolstring(L_, value, &size);
      out_.writeString({text, size});
    }
  }
}

void TableWriter::writeList(const ThriftCodeVar& var, int table) {
  luaL_checkstack(L_, 8, nullptr);
  const auto length = std::uint32_t(lua_rawlen(L_, table));
  // The length is an upper limit, since elements that don't fit are dropped and later ones move
  // up: of "a", 5, "b" in a list of strings, two are written and "b" becomes the second.
  out_.writeList(var.ValueType, length, [&] {
    std::uint32_t written = 0;
    for (std::uint32_t i = 1; i <= length; ++i) {
      lua_rawgeti(L_, table, i);
      const int value = lua_gettop(L_);
      if (fits(var.ValueType, var, value)) write(var.ValueType, var, value), ++written;
      lua_pop(L_, 1);
    }
    return written;
  });
}

void TableWriter::writeMap(const ThriftCodeVar& var, int table) {
  luaL_checkstack(L_, 8, nullptr);
  // The stack holds the list of keys, then the current key and its value. Without a list,
  // something else lies at `keys` and the length is 0, so the map is written empty.
  const int keys = lua_gettop(L_) + 1, key = keys + 1, value = key + 1;
  const bool listed = lua_getfield(L_, table, "keys") == LUA_TTABLE;
  const auto length = std::uint32_t(listed ? lua_rawlen(L_, keys) : 0);
  out_.writeMap(var.KeyType, var.ValueType, length, [&] {
    std::uint32_t written = 0;
    for (std::uint32_t i = 1; i <= length; ++i) {
      lua_rawgeti(L_, keys, i);
      lua_pushvalue(L_, key);
      lua_rawget(L_, table);
      // Both are checked before either is written, so that no key goes out without its value. A
      // listed key that has no value in the table is dropped silently.
      if (isKey(var.KeyType) && fits(var.KeyType, var, key) && fits(var.ValueType, var, value)) {
        write(var.KeyType, var, key);
        write(var.ValueType, var, value);
        ++written;
      }
      lua_settop(L_, keys);
    }
    return written;
  });
  lua_pop(L_, 1);
}

template <class T>
T TableWriter::integer(const ThriftCodeVar& var, int value) const {
  int whole = 0;
  // lua_tointegerx would also accept text such as "12", so the type is tested first. 3.0 counts as
  // whole, 3.5 doesn't. For 8 bits, 200 is out of range and is sent as 0, not wrapped to -56.
  const lua_Integer v = lua_type(L_, value) == LUA_TNUMBER ? lua_tointegerx(L_, value, &whole) : 0;
  if (whole && std::in_range<T>(v)) return T(v);
  complain(var, "is sent as 0: it takes a whole number of " + std::to_string(8 * sizeof(T)) + " bits");
  return 0;
}

double TableWriter::number(const ThriftCodeVar& var, int value) const {
  if (lua_type(L_, value) == LUA_TNUMBER) return lua_tonumber(L_, value);
  complain(var, "is sent as 0: it takes a number");
  return 0;
}

}  // namespace dance
