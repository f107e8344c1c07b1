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

/// The definitions of a schema text. What is wrong in it is thrown with its line.
Bytes compileSchema(const std::string& text);

}  // namespace pack
