/*
 * Rebuilds a graph from its records in two passes. The first reads records until the end marker,
 * where `value` picks the method for a record, and `object` and `array` call back into it for what
 * they contain. Links hold ids during this pass, because a record may refer to an object that
 * comes later. The second pass replaces each id by a node's index or by the text itself. A
 * `Reader` serves for a single `read`, which moves the graph out, and any malformed input ends in
 * an exception.
 */
#include <algorithm>
#include <map>

#include "foundation/bytes/byte_reader.h"
#include "foundation/bytes/nrbf.h"
#include "foundation/bytes/nrbf_records.h"

namespace dance::nrbf {

namespace {

struct Shape {
  Kind kind;
  PrimitiveKind primitive{};
};
/// What an object record tells about the objects of its type.
struct StoredType {
  // `shapes` runs parallel to the type's fields and tells how to read each value.
  std::shared_ptr<const Type> type;
  std::vector<Shape> shapes;
};
/// Which node of the graph is the object with this id.
struct Place {
  std::int32_t id;
  std::size_t node;
  auto operator<=>(const Place&) const = default;
};
/// A few bytes can take up a lot of memory, when they say "a million nulls" or refer to one text again and again. This is
/// enough for any graph that was stored.
constexpr std::size_t mostMemory = 64 << 20;

class Reader {
 public:
  Reader(std::span<const std::uint8_t> bytes, bool anyRecord) : in(bytes), anyRecord(anyRecord) {
    if (bytes.size() > std::size_t(anyRecord ? 16 << 20 : 1 << 20))
      throw std::length_error("the serialised object is too large");
  }

  Graph read() {
    if (in.number<std::uint8_t>() != Header) fail();
    const auto root = in.number<std::int32_t>();
    in.take(12);  // the rest of the header: no method call, version 1.0
    // The returned values can be dropped, since objects and texts have registered themselves under
    // their ids.
    for (auto record = next(); record != End; record = next()) value(record);
    // `placeOf` searches by bisection, so sorting has to come before the links are resolved. It
    // also brings duplicate ids side by side, which are refused.
    std::ranges::sort(places);
    if (std::ranges::adjacent_find(places, {}, &Place::id) != places.end()) fail();
    // Ids pass through std::size_t unharmed: a negative one becomes a huge index and turns back
    // into itself in this cast.
    for (auto& node : graph)
      for (auto& each : node.values)
        if (auto* link = std::get_if<Link>(&each)) each = find(std::int32_t(link->node));
    // Users of the graph take the first node as the root, so the header must name the object that
    // was read first.
    if (const auto* first = placeOf(root); !first || first->node != 0) fail();
    return std::move(graph);
  }

 private:
  [[noreturn]] static void fail() { throw std::runtime_error("this is not a serialised object that the client knows"); }
  // Counts only memory that the input's size doesn't limit: runs of nulls and repeated texts. It
  // is called before the memory is taken.
  void spend(std::size_t memory) {
    if (spent += memory; spent > mostMemory) fail();
  }

  /// Returns the kind of the next record. Records that only name a library are skipped.
  std::uint8_t next() {
    auto record = in.number<std::uint8_t>();
    for (; record == Library; record = in.number<std::uint8_t>()) in.number<std::int32_t>(), text();
    const bool own = record == ObjectOfKnownType || record == ObjectWithType || record == Text || record == Reference ||
                     record == Null || record == End || record == ObjectArray;
    // Without `anyRecord`, lone numbers, runs of nulls and arrays of numbers or texts are refused
    // here.
    if (!own && !anyRecord) fail();
    return record;
  }

