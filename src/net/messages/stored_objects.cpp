/*
 * Copies objects from a stored object graph into structures. `restore` goes through the fields of
 * the structure's layout and looks each one up in the stored object by name. `restored` converts
 * the value by the field's type and calls itself for the elements of maps and lists, and `restore`
 * for nested structures.
 */
#include "net/messages/stored_objects.h"

namespace dance {

namespace {

// Objects refer to each other by links into the graph. A value that is no link makes std::get
// throw.
const nrbf::Node& nodeAt(const nrbf::Graph& graph, const nrbf::Value& value) {
  return graph.at(std::get<nrbf::Link>(value).node);
}

Any restored(const FieldType& type, const nrbf::Graph& graph, const nrbf::Value& value) {
  using enum ThriftType;
  if (std::holds_alternative<std::monostate>(value)) return nullptr;
  // Has to come before the switch: an enumeration is stored as an object of its own, with its
  // number in "value__", and not as the plain integer that its wire type suggests.
  if (type.enumeration) return Any::EnumMember{&type.enumeration(), nodeAt(graph, value).get<std::int32_t>("value__")};
  switch (type.wire) {
    case Bool: return std::get<std::int32_t>(value) != 0;
    case Byte:
    case I16:
    case I32: return std::int64_t(std::get<std::int32_t>(value));
    case I64: return std::get<std::int64_t>(value);
    case Double: return std::get<double>(value);
    case String: return std::get<std::string>(value);
    case Struct: {
      const Shared<Structure> record = static_cast<Structure*>(type.record->create(*type.record));
      restore(*record, graph, nodeAt(graph, value));
      return record;
    }
    case Map: {
      auto map = make<dance::Map>();
      // A map is stored as an object with an array of pairs, each pair again an object with "key"
      // and "value".
      if (auto* pairs = nodeAt(graph, value).find("KeyValuePairs"))  // an empty map may have none
        for (auto& each : nrbf::elements(graph, *pairs)) {
          auto& pair = nodeAt(graph, each);
          map->set_Item(restored(*type.key, graph, pair.value("key")), restored(*type.element, graph, pair.value("value")));
        }
      return map;
    }
    default: {
      auto list = make<dance::List<Any>>();
      for (auto& each : nrbf::elements(graph, value)) list->Add(restored(*type.element, graph, each));
      return list;
    }
  }
}

}  // namespace

void restore(Structure& structure, const nrbf::Graph& graph, const nrbf::Node& object) {
  const Layout& layout = structure.layout();
  const auto* flags = object.find("__isset");
  for (auto& field : layout.fields) {
    // Plain layouts stored the property's name, the others the field's name with an underscore:
    // "id" is looked up as "_id".
    const auto* value = object.find(layout.family == Family::Plain ? field.property : "_" + std::string(field.name));
    if (!value) continue;
    structure.assign(field, restored(field.type, graph, *value));
    // Runs after `assign`, so the stored "__isset" has the last word on whether the field counts
    // as set. Without "__isset", the flag is cleared.
    const bool flag = flags && nodeAt(graph, *flags).get<std::int32_t>(field.name);
    structure.flags = flag ? structure.flags | field.flag() : structure.flags & ~field.flag();
  }
}

}  // namespace dance
