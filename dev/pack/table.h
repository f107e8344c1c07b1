// Data tables from their texts: a line of field names, then one row a line, with "|" between the values.
#pragma once
#include "formats.h"

namespace pack {

/// The pack of a table, whose rows are structures of its name. The first value is the number of the row.
Bytes compileTable(const std::string& name, const Bytes& rows, const Bytes& schema);

}  // namespace pack
