// Writes a script table as the structure of a schema class. A structure's values stand under its field names, a list's
// under 1 to its length, a map's under the keys that the list "keys" names, in that order.
#pragma once
#include <lua.hpp>

#include "data/codec/schema.h"

namespace dance {

/// Used inside vm::protect.
class TableWriter {
 public:
  TableWriter(lua_State* L, CompactWriter& out) : L_(L), out_(out), names_(L) {}
  void writeStruct(const ThriftCodeClass& type, int table);

 private:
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
};

}  // namespace dance
