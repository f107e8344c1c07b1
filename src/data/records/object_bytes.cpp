/*
 * Converts values to a graph of nodes and back, with nrbf turning the graph into bytes. Writer
 * gives each object a node with its type name and a link to a second node, an array of its
 * content; Reader follows the links and rebuilds the objects. contentOf and fill are opposites and
 * must agree on the layout of that array. Both directions record an object before they go into its
 * content, so shared objects stay shared and cycles end.
 */
#include "data/records/object_bytes.h"

#include <bit>
#include <map>
#include <set>

#include "data/records/structure.h"
#include "foundation/bytes/nrbf.h"
#include "foundation/text/date_time.h"

namespace dance {

namespace {

// These names are part of the stored bytes: changing one makes earlier bytes unreadable.
constexpr std::string_view listType = "List", mapType = "Map", truthType = "Bool", dateType = "DateTime", spanType = "TimeSpan";
// The outer list that bytesOfValue adds counts as one of these levels.
constexpr int deepest = 64;

[[noreturn]] void fail(std::string_view kind) {
  throw std::invalid_argument("no value of data: " + std::string(kind));
}

// ---- objects as lists: the items; or keys and values in turn; or the presence flags, then the fields' ids and values

std::pair<std::string_view, AnyList> contentOf(Object& object) {
  const ClassInfo& type = object.classInfo();
  if (type.is(classOf<UntypedList>())) return {listType, Any(&object).as<AnyList>()};
  AnyList all;
  if (type.is(classOf<Map>())) {
    // The map {1: "a", 2: "b"} becomes 1, "a", 2, "b".
    for (auto& [key, value] : static_cast<const Map&>(object).items) {
      std::visit([&](auto& k) { all.emplace_back(k); }, key);
      all.push_back(value);
    }
    return {mapType, all};
  }
  if (!type.is(classOf<Structure>())) fail(type.name);
  auto& structure = static_cast<const Structure&>(object);
  // All fields of the layout are written, set or not, and the flags tell which were set. With
  // fields 1 and 2 and only the second set, the content is 2, 1, first value, 2, second value.
  all.emplace_back(std::int64_t(structure.flags));
  for (auto& field : structure.layout().fields) {
    all.emplace_back(std::int64_t(field.id));
    all.push_back(structure.value(field));
  }
  return {type.name, all};
}

Shared<Object> objectOf(std::string_view name) {
  if (name == listType) return make<List<Any>>();
  if (name == mapType) return make<Map>();
  const ClassInfo* type = ClassRegistry::find(name);
  // Only structures may be made by name, so the bytes can't create an object of any other
  // registered class.
  if (!type || !type->is(classOf<Structure>())) fail(name);
  return type->create(*type);
}

void fill(Object& object, const AnyList& content) {
  if (object.classInfo().is(classOf<List<Any>>())) {
    static_cast<List<Any>&>(object).items = content;
  } else if (object.classInfo().is(classOf<Map>())) {
    // A last key without a value is ignored.
    for (std::size_t i = 0; i + 1 < content.size(); i += 2)
      static_cast<Map&>(object).set_Item(content[i], content[i + 1]);
  } else {
    auto& structure = static_cast<Structure&>(object);
    // Starts behind the flags. Values are matched by field id, not by position, so an id that the
    // structure doesn't know is skipped.
    for (std::size_t i = 1; i + 1 < content.size(); i += 2)
      if (auto* field = structure.layout().find(int(wholeNumber(content[i]))))
        structure.assign(*field, content[i + 1]);
    // Comes last, so that the stored flags stand whatever the assignments did to them. Empty
    // content throws here.
    structure.flags = std::uint64_t(wholeNumber(content.at(0)));
  }
}

// ---- the graph

struct Writer {
  nrbf::Graph graph;
  std::map<const Object*, std::size_t> places;
  int depth = 0;