  Value value(std::uint8_t record) {
    switch (record) {
      case Null: return {};
      case Reference: return Link{std::size_t(in.number<std::int32_t>())};  // an id until all records are read
      case LoneNumber: return number(PrimitiveKind(in.number<std::uint8_t>()));
      case Text: {
        const auto id = in.number<std::int32_t>();
        // The map keeps a view into the input, which must therefore outlive the reader. The value
        // gets its own copy.
        return std::string(texts[id] = text());
      }
      case ObjectOfKnownType: {
        const auto id = in.number<std::int32_t>();
        const auto known = types.find(in.number<std::int32_t>());
        if (known == types.end()) fail();
        return object(id, known->second);
      }
      case SystemObjectWithType:
      case ObjectWithType: {
        const auto id = in.number<std::int32_t>();
        // The description is stored before the values are read, so a nested object can already
        // refer to it. `object` holds a reference to it while nested objects add more types. That
        // works because a std::map doesn't move its entries.
        const auto [known, isNew] = types.try_emplace(id);
        if (!isNew) fail();
        return object(id, known->second = type(record));
      }
      case Array:
      case NumberArray:
      case ObjectArray:
      case TextArray: return array(record);
      default: fail();
    }
  }

  Value number(PrimitiveKind kind) {
    switch (kind) {
      case Boolean: return in.number<std::uint8_t>() != 0;
      case Byte: return std::int32_t(in.number<std::uint8_t>());
      case SByte: return std::int32_t(in.number<std::int8_t>());
      case Int16: return std::int32_t(in.number<std::int16_t>());
      case UInt16: return std::int32_t(in.number<std::uint16_t>());
      case Int32: return in.number<std::int32_t>();
      // Widened, as 4,294,967,295 doesn't fit into std::int32_t.
      case UInt32: return std::int64_t(in.number<std::uint32_t>());
      case Int64:
      // Unsigned numbers from 2^63 on come out negative.
      case UInt64:
      case TimeSpan:
      case DateTime: return in.number<std::int64_t>();
      case Single: return double(in.number<float>());
      case Double: return in.number<double>();
      default: fail();
    }
  }

  StoredType type(std::uint8_t record) {
    Type t{std::string(text()), {}};
    std::vector<Shape> shapes;
    const auto count = in.number<std::int32_t>();
    // Each field takes at least one byte, so a count beyond the remaining bytes is refused before
    // the loops start.
    if (count < 0 || std::size_t(count) > in.left()) fail();
    // The record stores all names first, then all kinds, then the details of those kinds that have
    // some. Merging these loops would read the wrong bytes.
    for (auto i = count; i--;) t.fields.emplace_back(text());
    for (auto i = count; i--;) shapes.push_back({Kind(in.number<std::uint8_t>())});
    for (auto& shape : shapes) complete(shape);
    if (record == ObjectWithType) in.number<std::int32_t>();  // skips the library's id
    return {std::make_shared<Type>(std::move(t)), std::move(shapes)};
  }
  void complete(Shape& shape) {
    // The kind was cast from an arbitrary byte, so it may be none of the enumerators.
    if (shape.kind > NumbersField) fail();
    if (shape.kind == Primitive || shape.kind == NumbersField) shape.primitive = PrimitiveKind(in.number<std::uint8_t>());
    if (shape.kind == SystemField || shape.kind == ClassField) text();
    if (shape.kind == ClassField) in.number<std::int32_t>();
  }

  /// Calls itself for structures and enumerations, which are stored inside the object that they belong to.
  Value object(std::int32_t id, const StoredType& stored) {
    // Bounds the recursion, so that deeply nested input can't exhaust the stack. Arrays share the
    // counter.
    if (++depth > 64) fail();
    // The node is added before its contents are read, which gives the outermost object the index
    // 0. Nested objects may make `graph` reallocate, so the index is kept and not a reference.
    const auto place = add(id);
    graph[place].type = stored.type;
    std::vector<Value> values;
    values.reserve(std::min<std::size_t>(stored.shapes.size(), 64));  // the data may have fewer values than it says
    for (auto shape : stored.shapes) values.push_back(shape.kind == Primitive ? number(shape.primitive) : value(next()));
    graph[place].values = std::move(values);
    --depth;
    return Link{std::size_t(id)};
  }

