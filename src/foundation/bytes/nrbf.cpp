/*
 * Writes a graph as one sequence of records: header, library, one record for each node in order,
 * end. Node ids are their indexes plus one, and texts get the ids after the last node. The first
 * object of a type carries the type's description, and later ones refer to it by that object's id.
 */
#include "foundation/bytes/nrbf.h"

#include <map>

#include "foundation/bytes/byte_reader.h"
#include "foundation/bytes/nrbf_records.h"

namespace dance::nrbf {

namespace {

constexpr std::int32_t libraryId = -1;  // differs from the ids of all objects, which count from 1
constexpr std::string_view libraryName = "Assembly-CSharp";

// ---- writing

void putText(Bytes& out, std::string_view text) {
  // Seven bits at a time, lowest first, with the top bit set on all bytes but the last. 300
  // becomes 0xAC 0x02.
  auto length = text.size();
  for (; length >= 0x80; length >>= 7) out.push_back(std::uint8_t(length | 0x80));
  out.push_back(std::uint8_t(length));
  out.insert(out.end(), text.begin(), text.end());
}

void putType(Bytes& out, const Node& node) {
  putText(out, node.type->name);
  appendNumber(out, std::int32_t(node.type->fields.size()));
  for (auto& name : node.type->fields) putText(out, name);
  // Both tables are indexed by the position of the alternative in `Value`, so they must change
  // together with it. Null counts as an object field.
  static constexpr std::uint8_t kinds[] = {ObjectField, Primitive, Primitive, Primitive, Primitive, TextField, ObjectField};
  static constexpr std::uint8_t primitives[] = {0, Boolean, Int32, Int64, Double};
  for (auto& value : node.values) out.push_back(kinds[value.index()]);
  for (auto& value : node.values)
    if (kinds[value.index()] == Primitive) out.push_back(primitives[value.index()]);
  appendNumber(out, libraryId);
}

struct ValueWriter {
  Bytes& out;
  // Shared by all values of the graph, so that no two texts get the same id.
  std::int32_t& lastId;
  bool typed;  // whether an object's type tells the kinds of its numbers; in a list, each number tells its own kind

  void operator()(std::monostate) const { out.push_back(Null); }
  template <class T>
    requires std::is_arithmetic_v<T>
  void operator()(T number) const {
    constexpr auto kind = std::is_floating_point_v<T> ? Double
                          : std::is_same_v<T, bool>   ? Boolean
                          : sizeof number == 8        ? Int64
                                                      : Int32;
    if (!typed) out.push_back(LoneNumber), out.push_back(kind);
    appendNumber(out, number);
  }
  void operator()(const std::string& text) const {
    out.push_back(Text);
    appendNumber(out, ++lastId);
    putText(out, text);
  }
  void operator()(Link link) const {
    out.push_back(Reference);
    // Node 0 has id 1.
    appendNumber(out, std::int32_t(link.node) + 1);
  }
};

}  // namespace

Bytes write(const Graph& graph) {
  Bytes out{Header};
  for (const std::int32_t number : {1, -1, 1, 0}) appendNumber(out, number);
  out.push_back(Library);
  appendNumber(out, libraryId);
  putText(out, libraryName);
  // Types are told apart by name alone. Later objects must have the same fields and kinds of
  // values as the first, because their records repeat neither.
  std::map<std::string_view, std::int32_t> types;
  // In a graph of 3 nodes, the objects have ids 1 to 3 and the first text gets 4.
  std::int32_t id = 0, lastId = std::int32_t(graph.size());
  for (auto& node : graph) {
    ++id;
    if (node.isArray()) {
      out.push_back(ObjectArray);
      appendNumber(out, id);
      appendNumber(out, std::int32_t(node.values.size()));
    } else if (const auto [known, isNew] = types.emplace(node.type->name, id); isNew) {
      out.push_back(ObjectWithType);
      appendNumber(out, id);
      putType(out, node);
    } else {
      out.push_back(ObjectOfKnownType);
      appendNumber(out, id);
      appendNumber(out, known->second);
    }
    for (auto& value : node.values) std::visit(ValueWriter{out, lastId, !node.isArray()}, value);
  }
  out.push_back(End);
  return out;
}

}  // namespace dance::nrbf