  nrbf::Value put(const Any& value) {
    if (value.missing()) return {};
    if (auto* whole = value.exactly<std::int64_t>()) return *whole;
    if (auto* whole = value.exactly<std::int32_t>()) return *whole;
    if (auto* number = value.exactly<double>()) return *number;
    // Widened, so a float comes back as a double.
    if (auto* number = value.exactly<float>()) return double(*number);
    if (auto* text = value.exactly<std::string>()) return *text;
    // Booleans, enumerations, dates and spans become small nodes of their own, whose type name
    // tells the reader what the number means.
    if (auto* truth = value.exactly<bool>()) return add(truthType, std::int64_t(*truth));
    if (auto* member = value.exactly<Any::EnumMember>()) return add(member->type->type.name, member->value);
    if (auto* date = value.value<DateTime>()) return add(dateType, std::bit_cast<std::int64_t>(*date));
    if (auto* span = value.value<TimeSpan>()) return add(spanType, span->ticks);
    if (auto* object = value.object()) return put(*object);
    fail(value.toText());
  }
  nrbf::Link put(Object& object) {
    // The next free place is noted before the content is visited. An object that contains itself
    // then finds its own link instead of recursing.
    const auto [known, isNew] = places.emplace(&object, graph.size());
    const nrbf::Link link{known->second};
    if (!isNew) return link;
    if (++depth > deepest) fail("objects in objects without end");
    const auto [type, content] = contentOf(object);
    // The array goes directly behind its object: an object at place 0 links to 1, and the objects
    // in it start at 2.
    add(type, nrbf::Link{graph.size() + 1});
    const std::size_t array = add({}, {}).node;
    std::vector<nrbf::Value> values;
    for (auto& each : content) values.push_back(put(each));
    // Filled only now, and by index, because the calls to put append nodes and may move the
    // graph's storage.
    graph[array] = {{}, {}, std::move(values)};
    --depth;
    return link;
  }
  nrbf::Link add(std::string_view type, nrbf::Value value) {
    graph.push_back({std::string(type), {"value"}, {std::move(value)}});
    return {graph.size() - 1};
  }
};

struct Reader {
  const nrbf::Graph graph;
  std::map<std::size_t, Shared<Object>> made{};
  std::set<std::size_t> arrays{};  // already read; no two objects may share one, or a few bytes could make a great many values
  int depth = 0;

  Any get(const nrbf::Value& value) {
    if (auto* link = std::get_if<nrbf::Link>(&value)) return get(link->node);
    return std::visit(
        []<class T>(const T& v) {
          // Links were handled above, but the visitor must still compile for them.
          if constexpr (std::is_same_v<T, std::monostate> || std::is_same_v<T, nrbf::Link>)
            return Any();
          else
            return Any(v);
        },
        value);
  }
  Any get(std::size_t place) {
    if (const auto known = made.find(place); known != made.end()) return known->second;
    const nrbf::Node& node = graph.at(place);
    if (node.type->name == truthType) return node.get<std::int64_t>("value") != 0;
    if (node.type->name == spanType) return TimeSpan(node.get<std::int64_t>("value"));
    if (node.type->name == dateType) {
      // Kind 1 with 5 ticks is stored as 0x4000000000000005: shifting left and back by two leaves
      // 5, and shifting right by 62 leaves 1.
      const auto bits = std::uint64_t(node.get<std::int64_t>("value"));  // the upper two bits hold the kind
      return DateTime(std::int64_t(bits << 2 >> 2), DateTimeKind(bits >> 62));
    }
    // Must come before objectOf, which refuses all registered types but structures.
    if (const ClassInfo* type = ClassRegistry::find(node.type->name); type && type->enumeration)
      return Any::EnumMember{type->enumeration, node.get<std::int64_t>("value")};
    if (++depth > deepest) fail("objects in objects without end");
    // Entered while still empty, so that a link back from its content finds this same object.
    const auto object = made[place] = objectOf(node.type->name);
    const nrbf::Value& array = node.value("value");
    // Writer makes a new array for each object, so its own output never fails here.
    if (auto* link = std::get_if<nrbf::Link>(&array); link && !arrays.insert(link->node).second) fail("objects that share an array");
    AnyList content;
    for (auto& each : nrbf::elements(graph, array)) content.push_back(get(each));
    fill(*object, content);
    --depth;
    return object;
  }
};

}  // namespace

Bytes bytesOfValue(const Any& value) {
  Writer writer;
  writer.put(make<List<Any>>(AnyList{value}));  // a number needs an object around it
  return nrbf::write(writer.graph);
}

Any valueOfBytes(std::span<const std::uint8_t> bytes) {
  Reader reader{nrbf::readStored(bytes)};
  // Place 0 is the list that bytesOfValue put around the value. The cast selects the overload that
  // takes a place.
  return present(reader.get(std::size_t(0)).object<List<Any>>()).get_Item(0);
}

}  // namespace dance
