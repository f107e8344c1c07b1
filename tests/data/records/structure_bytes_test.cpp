// Compares the bytes of structures with those of the library that defines the format.
#include <thrift/protocol/TCompactProtocol.h>
#include <thrift/transport/TBufferTransports.h>

#include "data/records/structure.h"
#include "mutate.h"
#include "script.h"

namespace dance {
namespace {

// These two serve as values of the maps in Shapes, so that containers within containers are
// written and read as well.
constexpr FieldType texts = FieldTypes::list(FieldTypes::text),
                    fractions = FieldTypes::map(FieldTypes::i16, FieldTypes::real);
/// Kinds of fields that are possible, though the game uses few of them.
STRUCTURE(Shapes, Message,
    {1, setOf(i64), "numbers"}, {2, setOf(text), "words"}, {3, list(boolean), "answers"}, {4, list(real), "heights"},
    {5, map(text, texts), "lists"}, {6, map(i32, fractions), "maps"}, {7, real, "height"}, {8, bytes, "raw"});

Bytes written(Structure& structure) {
  const auto protocol = make<TProtocol>();
  structure.Write(protocol);
  return protocol->get_Written();
}
// Takes the bytes by value, since the protocol is given them by move; the caller's own copy stays
// usable for later comparisons.
void read(Structure& structure, Bytes bytes) { structure.Read(make<TProtocol>(std::move(bytes))); }

Any sample(const FieldType& type, int n);

// Gives each field a value that depends on its id. The type must have a create function and derive
// from Structure, because the cast does not check it; structures() picks types by these two
// conditions. A structure that contains itself would recurse without end.
Shared<Structure> filled(const ClassInfo& type) {
  const Shared<Structure> structure = static_cast<Structure*>(type.create(type));
  for (auto& field : structure->layout().fields) structure->assign(field, sample(field.type, field.id));
  return structure;
}

// Makes a value for any type from n, which is a field's id or an element's position. Numbers lie
// near the ends of their ranges: an i16 with n = 3 is -32765, an i32 with odd n is the largest
// one. n must not be negative, as it is also the length of a text.
Any sample(const FieldType& type, int n) {
  using enum ThriftType;
  switch (type.wire) {
    case Bool: return n % 2 == 0;
    case Byte: return std::int64_t(127 - n);
    case I16: return std::int64_t(-32768 + n);
    case I32: return std::int64_t(n % 2 ? 2147483647 : -n);
    case I64: return std::int64_t(-9000000000) * n;
    case Double: return n + 0.1;
    // The two bytes of a UTF-8 letter make the length in bytes differ from the length in letters.
    case String: return std::string(std::size_t(n), 'x') + "\xc3\xa9";
    case Struct: return filled(*type.record);
    case Map: {
      auto map = make<dance::Map>();
      for (int i = 0; i < 2; ++i) map->set_Item(sample(*type.key, i), sample(*type.element, i));
      return map;
    }
    default: {
      auto list = make<dance::List<Any>>();
      // Seventeen elements exceed the 14 that fit into the short list header, so the long form
      // with a separate count is used. The samples of i64 and text all differ, so the sets in
      // Shapes lose none as duplicates.
      for (int i = 0; i < 17; ++i) list->Add(sample(*type.element, i));
      return list;
    }
  }
}

namespace library {
using namespace apache::thrift::protocol;

// Reads one value with the library and writes it again at once, calling itself for the parts of
// structures and containers. Equal bytes at the end mean that the library would have written them
// the same way.
void copy(TCompactProtocol& in, TCompactProtocol& out, TType type) {
  const auto number = [&]<class T>(T, auto read, auto write) {
    T value;
    (in.*read)(value);
    (out.*write)(value);
  };
  using P = TCompactProtocol;
  switch (type) {
    // readBool is overloaded, so the cast has to pick the version that takes a plain bool.
    case T_BOOL: return number(bool(), static_cast<std::uint32_t (P::*)(bool&)>(&P::readBool), &P::writeBool);
    case T_BYTE: return number(std::int8_t(), &P::readByte, &P::writeByte);
    case T_I16: return number(std::int16_t(), &P::readI16, &P::writeI16);
    case T_I32: return number(std::int32_t(), &P::readI32, &P::writeI32);
    case T_I64: return number(std::int64_t(), &P::readI64, &P::writeI64);
    case T_DOUBLE: return number(double(), &P::readDouble, &P::writeDouble);
    case T_STRING: return number(std::string(), &P::readBinary, &P::writeBinary);
    case T_STRUCT: {
      std::string name;
      TType field;
      std::int16_t id;
      in.readStructBegin(name);
      out.writeStructBegin("");
      for (in.readFieldBegin(name, field, id); field != T_STOP; in.readFieldBegin(name, field, id)) {
        out.writeFieldBegin("", field, id);
        copy(in, out, field);
      }
      out.writeFieldStop();
      // Ending the structure restores the field id of the enclosing one. Without it the next outer
      // field would count its step from the last inner id.
      out.writeStructEnd();
      in.readStructEnd();
      return;
    }
    case T_MAP: {
      TType key, value;
      std::uint32_t count;
      in.readMapBegin(key, value, count);
      out.writeMapBegin(key, value, count);
      while (count--) copy(in, out, key), copy(in, out, value);
      return;
    }
    default: {
      // Sets end up here too: the compact format lays them out like lists, and the field header
      // written before has already told the two apart.
      TType element;
      std::uint32_t count;
      in.readListBegin(element, count);
      out.writeListBegin(element, count);
      while (count--) copy(in, out, element);
    }
  }
}

Bytes copied(Bytes bytes) {
  using apache::thrift::transport::TMemoryBuffer;
  // The buffer only refers to the bytes, which live as long as this function's parameter.
  const auto from = std::make_shared<TMemoryBuffer>(bytes.data(), std::uint32_t(bytes.size()));
  const auto to = std::make_shared<TMemoryBuffer>();
  TCompactProtocol in(from), out(to);
  copy(in, out, T_STRUCT);
  // Bytes left over would mean that the structure ended earlier for the library than for its
  // writer.
  EXPECT_EQ(from->available_read(), 0u);
  const auto all = to->getBufferAsString();
  return {all.begin(), all.end()};
}
}  // namespace library

std::vector<const ClassInfo*> structures() {
  auto all = ClassRegistry::all();
  // Types without a create function can not be built, and the others are no structures for the
  // cast in filled().
  std::erase_if(all, [](auto* type) { return !type->create || !type->is(classOf<Structure>()); });
  return all;
}

TEST(StructureBytes, AreThoseOfTheThriftLibrary) {
  for (auto* type : structures()) {
    const auto structure = filled(*type);
    const Bytes bytes = written(*structure);
    EXPECT_EQ(bytes, library::copied(bytes)) << type->name;
    const Shared<Structure> again = static_cast<Structure*>(type->create(*type));
    read(*again, bytes);
    // Writing again what was read shows that reading loses nothing.
    EXPECT_EQ(written(*again), bytes) << type->name;
  }
}

TEST(StructureBytes, GiveASetEachElementOnce) {
  const auto shapes = make<Shapes>();
  // 0x1a is field 1, a set; 0x36 announces three i64; 2, 4, 2 are 1, 2, 1 in zigzag form. The
  // second 1 is dropped and the order of arrival stays.
  read(*shapes, {0x1a, 0x36, 2, 4, 2, 0});
  EXPECT_EQ(shapes->get<"Numbers">()->items, (AnyList{std::int64_t(1), std::int64_t(2)}));
}

TEST(StructureBytes, SurviveDamage) {
  std::vector<const ClassInfo*> types;
  std::vector<Bytes> samples;
  for (const char* name : {"PlayerBaseInfo", "SCShowMailInfoMsg", "MapPointGroupArray", "FileVersionCRCArray"}) {
    types.push_back(ClassRegistry::find(name));
    samples.push_back(written(*filled(*types.back())));
  }
  EXPECT_EQ(mutate::failure(samples, [&](const Bytes& bytes) {
    // The length picks the type, so damaged bytes are also read as structures they were not
    // written for: 10 bytes go to types[2].
    const ClassInfo& type = *types[bytes.size() % types.size()];
    // The shared pointer owns the new structure before reading starts, so it is released even if
    // read throws.
    read(*Shared<Structure>(static_cast<Structure*>(type.create(type))), bytes);
  }), "");
}

}  // namespace
}  // namespace dance
