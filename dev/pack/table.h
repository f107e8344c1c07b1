// Data tables from their texts: a line of field names, then one row a line, with "|" between the values.
#pragma once
#include <vector>

#include "schema.h"

namespace pack {

/// A structure with these fields, of which some have a plain value.
Bytes structureOf(const Fields& fields, const std::vector<std::string>& names, const std::vector<std::string>& values);

/// The pack of a table, whose rows are structures of its name. The first value is the number of the row.
Bytes compileTable(const std::string& name, const Bytes& rows, const Schema& schema);

}  // namespace pack
