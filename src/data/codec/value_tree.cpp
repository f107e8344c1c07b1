/*
 * Records what the schema reader finds as a flat list of events, which can be replayed to a table
 * builder later without decoding the bytes again.
 */
#include "data/codec/value_tree.h"

namespace dance {

ValueTree::ValueTree(std::shared_ptr<const ThriftCodeSet> set, const ThriftCodeClass& type,
                     std::shared_ptr<const Bytes> bytes)
    : set_(std::move(set)), bytes_(std::move(bytes)) {
  SchemaReader(*bytes_, *this).readStruct({}, type);
}

int ValueTree::tell(TableBuilder& tables) const {
  for (auto& event : events_) {
    switch (event.kind) {
      case Event::Open: tables.open(event.place, event.type, event.structure); break;
      case Event::Close: tables.close(event.place, event.table); break;
      case Event::Value: std::visit([&](auto value) { tables.value(event.place, event.type, value); }, event.value);
    }
  }
  // The first recorded event opens the root, so its table number is the root's.
  return events_.front().table;
}

}  // namespace dance
