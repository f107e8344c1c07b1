// Turns decoded values into script tables by calling twelve functions that the scripts provide. Tables are numbered from 1, in
// the order in which they are made. Until the root is fetched, host and scripts exchange only numbers, names and plain values.
#pragma once
#include "data/codec/schema_reader.h"
#include "engine/binding/protect.h"
#include "engine/binding/table_ref.h"

namespace dance {

/// A sink of SchemaReader.
class TableBuilder {
 public:
  /// Looks the functions up among the scripts' globals.
  static void bind();

  /// Calls `body(tables)`. Scripts keep the tables under their numbers until it has ended. After that, only tables that
  /// something else refers to live on.
  template <class F>
  static void build(int thriftType, const F& body) {
    try {
      vm::protect([&](lua_State* L) {
        TableBuilder tables(L, thriftType);
        body(tables);
        tables.clear();
      });
    } catch (const std::exception&) {
      abandon();
      throw;
    }
  }

  /// Returns a finished table by its number.
  LuaTableRef get(int table);

  int open(const Place& place, ThriftType type, const ThriftCodeClass* structure);
  void close(const Place& place, int table);
  void value(const Place& place, ThriftType, bool v) { store(place, [&] { lua_pushboolean(L_, v); }); }
  void value(const Place& place, ThriftType, std::int64_t v) { store(place, [&] { lua_pushinteger(L_, v); }); }
  void value(const Place& place, ThriftType, double v) { store(place, [&] { lua_pushnumber(L_, v); }); }
  void value(const Place& place, ThriftType, std::string_view v) {
    store(place, [&] { lua_pushlstring(L_, v.data(), v.size()); });
  }

 private:
  enum Function : int {
    Init = 1, Get, Clear, CreateStruct, CreateMap, CreateList, SetField, SetFieldTable, AddElement, AddElementTable,
    AddEntry, AddEntryTable
  };
  TableBuilder(lua_State* L, int thriftType);
  void clear();
  static void abandon();
  static lua_State* pushFunctions(lua_State* L);
  void pushFunction(int function) { lua_pushvalue(L_, first_ + function); }
  template <class Push>
  void store(const Place& place, const Push& pushValue, bool isTable = false);

  lua_State* L_;
  int first_;  // a stack index; the functions come right after it
  int thriftType_;
  int tables_ = 0;
  ScriptNames names_;
};

template <class Push>
void TableBuilder::store(const Place& place, const Push& pushValue, bool isTable) {
  switch (place.kind) {
    case Place::Root: return;
    case Place::Field:
      pushFunction(SetField + isTable);
      lua_pushinteger(L_, place.table);
      names_.push(place.field->nameKey, place.field->VarName);
      break;
    case Place::Element:
      pushFunction(AddElement + isTable);
      lua_pushinteger(L_, place.table);
      pushValue();
      return lua_call(L_, 2, 0);
    case Place::TextKey:
      pushFunction(AddEntry + isTable);
      lua_pushinteger(L_, place.table);
      lua_pushlstring(L_, place.text.data(), place.text.size());
      break;
    case Place::NumberKey:
      pushFunction(AddEntry + isTable);
      lua_pushinteger(L_, place.table);
      lua_pushinteger(L_, place.number);
  }
  pushValue();
  lua_call(L_, 3, 0);
}

}  // namespace dance
