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
  std::string type;  // "i32", or "list" of whatever
};
using Fields = std::map<std::string, Field>;

struct Schema {
  /// What is wrong in the text is thrown with its line.
  explicit Schema(const std::string& text = {});
  /// Of a structure that it must have.
  const Fields& fieldsOf(const std::string& structure) const;

  std::map<std::string, Fields> structures;
  Bytes definitions;  // as the client reads them
};

}  // namespace pack
