// The script code as files: a hundred packs of modules, and beside them the schemas of messages and tables. The device,
// the installed package and the update server have these files under the same names.
#pragma once
#include "engine/binding/marshal.h"

namespace dance {

struct PackFile {
  std::string name;
  bool isCode;       // false: a schema, which other code unpacks
  std::string path;  // on the device

  /// Nothing for a file that is missing or can not be read.
  std::optional<Bytes> stored() const;
};
using PackFiles = std::vector<PackFile>;

PackFiles codePacks();
PackFiles schemaPacks();

}  // namespace dance
