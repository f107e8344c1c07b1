// Reads compact bytes by their schema and passes the values to a sink, such as a TableBuilder, which makes script tables, or a
// ValueTree, which a worker fills. Fields that the schema doesn't know, or knows with another type, are skipped.
//
//   struct Sink {
//     Table open(const Place&, ThriftType, const ThriftCodeClass*);  // a table for a structure, map, list or set
//     void close(const Place&, Table);                                // the table is complete
//     void value(const Place&, ThriftType, V);                        // bool, std::int64_t, double or std::string_view
//   };
#pragma once
#include "data/codec/schema.h"

namespace dance {

/// Where a value belongs in its table.
struct Place {
  enum Kind : std::uint8_t { Root, Field, Element, TextKey, NumberKey };
  Kind kind = Root;
  bool binary = false;  // a string in this place holds raw bytes, not text
  int table = 0;        // the sink's own number for the table
  const ThriftCodeVar* field = nullptr;
  std::string_view text = {};
  std::int64_t number = 0;
};

template <class Sink>
class SchemaReader {
 public:
  SchemaReader(std::span<const std::uint8_t> bytes, Sink& sink) : in_(bytes), sink_(sink) {}

  /// Returns the sink's number for the table.
  int readStruct(const Place& place, const ThriftCodeClass& type) {
    const int table = sink_.open(place, ThriftType::Struct, &type);
    std::size_t next = 0;
    in_.readStruct([&](CompactReader::Field header) {
      const ThriftCodeVar* var = type.find(header.id, next);
      // A set is accepted whatever type was declared, and is read as a list.
      if (var && (header.type == var->DataType || header.type == ThriftType::Set))
        read({Place::Field, var->IsBinary, table, var}, header.type, var->varClass);
      else
        in_.skip(header.type);
    });
    sink_.close(place, table);
    return table;
  }

 private:
  /// `nested` is the class of the structure, or of the structures in a container.
  void read(const Place& place, ThriftType type, const ThriftCodeClass* nested) {
    switch (type) {
      case ThriftType::Bool: return sink_.value(place, type, in_.readBool());
      case ThriftType::Byte: return sink_.value(place, type, std::int64_t(in_.readByte()));
      case ThriftType::I16: return sink_.value(place, type, std::int64_t(in_.template readInteger<std::int16_t>()));
      case ThriftType::I32: return sink_.value(place, type, std::int64_t(in_.template readInteger<std::int32_t>()));
      case ThriftType::I64: return sink_.value(place, type, in_.template readInteger<std::int64_t>());
      case ThriftType::Double: return sink_.value(place, type, in_.readDouble());
      case ThriftType::String: return sink_.value(place, type, in_.readString());
      case ThriftType::Struct: return nested ? void(readStruct(place, *nested)) : in_.skip(type);
      case ThriftType::Map: return readMap(place, nested);
      default: return readList(place, type, nested);
    }
  }

  void readList(const Place& place, ThriftType type, const ThriftCodeClass* nested) {
    const auto level = in_.enter();
    const int table = sink_.open(place, type, nested);
    const auto list = in_.readList();
    const Place element{Place::Element, inside(place), table};
    for (std::uint32_t i = 0; i < list.count; ++i) read(element, list.element, nested);
    sink_.close(place, table);
  }

  void readMap(const Place& place, const ThriftCodeClass* nested) {
    const auto level = in_.enter();
    const int table = sink_.open(place, ThriftType::Map, nested);
    const auto map = in_.readMap();
    Place entry{Place::NumberKey, inside(place), table};
    for (std::uint32_t i = 0; i < map.count; ++i) {
      switch (map.key) {
        case ThriftType::Byte: entry.number = in_.readByte(); break;
        case ThriftType::I16:
        case ThriftType::I32:
        case ThriftType::I64: entry.number = in_.template readInteger<std::int64_t>(); break;
        case ThriftType::String: entry.kind = Place::TextKey, entry.text = in_.readString(); break;
        default: in_.skip(map.key), in_.skip(map.value); continue;
      }
      read(entry, map.value, nested);
    }
    sink_.close(place, table);
  }

  /// Whether strings in the container at `place` are raw bytes. They never are in a container that is inside another one.
  static bool inside(const Place& place) { return place.kind == Place::Field && place.binary; }

  CompactReader in_;
  Sink& sink_;
};

}  // namespace dance
