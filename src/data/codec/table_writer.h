// Writes a script table as a structure of a schema class. A structure's table has the values under the field names, a list's
// under 1 to its length. A map's table also has a list "keys", which says which entries to write, and in which order.
#pragma once
#include <lua.hpp>

#include "data/codec/schema.h"

namespace dance {

/// May only be used inside vm::protect.
class TableWriter {
 public:
  TableWriter(lua_State* L, CompactWriter& out) : L_(L), out_(out), names_(L) {}
  void writeStruct(const ThriftCodeClass& type, int table);

 private:
  void complain(const ThriftCodeVar& var, const std::string& what) const;
  void complainOfOthers(int table, int taken) const;
  bool leaveOut(const ThriftCodeVar& var, int value, const std::string& wanted) const;
  bool fits(ThriftType type, const ThriftCodeVar& var, int value) const;
  void write(ThriftType type, const ThriftCodeVar& var, int value);
  void writeList(const ThriftCodeVar& var, int table);
  void writeMap(const ThriftCodeVar& var, int table);
  template <class T>
  T integer(const ThriftCodeVar& var, int value) const;
  double number(const ThriftCodeVar& var, int value) const;

  lua_State* L_;
  CompactWriter& out_;
  ScriptNames names_;
  const ThriftCodeClass* type_ = nullptr;  // the class that is being written
};

}  // namespace dance
