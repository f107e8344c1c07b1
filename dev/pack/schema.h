// Message and table schemas, written in the Thrift language and read by the client in a binary form:
//
//   struct Song {
//     1: i32 Id
//     2: string Title
//     3: list<Note> Notes      // also set<...>, map<..., ...>, binary
//   }
#pragma once
#include "formats.h"

namespace pack {

struct Field {
  int id = 0;
  std::string type;  // "i32", or just "list", whatever it holds
};
using Fields = std::map<std::string, Field>;

struct Schema {
  /// Throws if the text has a mistake. The message names the line.
  explicit Schema(const std::string& text = {});
  /// Throws when the schema doesn't have the structure.
  const Fields& fieldsOf(const std::string& structure) const;

  std::map<std::string, Fields> structures;
  Bytes definitions;  // in the binary form that the client reads
};

}  // namespace pack
