// Reads and writes object graphs in the binary format of [MS-NRBF]: objects with number and text fields, and lists of them.
// Whatever earlier clients stored can be read as well.
#pragma once
#include <memory>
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
/// Whole numbers are read as std::int32_t if every number of their kind fits into it, otherwise as std::int64_t.
using Value = std::variant<std::monostate, bool, std::int32_t, std::int64_t, double, std::string, Link>;

/// What the objects of a type share.
struct Type {
  std::string name;                 // empty for an array
  std::vector<std::string> fields;  // the names of an object's values
};

struct Node {
  inline static const auto array = std::make_shared<const Type>();
  std::shared_ptr<const Type> type = array;
  std::vector<Value> values;

  Node() = default;
  Node(std::string type, std::vector<std::string> fields, std::vector<Value> values)
      : type(new Type{std::move(type), std::move(fields)}), values(std::move(values)) {}

  bool isArray() const { return type->name.empty(); }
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
/// Reads only what `write` makes, but no numbers in arrays. Up to 1 MiB.
Graph read(std::span<const std::uint8_t> bytes);
/// Reads whatever earlier clients stored, as plain data, up to 16 MiB. That is a chat history of about 50,000 lines. The graph
/// takes about ten times as much memory.
Graph readStored(std::span<const std::uint8_t> bytes);

/// The elements of an array, or of a list, which is an object around an array. Empty for null.
std::span<const Value> elements(const Graph& graph, const Value& list);

}  // namespace dance::nrbf