  Value array(std::uint8_t record) {
    if (++depth > 64) fail();
    const auto id = in.number<std::int32_t>();
    const auto place = add(id);
    const bool plain = record != Array || (in.number<std::uint8_t>() == 0 && in.number<std::int32_t>() == 1);
    if (!plain) fail();  // only arrays with one dimension can be read
    const auto length = in.number<std::int32_t>();
    // Only the general array record stores its element kind. For arrays of numbers, `complete`
    // reads which number it is, and the other two need no details.
    Shape element{record == Array ? Kind(in.number<std::uint8_t>()) : record == NumberArray ? Primitive : ObjectField};
    complete(element);
    std::vector<Value> values;
    values.reserve(std::size_t(std::clamp(length, 0, 64)));
    // A negative length leaves the array empty.
    for (std::int64_t left = length; left > 0;) {
      std::int64_t nulls = 0;
      if (element.kind == Primitive) {
        values.push_back(number(element.primitive));
      } else if (const auto next = this->next(); next == ShortNulls || next == Nulls) {
        // One record can stand for several nulls. With 5 elements, a text followed by a run of 4
        // nulls takes `left` from 5 to 4 and then to 0.
        nulls = next == Nulls ? in.number<std::int32_t>() : in.number<std::uint8_t>();
        if (nulls < 1 || nulls > left) fail();
        spend(std::size_t(nulls) * sizeof(Value));
        values.resize(values.size() + std::size_t(nulls));
      } else {
        values.push_back(value(next));
      }
      // `nulls` is 0 after an ordinary element, which counts as one.
      left -= std::max<std::int64_t>(nulls, 1);
    }
    graph[place].values = std::move(values);
    --depth;
    return Link{std::size_t(id)};
  }

  std::string_view text() {
    std::uint32_t length = 0;
    for (int shift = 0;; shift += 7) {
      const auto part = in.number<std::uint8_t>();
      // A fifth length byte is refused, so lengths stay below 2^28 and the shift stays within 32
      // bits. 0xAC 0x02 gives 0x2C + (2 << 7) = 300.
      if (shift > 21) fail();
      length |= std::uint32_t(part & 0x7f) << shift;
      if (part < 0x80) return asText(in.take(length));
    }
  }

  std::size_t add(std::int32_t id) {
    // The id is paired with the index that the next line fills.
    places.push_back({id, graph.size()});
    graph.emplace_back();
    return graph.size() - 1;
  }
  const Place* placeOf(std::int32_t id) const {
    const auto place = std::ranges::lower_bound(places, id, {}, &Place::id);
    return place != places.end() && place->id == id ? &*place : nullptr;
  }
  /// Looks up the object or text with this id. A text that occurs several times is stored only once.
  Value find(std::int32_t id) {
    // Objects take precedence over texts with the same id. An id that belongs to neither is an
    // error.
    if (const auto* place = placeOf(id)) return Link{place->node};
    const auto text = texts.find(id);
    if (text == texts.end()) fail();
    spend(text->second.size());
    return std::string(text->second);
  }

  ByteReader in;
  const bool anyRecord;
  Graph graph;
  std::vector<Place> places;  // sorted by id once all records are read
  std::map<std::int32_t, std::string_view> texts;
  std::map<std::int32_t, StoredType> types;  // by the id of the type's first object
  std::size_t spent = 0;
  int depth = 0;
};

}  // namespace

Graph read(std::span<const std::uint8_t> bytes) { return Reader(bytes, false).read(); }
Graph readStored(std::span<const std::uint8_t> bytes) { return Reader(bytes, true).read(); }

const Value* Node::find(std::string_view field) const {
  const auto it = std::ranges::find(type->fields, field);
  // Relies on a node having as many values as its type has fields. The reader ensures this by
  // reading one value for each shape.
  return it == type->fields.end() ? nullptr : &values[std::size_t(it - type->fields.begin())];
}
const Value& Node::value(std::string_view field) const {
  if (auto* value = find(field)) return *value;
  throw std::runtime_error(type->name + " has no field " + std::string(field));
}

// The result points into the graph, which must outlive it and stay unchanged.
std::span<const Value> elements(const Graph& graph, const Value& list) {
  auto* link = std::get_if<Link>(&list);
  if (!link) return {};
  const Node& node = graph.at(link->node);
  if (node.isArray()) return node.values;
  const std::span<const Value> array = graph.at(node.get<Link>("_items").node).values;
  // The array behind a list can be longer than the list. With 8 items and a `_size` of 5, only the
  // first 5 are returned, and a negative size gives none.
  return array.first(std::min(array.size(), std::size_t(std::max(node.get<std::int32_t>("_size"), 0))));
}

}  // namespace dance::nrbf
