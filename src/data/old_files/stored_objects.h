// What earlier clients kept in files, as whole objects: mails, chat lines with the messages in them, marks of what is new.
#pragma once
#include "data/records/structure.h"
#include "foundation/bytes/nrbf.h"

namespace dance {

enum class StoredIn { List, Map };
void storedRecords(const std::string& path, const ClassInfo& type, StoredIn holder, const std::function<void(Object&)>& found);

/// Fills a structure from the object that was stored for it. What the object lacks stays as it is.
void restore(Structure& structure, const nrbf::Graph& graph, const nrbf::Node& object);

/// The list of records that a file holds, each field by its name in the class's list; or the records of a map, in its order.
/// Nothing for a missing or empty file; one that holds something else throws.
template <class T>
Shared<List<Shared<T>>> storedList(const std::string& path, StoredIn holder = StoredIn::List) {
  auto list = make<List<Shared<T>>>();
  storedRecords(path, classOf<T>(), holder, [&](Object& record) { list->Add(static_cast<T*>(&record)); });
  return list;
}

}  // namespace dance
