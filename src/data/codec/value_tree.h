// The result of decoding on a worker: everything that the schema reader found, in order. The main thread passes it on to the
// scripts' table functions later. The texts in it point into the bytes that were read.
#pragma once
#include <variant>

#include "data/codec/table_builder.h"

namespace dance {

class ValueTree {
 public:
  /// Decodes the bytes, on any thread. Malformed bytes throw.
  ValueTree(std::shared_ptr<const ThriftCodeSet> set, const ThriftCodeClass& type, std::shared_ptr<const Bytes> bytes);
  ValueTree(const ValueTree&) = delete;

  struct Event {
    enum Kind : std::uint8_t { Open, Value, Close } kind;
    ThriftType type;
    int table;  // the number of the table that is opened or closed
    Place place;
    const ThriftCodeClass* structure = nullptr;
    std::variant<bool, std::int64_t, double, std::string_view> value = {};
  };
  const std::vector<Event>& events() const { return events_; }

  /// Makes the same calls to `tables` as a SchemaReader that decodes the bytes. Returns the root's number.
  int tell(TableBuilder& tables) const;

 private:
  friend class SchemaReader<ValueTree>;
  int open(const Place& place, ThriftType type, const ThriftCodeClass* structure) {
    events_.push_back({Event::Open, type, ++tables_, place, structure});
    return tables_;
  }
  void close(const Place& place, int table) { events_.push_back({Event::Close, ThriftType::Stop, table, place}); }
  template <class V>
  void value(const Place& place, ThriftType type, V v) {
    events_.push_back({Event::Value, type, 0, place, nullptr, v});
  }

  std::shared_ptr<const ThriftCodeSet> set_;  // the events point into the set and the bytes
  std::shared_ptr<const Bytes> bytes_;
  std::vector<Event> events_;
  int tables_ = 0;
};

}  // namespace dance
