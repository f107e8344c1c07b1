// Data tables from their texts: a line of field names, then one row a line, with "|" between the values.
#pragma once
#include <vector>

#include "formats.h"

namespace pack {

struct Field {
  int id;
  std::string type;
};

/// A structure of plain values, by the schema's text.
class Structure {
 public:
  Structure(const std::string& name, const Bytes& schema);
  Bytes write(const std::vector<std::string>& names, const std::vector<std::string>& values) const;

 private:
  std::map<std::string, Field> fields_;
};

/// The pack of a table, whose rows are structures of its name. The first value is the number of the row.
Bytes compileTable(const std::string& name, const Bytes& rows, const Bytes& schema);

}  // namespace pack
