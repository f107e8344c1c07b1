// The script code as files: a hundred packs of modules, and beside them the schemas of the network layer. The device, the
// installed package and the update server have them under the same names.
#pragma once
#include "engine/binding/marshal.h"

namespace dance {

struct PackFile {
  std::string name;
  bool isCode;       // or a schema, which is stored but never unpacked
  std::string path;  // on the device

  /// Nothing for a file that is missing or can not be read.
  std::optional<Bytes> stored() const;
};
using PackFiles = std::vector<PackFile>;

PackFiles codePacks();
PackFiles schemaPacks();

}  // namespace dance
