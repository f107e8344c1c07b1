// Reads the objects that earlier clients kept in files: mails, chat lines with the messages in them, and marks for what is new.
// A class whose records are in such files lists the fields that they have there, and begins its member list with them:
//
//   std::vector<StoredField> Mark::stored() { return {STORED(id), STORED(startTime), HIDDEN_STORED(place)}; }
//   MEMBERS(Mark) { return membersOf(stored(), {CONSTRUCTOR()}); }
#pragma once
#include "data/records/structure.h"
#include "foundation/bytes/nrbf.h"

namespace dance {

/// The objects in a file, and how the value of each kind of field is read from them.
class StoredObjects {
 public:
  explicit StoredObjects(nrbf::Graph graph) : graph(std::move(graph)) {}
  const nrbf::Graph graph;

  const nrbf::Node& at(const nrbf::Value& link) const { return graph.at(std::get<nrbf::Link>(link).node); }
  std::span<const nrbf::Value> items(const nrbf::Value& list) {
    const auto items = nrbf::elements(graph, list);
    count(items.size());
    return items;
  }
  std::span<const nrbf::Value> pairs(const nrbf::Node& map);

  /// Fills a structure from the object that was stored for it. Fields that the object lacks stay as they are.
  void restore(Structure& structure, const nrbf::Node& object);

  template <class T>
    requires std::is_arithmetic_v<T>
  void read(const nrbf::Value& value, T& to) {
    std::visit([&to]<class V>(const V& stored) {
      if constexpr (std::is_arithmetic_v<V> && std::is_floating_point_v<V> <= std::is_floating_point_v<T>) to = T(stored);
      else throw std::runtime_error("a stored field is no number of its kind");
    }, value);
  }
  template <NamedEnum E>
  void read(const nrbf::Value& value, E& to) { to = E(at(value).get<std::int32_t>("value__")); }
  void read(const nrbf::Value& value, std::optional<std::string>& to) {
    if (isNull(value)) to.reset();
    else to = text(value);
  }
  template <class T>
  void read(const nrbf::Value& value, std::vector<T>& to) {
    const auto stored = items(value);
    to.resize(stored.size());
    for (std::size_t i = 0; i < stored.size(); ++i) {
      T item;
      read(stored[i], item);
      to[i] = item;
    }
  }
  template <class T>
  void read(const nrbf::Value& value, Shared<T>& to) {
    if (isNull(value)) to = nullptr;
    else if (!to) to = make<T>();
    if (to) fill(value, *to);
  }

 private:
  static bool isNull(const nrbf::Value& value) { return std::holds_alternative<std::monostate>(value); }
  template <class T>
  void fill(const nrbf::Value& value, List<T>& list) { read(value, list.items); }
  void fill(const nrbf::Value& value, Structure& structure) { restore(structure, at(value)); }
  void fill(const nrbf::Value& value, Map& map);
  Any restored(const FieldType& type, const nrbf::Value& value);
  const std::string& text(const nrbf::Value& value);
  /// Limits how much is read in all. In a damaged file, lists may contain each other over and over, or many places may refer to
  /// the same long text.
  void count(std::size_t more);

  std::size_t left_ = 100'000 + 100 * graph.size();
};

struct StoredField {
  Member member;
  void (*read)(StoredObjects& from, const nrbf::Value& value, Object& record);
};
#define STORED_(member, m) \
  ::dance::StoredField { member, [](auto& from, auto& value, auto& record) { from.read(value, static_cast<Self&>(record).m); } }
#define STORED(m) STORED_(FIELD(m), m)
#define HIDDEN_STORED(m) STORED_(HIDDEN_FIELD(m), m)
MemberList membersOf(const std::vector<StoredField>& fields, MemberList more);

enum class StoredIn { List, Map };
void storedRecords(const std::string& path, const ClassInfo& type, const std::vector<StoredField>& fields, StoredIn holder,
                   const std::function<void(Object&)>& found);

/// Returns the records in a file's list or map, in the same order. A missing or empty file gives an empty list; a file that
/// holds anything else throws.
template <class T>
Shared<List<Shared<T>>> storedList(const std::string& path, StoredIn holder = StoredIn::List) {
  auto list = make<List<Shared<T>>>();
  storedRecords(path, classOf<T>(), T::stored(), holder, [&](Object& record) { list->Add(static_cast<T*>(&record)); });
  return list;
}

}  // namespace dance
