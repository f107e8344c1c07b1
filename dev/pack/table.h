// Makes data tables from texts: a line of field names, then one row per line, with "|" between the values.
#pragma once
#include <vector>

#include "schema.h"

namespace pack {

/// Encodes a structure. `fields` has all fields of its type; `names` and `values` have those that are set.
Bytes structureOf(const Fields& fields, const std::vector<std::string>& names, const std::vector<std::string>& values);

/// Makes the pack of a table. Its rows are structures with the table's name, and the first value of each is the row's number.
Bytes compileTable(const std::string& name, const Bytes& rows, const Schema& schema);

}  // namespace pack
