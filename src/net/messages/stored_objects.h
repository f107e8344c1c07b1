// Messages in the files of earlier clients, which kept their objects whole: mails, and the senders of chat lines.
#pragma once
#include "data/records/structure.h"
#include "foundation/bytes/nrbf.h"

namespace dance {

void storedRecords(const std::string& path, const ClassInfo& type, const std::function<void(Object&)>& found);

/// Fills a structure from the object that was stored for it. What the object lacks stays as it is.
void restore(Structure& structure, const nrbf::Graph& graph, const nrbf::Node& object);

/// The list of records that a file holds, each field by its name in the class's list. Nothing for a missing or empty file;
/// one that holds something else throws.
template <class T>
Shared<List<Shared<T>>> storedList(const std::string& path) {
  auto list = make<List<Shared<T>>>();
  storedRecords(path, classOf<T>(), [&](Object& record) { list->Add(static_cast<T*>(&record)); });
  return list;
}

}  // namespace dance
