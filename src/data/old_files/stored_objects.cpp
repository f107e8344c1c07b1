#include "data/old_files/stored_objects.h"

#include "foundation/bytes/file_io.h"
#include "foundation/bytes/open_file.h"

namespace dance {

namespace {

const nrbf::Node& nodeAt(const nrbf::Graph& graph, const nrbf::Value& value) {
  return graph.at(std::get<nrbf::Link>(value).node);
}

bool isMap(const nrbf::Node& node) { return node.type->name.starts_with("System.Collections.Generic.Dictionary"); }
std::span<const nrbf::Value> pairs(const nrbf::Graph& graph, const nrbf::Node& map) {
  auto* pairs = map.find("KeyValuePairs");  // an empty map may have none
  return pairs ? nrbf::elements(graph, *pairs) : std::span<const nrbf::Value>();
}

Any restored(const FieldType& type, const nrbf::Graph& graph, const nrbf::Value& value) {
  using enum ThriftType;
  if (std::holds_alternative<std::monostate>(value)) return nullptr;
  if (type.enumeration) return Any::EnumMember{&type.enumeration(), nodeAt(graph, value).get<std::int32_t>("value__")};
  switch (type.wire) {
    case Bool: return std::get<bool>(value);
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
      for (auto& each : pairs(graph, nodeAt(graph, value))) {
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
    const auto* value = object.find(layout.family == Family::Plain ? field.property : "_" + std::string(field.name));
    if (!value) continue;
    structure.assign(field, restored(field.type, graph, *value));
    const bool flag = flags && nodeAt(graph, *flags).get<bool>(field.name);
    structure.flags = flag ? structure.flags | field.flag() : structure.flags & ~field.flag();
  }
}

namespace {

/// "MailLogic+FWQMailState" is the class MailLogic.FWQMailState.
std::string className(const nrbf::Node& node) {
  std::string name = node.type->name;
  std::ranges::replace(name, '+', '.');
  return name;
}

/// Fills records by the lists of their classes.
class RecordFiller {
 public:
  explicit RecordFiller(const nrbf::Graph& graph) : graph_(graph) {
    for (auto& node : graph) most_ += 8 * node.values.size();
  }

  void fill(Object& record, const nrbf::Node& node) {
    lua_State* L = vm::open();
    const vm::StackGuard guard(L);
    lua_pushcfunction(L, vm::onError);
    const int onError = lua_gettop(L);
    vm::pushObject(L, &record);
    if (std::exchange(type_, node.type) != node.type) {
      members_.clear();
      for (auto& name : node.type->fields) members_.push_back(record.classInfo().find(name, Member::Value));
    }
    for (std::size_t i = 0; i < members_.size(); ++i) {
      if (!members_[i] || !members_[i]->set) continue;
      vm::pushFunction(L, *members_[i], members_[i]->set);
      lua_pushvalue(L, onError + 1);
      push(L, node.values[i]);
      vm::call(L, 2, 0, onError);
    }
  }

 private:
  void push(lua_State* L, const nrbf::Value& value) {
    // A damaged file may have objects that stand in themselves, or in each other over and over.
    if (++depth_ > 64 || ++pushed_ > most_) throw std::runtime_error("the stored objects have no end");
    if (auto* link = std::get_if<nrbf::Link>(&value))
      pushNode(L, value, graph_.at(link->node));
    else
      std::visit([L]<class T>(const T& plain) {
        if constexpr (std::is_same_v<T, std::monostate>) lua_pushnil(L);
        else if constexpr (!std::is_same_v<T, nrbf::Link>) dance::push(L, plain);
      }, value);
    --depth_;
  }

  void pushNode(lua_State* L, const nrbf::Value& value, const nrbf::Node& node) {
    luaL_checkstack(L, 8, nullptr);
    if (auto* member = node.find("value__")) return push(L, *member);
    if (isMap(node)) {
      auto map = make<Map>();
      for (auto& each : pairs(graph_, node)) {
        auto& pair = nodeAt(graph_, each);
        push(L, pair.value("key"));
        push(L, pair.value("value"));
        map->set_Item(Any(L, -2), Any(L, -1));
        lua_pop(L, 2);
      }
      return dance::push(L, map);
    }
    if (node.isArray() || node.find("_items")) {
      const auto items = nrbf::elements(graph_, value);
      lua_createtable(L, int(items.size()), 0);
      for (lua_Integer i = 0; auto& each : items) push(L, each), lua_rawseti(L, -2, ++i);
      return;
    }
    auto* info = ClassRegistry::find(std::string_view(node.type->name).substr(node.type->name.rfind('.') + 1));
    if (!info || !info->is(classOf<Structure>())) throw std::runtime_error("a stored " + node.type->name + " is no message");
    const Shared<Structure> record = static_cast<Structure*>(info->create(*info));
    restore(*record, graph_, node);
    dance::push(L, record);
  }

  const nrbf::Graph& graph_;
  std::shared_ptr<const nrbf::Type> type_;  // of the last record, as a rule of all
  std::vector<const Member*> members_;      // for its values
  int depth_ = 0;
  std::size_t pushed_ = 0, most_ = 100'000;
};

}  // namespace

void storedRecords(const std::string& path, const ClassInfo& type, StoredIn holder, const std::function<void(Object&)>& found) {
  if (!isFile(path)) return;
  const auto bytes = FileIO::get_Instance()->ReadFromFile(path);
  if (!bytes || bytes->empty()) return;
  const auto graph = nrbf::readStored(*bytes);
  const bool mapped = holder == StoredIn::Map;
  if (isMap(graph.front()) != mapped) throw std::runtime_error(path + " holds no " + (mapped ? "map" : "list"));
  RecordFiller filler(graph);
  for (auto& each : mapped ? pairs(graph, graph.front()) : nrbf::elements(graph, nrbf::Link{0})) {
    const auto& value = mapped ? nodeAt(graph, each).value("value") : each;
    if (std::holds_alternative<std::monostate>(value)) continue;
    const auto& node = nodeAt(graph, value);
    if (className(node) != type.name)
      throw std::runtime_error("a " + node.type->name + " stands where a " + std::string(type.name) + " should");
    const Shared<Object> record = type.create(type);
    filler.fill(*record, node);
    found(*record);
  }
}

}  // namespace dance
