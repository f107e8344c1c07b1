// Object graphs in the binary format of [MS-NRBF]. Objects with number and text fields, and lists of them, are written;
// what earlier clients stored is read as well.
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
/// Numbers of up to 32 bits, and truth values, are read as the first kind, other whole ones as the second.
using Value = std::variant<std::monostate, std::int32_t, std::int64_t, double, std::string, Link>;

struct Node {
  std::string type;                 // none for an array
  std::vector<std::string> fields;  // the names of an object's values; objects of a type share them
  std::vector<Value> values;

  /// Null for a field that the object lacks.
  const Value* find(std::string_view field) const;
  const Value& value(std::string_view field) const;
  /// The field's value, which must be of this kind.
  template <class T>
  const T& get(std::string_view field) const {
    return std::get<T>(value(field));
  }
};
/// The first node is the root.
using Graph = std::vector<Node>;

Bytes write(const Graph& graph);
/// The longest input that is read. The graph takes up to some hundred times its memory.
inline constexpr std::size_t longest = 1 << 20;
/// Reads only what `write` makes.
Graph read(std::span<const std::uint8_t> bytes);
/// Reads whatever earlier clients stored, as plain data.
Graph readStored(std::span<const std::uint8_t> bytes);

/// What an array holds, or a list, which is an object around one. Nothing for null.
std::span<const Value> elements(const Graph& graph, const Value& list);

}  // namespace dance::nrbf
