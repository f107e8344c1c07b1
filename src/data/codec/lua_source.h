// Writes decoded values as the source of a script that builds them again. The variables v0, v1, … hold the tables by their
// depth: each table is complete and stored in its parent before the next one takes over its variable.
#pragma once
#include "data/codec/schema_reader.h"

namespace dance {

/// A sink of SchemaReader.
class LuaSource {
 public:
  /// Returns the source of a module whose function `read` builds the table.
  std::string module(bool returnsClass) const;

  int open(const Place& place, ThriftType type, const ThriftCodeClass* structure);
  void close(const Place& place, int table);
  void value(const Place& place, ThriftType, bool v);
  void value(const Place& place, ThriftType, std::int64_t v);
  void value(const Place& place, ThriftType, double v);
  void value(const Place& place, ThriftType, std::string_view v);

 private:
  void store(const Place& place, const std::string& value);

  std::string statements_;
  int variables_ = 0;
};

}  // namespace dance
