// Object graphs in the binary format of [MS-NRBF]: objects with integer and text fields, and lists. Only the records
// that such graphs need are written, and no others are read.
#pragma once
#include <span>
#include <string>
#include <variant>
#include <vector>

#include "engine/binding/marshal.h"

namespace dance::nrbf {

/// Another node of the graph, by its index.
struct Link {
  std::size_t node;
};
using Value = std::variant<std::monostate, std::int32_t, std::int64_t, std::string, Link>;

struct Node {
  std::string type;                 // none for a list
  std::vector<std::string> fields;  // the names of an object's values; objects of a type share them
  std::vector<Value> values;

  /// The field's value, which must be of this kind.
  template <class T>
  const T& get(std::string_view field) const {
    for (std::size_t i = 0; i < fields.size(); ++i)
      if (fields[i] == field)
        if (auto* value = std::get_if<T>(&values[i])) return *value;
    throw std::runtime_error(type + " has no such field " + std::string(field));
  }
};
/// The first node is the root.
using Graph = std::vector<Node>;

Bytes write(const Graph& graph);
/// The longest input that is read. The graph takes up to some hundred times its memory.
inline constexpr std::size_t longest = 1 << 20;
Graph read(std::span<const std::uint8_t> bytes);

}  // namespace dance::nrbf
