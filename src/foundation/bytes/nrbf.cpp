#include "foundation/bytes/nrbf.h"

#include <algorithm>
#include <map>

#include "foundation/bytes/byte_reader.h"

namespace dance::nrbf {

namespace {

enum Record : std::uint8_t { Header = 0, ObjectOfKnownType = 1, ObjectWithType = 5, Text = 6, Reference = 9, Null = 10, End = 11, Library = 12, List = 16 };
enum FieldKind : std::uint8_t { Primitive = 0, TextField = 1, ObjectField = 2 };
enum PrimitiveKind : std::uint8_t { Int32 = 8, Int64 = 9 };

constexpr std::int32_t libraryId = -1;  // ids of objects count from 1
constexpr std::string_view libraryName = "Assembly-CSharp";

// ---- writing

void putText(Bytes& out, std::string_view text) {
  auto length = text.size();
  for (; length >= 0x80; length >>= 7) out.push_back(std::uint8_t(length | 0x80));
  out.push_back(std::uint8_t(length));
  out.insert(out.end(), text.begin(), text.end());
}

void putType(Bytes& out, const Node& node) {
  putText(out, node.type);
  appendNumber(out, std::int32_t(node.fields.size()));
  for (auto& name : node.fields) putText(out, name);
  static constexpr std::uint8_t kinds[] = {ObjectField, Primitive, Primitive, TextField, ObjectField};
  for (auto& value : node.values) out.push_back(kinds[value.index()]);
  for (auto& value : node.values)
    if (kinds[value.index()] == Primitive) out.push_back(std::holds_alternative<std::int32_t>(value) ? Int32 : Int64);
  appendNumber(out, libraryId);
}

struct ValueWriter {
  Bytes& out;
  std::int32_t& lastId;
  bool typed;  // an object's numbers follow its type's list of kinds; a list has none

  void operator()(std::monostate) const { out.push_back(Null); }
  template <std::integral T>
  void operator()(T number) const {
    if (!typed) throw std::invalid_argument("lists of numbers are not part of the format");
    appendNumber(out, number);
  }
  void operator()(const std::string& text) const {
    out.push_back(Text);
    appendNumber(out, ++lastId);
    putText(out, text);
  }
  void operator()(Link link) const {
    out.push_back(Reference);
    appendNumber(out, std::int32_t(link.node) + 1);
  }
};

// ---- reading

/// What an object record tells about the objects of its type.
struct Type {
  std::string name;
  std::vector<std::string> fields;
  std::vector<std::pair<FieldKind, PrimitiveKind>> kinds;
};

class Reader {
 public:
  explicit Reader(std::span<const std::uint8_t> bytes) : in(bytes) {}

  Graph read() {
    if (in.number<std::uint8_t>() != Header) fail();
    const auto root = in.number<std::int32_t>();
    in.take(12);  // no method call; version 1.0
    while (record()) {}
    for (auto& node : graph)
      for (auto& value : node.values)
        if (auto* link = std::get_if<Link>(&value)) link->node = indexOf(std::int32_t(link->node));
    if (indexOf(root) != 0) fail();
    return std::move(graph);
  }

 private:
  [[noreturn]] static void fail() { throw std::runtime_error("this is not a serialised object that the client knows"); }

  bool record() {
    switch (in.number<std::uint8_t>()) {
      case Library: in.number<std::int32_t>(), text(); return true;
      case ObjectWithType: {
        const auto id = in.number<std::int32_t>();
        object(id, types[id] = type());
        return true;
      }
      case ObjectOfKnownType: {
        const auto id = in.number<std::int32_t>();
        const auto known = types.find(in.number<std::int32_t>());
        if (known == types.end()) fail();
        object(id, known->second);
        return true;
      }
      case List: {
        Node& node = add(in.number<std::int32_t>());
        for (auto count = countOf(in.number<std::int32_t>()); count; --count) node.values.push_back(reference());
        return true;
      }
      case End: return false;
      default: fail();
    }
  }

  Type type() {
    Type t{text(), {}, {}};
    const auto count = countOf(in.number<std::int32_t>());
    for (std::size_t i = 0; i < count; ++i) t.fields.push_back(text());
    for (std::size_t i = 0; i < count; ++i) t.kinds.push_back({FieldKind(in.number<std::uint8_t>()), {}});
    for (auto& [kind, primitive] : t.kinds) {
      if (kind > ObjectField) fail();
      if (kind == Primitive) primitive = PrimitiveKind(in.number<std::uint8_t>());
    }
    in.number<std::int32_t>();  // the library
    return t;
  }

  void object(std::int32_t id, const Type& type) {
    Node& node = add(id);
    node.type = type.name;
    node.fields = type.fields;
    for (auto [kind, primitive] : type.kinds)
      if (kind != Primitive)
        node.values.push_back(reference());
      else if (primitive == Int32)
        node.values.push_back(in.number<std::int32_t>());
      else if (primitive == Int64)
        node.values.push_back(in.number<std::int64_t>());
      else
        fail();
  }

  Value reference() {
    switch (in.number<std::uint8_t>()) {
      case Null: return {};
      case Reference: return Link{std::size_t(in.number<std::int32_t>())};  // an id until all are read
      case Text: in.number<std::int32_t>(); return text();
      default: fail();
    }
  }

  std::string text() {
    std::uint32_t length = 0;
    for (int shift = 0;; shift += 7) {
      const auto part = in.number<std::uint8_t>();
      if (shift > 21) fail();
      length |= std::uint32_t(part & 0x7f) << shift;
      if (part < 0x80) return in.text(length);
    }
  }

  /// Whatever is counted takes at least a byte each.
  std::size_t countOf(std::int32_t declared) {
    if (declared < 0 || std::size_t(declared) > in.left()) fail();
    return std::size_t(declared);
  }

  Node& add(std::int32_t id) {
    if (!places.emplace(id, graph.size()).second) fail();
    return graph.emplace_back();
  }
  std::size_t indexOf(std::int32_t id) const {
    const auto place = places.find(id);
    if (place == places.end()) fail();
    return place->second;
  }

  ByteReader in;
  Graph graph;
  std::map<std::int32_t, std::size_t> places;
  std::map<std::int32_t, Type> types;  // by the id of the first object
};

}  // namespace

Bytes write(const Graph& graph) {
  Bytes out{Header};
  for (const std::int32_t number : {1, -1, 1, 0}) appendNumber(out, number);
  out.push_back(Library);
  appendNumber(out, libraryId);
  putText(out, libraryName);
  std::map<std::string_view, std::int32_t> types;
  std::int32_t id = 0, lastId = std::int32_t(graph.size());
  for (auto& node : graph) {
    ++id;
    if (node.type.empty()) {
      out.push_back(List);
      appendNumber(out, id);
      appendNumber(out, std::int32_t(node.values.size()));
    } else if (const auto [known, isNew] = types.emplace(node.type, id); isNew) {
      out.push_back(ObjectWithType);
      appendNumber(out, id);
      putType(out, node);
    } else {
      out.push_back(ObjectOfKnownType);
      appendNumber(out, id);
      appendNumber(out, known->second);
    }
    for (auto& value : node.values) std::visit(ValueWriter{out, lastId, !node.type.empty()}, value);
  }
  out.push_back(End);
  return out;
}

Graph read(std::span<const std::uint8_t> bytes) {
  if (bytes.size() > longest) throw std::length_error("the serialised object is too large");
  return Reader(bytes).read();
}

}  // namespace dance::nrbf
