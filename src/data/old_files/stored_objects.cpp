/*
 * Rebuilds objects from the node graph of a file in .NET's binary serialization format.
 * storedRecords checks the root, matches each record's class and fields by name, and lets a
 * StoredField read its value through StoredObjects. Structures go through restore and restored,
 * which call each other for nested records. The allowance in left_ is shared by the whole read and
 * bounds the work, as links may lead to the same node again and again.
 */
#include "data/old_files/stored_objects.h"

#include "foundation/bytes/file_io.h"
#include "foundation/bytes/open_file.h"

namespace dance {

// Just the start is compared, because the full name of a generic type goes on with its type
// arguments.
static bool isMap(const nrbf::Node& node) { return node.type->name.starts_with("System.Collections.Generic.Dictionary"); }

void StoredObjects::count(std::size_t more) {
  // Comparing before subtracting keeps left_ from dropping below zero. With 5 left, a count of 5
  // passes and a count of 6 throws.
  if (more > left_) throw std::runtime_error("the stored objects have no end");
  left_ -= more;
}

const std::string& StoredObjects::text(const nrbf::Value& value) {
  const auto& text = std::get<std::string>(value);
  // The division makes short texts free: 200 bytes cost nothing, and 1000 bytes cost 3. A long
  // text that many links share is charged at each reading.
  count(text.size() / 256);  // even in the longest file, each text can be read once
  return text;
}

std::span<const nrbf::Value> StoredObjects::pairs(const nrbf::Node& map) {
  auto* pairs = map.find("KeyValuePairs");  // an empty map may have none
  return pairs ? items(*pairs) : std::span<const nrbf::Value>();
}

void StoredObjects::fill(const nrbf::Value& value, Map& map) {
  // No field type is declared for these maps, so the stored type decides. Strings go through
  // text() to be counted, and what Any can't be constructed from becomes an empty Any.
  const auto plain = [this](const nrbf::Value& stored) {
    return std::visit([&]<class V>(const V& v) {
      if constexpr (std::is_same_v<V, std::string>) return Any(text(stored));
      else if constexpr (std::is_constructible_v<Any, V>) return Any(v);
      else return Any();
    }, stored);
  };
  for (auto& each : pairs(at(value))) map.set_Item(plain(at(each).value("key")), plain(at(each).value("value")));
}

Any StoredObjects::restored(const FieldType& type, const nrbf::Value& value) {
  using enum ThriftType;
  // Null has to be dealt with first, as the accesses below expect an actual value.
  if (isNull(value)) return nullptr;
  // An enumeration is stored as an object with its number in value__. It must be handled before
  // the switch, whose integer cases expect a bare number.
  if (type.enumeration) return Any::EnumMember{&type.enumeration(), at(value).get<std::int32_t>("value__")};
  switch (type.wire) {
    case Bool: return std::get<bool>(value);
    // The graph holds all three widths as 32-bit integers, and they are widened alike.
    case Byte:
    case I16:
    case I32: return std::int64_t(std::get<std::int32_t>(value));
    case I64: return std::get<std::int64_t>(value);
    case Double: return std::get<double>(value);
    case String: return text(value);
    case Struct: {
      const Shared<Structure> record = static_cast<Structure*>(type.record->create(*type.record));
      // The record is already owned at this point, so it is released if restoring one of its
      // fields throws.
      restore(*record, at(value));
      return record;
    }
    case Map: {
      auto map = make<dance::Map>();
      for (auto& each : pairs(at(value)))
        map->set_Item(restored(*type.key, at(each).value("key")), restored(*type.element, at(each).value("value")));
      return map;
    }
    default: {
      auto list = make<dance::List<Any>>();
      for (auto& each : items(value)) list->Add(restored(*type.element, each));
      return list;
    }
  }
}

void StoredObjects::restore(Structure& structure, const nrbf::Node& object) {
  const Layout& layout = structure.layout();
  const auto* flags = object.find("__isset");
  for (auto& field : layout.fields) {
    // A Plain structure was stored under its property names, other families under the private
    // fields: "title" becomes "_title". A field that isn't found keeps its value and flag.
    const auto* value = object.find(layout.family == Family::Plain ? field.property : "_" + std::string(field.name));
    if (!value) continue;
    structure.assign(field, restored(field.type, *value));
    // The flag is set after assign, so the stored mark has the last word. Without an __isset
    // object, or with a false entry in it, the field gets its value but its flag is cleared.
    const bool flag = flags && at(*flags).get<bool>(field.name);
    structure.flags = flag ? structure.flags | field.flag() : structure.flags & ~field.flag();
  }
}

/// "MailLogic+FWQMailState" is the class MailLogic.FWQMailState.
static std::string className(const nrbf::Node& node) {
  std::string name = node.type->name;
  std::ranges::replace(name, '+', '.');
  return name;
}

MemberList membersOf(const std::vector<StoredField>& fields, MemberList more) {
  MemberList all;
  for (auto& field : fields) all.push_back(field.member);
  all.insert(all.end(), more.begin(), more.end());
  return all;
}

void storedRecords(const std::string& path, const ClassInfo& type, const std::vector<StoredField>& fields, StoredIn holder,
                   const std::function<void(Object&)>& found) {
  // A missing or empty file is no error: found is simply never called.
  if (!isFile(path)) return;
  const auto bytes = FileIO::get_Instance()->ReadFromFile(path);
  if (!bytes || bytes->empty()) return;
  StoredObjects all(nrbf::readStored(*bytes));
  const auto& root = all.graph.front();
  const bool mapped = holder == StoredIn::Map;
  if (isMap(root) != mapped) throw std::runtime_error(path + " holds no " + (mapped ? "map" : "list"));
  std::shared_ptr<const nrbf::Type> storedType;  // of the last record; usually all have the same
  std::vector<const StoredField*> storedFields;  // the fields that its values belong to
  // Link{0} refers to the root again, since items takes a value and not a node.
  for (auto& each : mapped ? all.pairs(root) : all.items(nrbf::Link{0})) {
    const auto& value = mapped ? all.at(each).value("value") : each;
    // Null entries are dropped, so the result can be shorter than the stored list.
    if (std::holds_alternative<std::monostate>(value)) continue;
    const auto& node = all.at(value);
    // exchange returns the previous type while storing the new one, so the names are matched only
    // when the type changes. For records of types A, A and B that happens twice.
    if (std::exchange(storedType, node.type) != node.type) {
      if (className(node) != type.name)
        throw std::runtime_error("a " + node.type->name + " stands where a " + std::string(type.name) + " should");
      storedFields.clear();
      for (auto& name : node.type->fields) {
        const auto field = std::ranges::find(fields, name, [](auto& field) { return std::string_view(field.member.name); });
        // A stored field without a counterpart gets a null entry, which keeps storedFields[i] in
        // step with node.values[i].
        storedFields.push_back(field == fields.end() ? nullptr : &*field);
      }
    }
    const Shared<Object> record = type.create(type);
    for (std::size_t i = 0; i < storedFields.size(); ++i)
      if (storedFields[i]) storedFields[i]->read(all, node.values[i], *record);
    // Records are handed over one by one, so if a later one throws, found has already received
    // those before it.
    found(*record);
  }
}

}  // namespace dance
