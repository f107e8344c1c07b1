/*
 * Checks the whole codec between messages and Lua tables, called from C++ and from scripts. Most
 * tests load one schema as set 2, then decode handmade bytes with decoded() or encode a Lua table
 * with encoded(), and compare texts. A message from the Thrift library must survive the way to a
 * table and back unchanged. Further tests cover damaged input, values that don't fit the schema,
 * packed texts, definition files and streams. The functions of the fixture build the tables and
 * note each call, so the order of calls can be checked too.
 */
#include "data/codec/thrift_read_write.h"

#include <thrift/protocol/TCompactProtocol.h>
#include <thrift/transport/TBufferTransports.h>

#include "data/codec/codec_fixture.h"
#include "engine/binding/lua_host.h"
#include "foundation/bytes/lzma_container.h"
#include "foundation/bytes/my_aes.h"
#include "foundation/text/base64.h"
#include "heard_log.h"
#include "mutate.h"
#include "temp_folder.h"

namespace dance {
namespace {

using enum ThriftType;

class ThriftReadWriteTest : public CodecTest {
 protected:
  static std::string decoded(std::string_view hex, const char* type = "M") {
    return show(ThriftReadWrite::DeserializeThrift(type, asText(fromHex(hex)), 2));
  }
  // The table is built by a script and stored in the global `value`, from where C++ picks it up. A
  // null result gives "none".
  static std::string encoded(const std::string& table, const char* type = "M") {
    lua("value = " + table);
    const auto bytes = ThriftReadWrite::SerializeThrift(LuaHost::Instance().Globals().Get<LuaTableRef>("value"), type, 2);
    return bytes ? toHex(*bytes) : "none";
  }
};

// No class Nowhere is defined, so Lost and LostOnes lead to a class that can't be found. Rows,
// Teams and Pages hold containers inside a container, for which a field has no place to name the
// innermost types. S refers to itself, which allows nesting to any depth.
const Schema schema = {{"M",
                        {{1, I32, "Id"},
                         {2, List, "Ids", "", Stop, I32},
                         {3, Struct, "Child", "S"},
                         {4, Bool, "Flag"},
                         {5, Byte, "Small"},
                         {6, I16, "Short"},
                         {7, I64, "Long"},
                         {8, Double, "Real"},
                         {9, String, "Text"},
                         {10, String, "Raw", "", Stop, Stop, true},
                         {11, List, "Children", "S", Stop, Struct},
                         {12, Map, "Names", "", I32, String},
                         {13, Map, "ByName", "S", String, Struct},
                         {14, Set, "Marks", "", Stop, I32},
                         {15, Struct, "Lost", "Nowhere"},
                         {16, List, "LostOnes", "Nowhere", Stop, Struct},
                         {17, List, "Rows", "", Stop, List},
                         {18, List, "Teams", "S", Stop, List},
                         {19, Map, "Pages", "", I32, Map}}},
                       {"S", {{1, Bool, "On"}, {2, Struct, "Next", "S"}}}};

TEST_F(ThriftReadWriteTest, CallsTheScriptsInOrder) {
  ThriftCodeSet::load(definitions(schema), 2);
  // 15 0E is field 1 with 7 in zigzag form, 19 25 a list of two integers in field 2, and 1C a
  // struct in field 3, whose 11 is a true bool. Tables are numbered as they are created, and each
  // is filled before it is set in its parent.
  EXPECT_EQ(decoded("15 0E 19 25 02 04 1C 11 00 00"), "{Child={On=true} Id=7 Ids={1 2}}");
  EXPECT_EQ(lua("return taken()"),
            "Init true; Struct 1 M 2; Set 1 Id 7; List 2; Add 2 1; Add 2 2; SetTable 1 Ids 2; Struct 3 S 2; Set 3 On true; "
            "SetTable 1 Child 3; Get 1; Clear");
  EXPECT_EQ(decoded("00"), "{}");
  EXPECT_EQ(lua("return taken()"), "Init true; Struct 1 M 2; Get 1; Clear");
}

/// Makes a message with every kind of field, written by the Thrift library itself.
Bytes writtenByLibrary() {
  using namespace apache::thrift::protocol;
  auto buffer = std::make_shared<apache::thrift::transport::TMemoryBuffer>();
  TCompactProtocol out(buffer);
  const auto field = [&](int id, TType type) { out.writeFieldBegin("", type, std::int16_t(id)); };
  // Writes a whole S with just On set. The field header or list header before it is up to the
  // caller.
  const auto child = [&](bool on) {
    out.writeStructBegin("");
    field(1, T_BOOL), out.writeBool(on);
    out.writeFieldStop(), out.writeStructEnd();
  };
  out.writeStructBegin("");
  field(1, T_I32), out.writeI32(-70000);
  field(2, T_LIST), out.writeListBegin(T_I32, 20);
  for (int i = 0; i < 20; ++i) out.writeI32(i * i);
  field(3, T_STRUCT), child(true);
  field(4, T_BOOL), out.writeBool(false);
  field(5, T_BYTE), out.writeByte(-1);
  field(6, T_I16), out.writeI16(-32768);
  field(7, T_I64), out.writeI64(INT64_MIN);
  field(8, T_DOUBLE), out.writeDouble(-2.5);
  field(9, T_STRING), out.writeString("Đêm");
  // The length is given because the text has a zero byte in the middle, which would otherwise end
  // it.
  field(10, T_STRING), out.writeBinary(std::string("a\0b", 3));
  field(11, T_LIST), out.writeListBegin(T_STRUCT, 2), child(true), child(false);
  field(12, T_MAP), out.writeMapBegin(T_I32, T_STRING, 2);
  out.writeI32(9), out.writeString("nine"), out.writeI32(-1), out.writeString("");
  field(13, T_MAP), out.writeMapBegin(T_STRING, T_STRUCT, 1), out.writeString("x"), child(true);
  out.writeFieldStop();
  const std::string bytes = buffer->getBufferAsString();
  return {bytes.begin(), bytes.end()};
}

TEST_F(ThriftReadWriteTest, AgreesWithTheLibrary) {
  ThriftCodeSet::load(definitions(schema), 2);
  const Bytes original = writtenByLibrary();
  const auto table = ThriftReadWrite::DeserializeThrift("M", asText(original), 2);
  // Ids looks shuffled because show sorts positions as text: 1, 10, 11 and so on up to 19, then 2,
  // 20, 3.
  EXPECT_EQ(show(table),
            "{ByName={x={On=true}} Child={On=true} Children={{On=true} {On=false}} Flag=false Id=-70000 "
            "Ids={0 81 100 121 144 169 196 225 256 289 324 1 361 4 9 16 25 36 49 64} Long=-9223372036854775808 "
            "Names={-1=\"\" 9=\"nine\"} Raw=\"a\\0b\" Real=-2.5 Short=-32768 Small=-1 Text=\"Đêm\"}");
  // The map Names only comes back with 9 before -1 because the decoder noted that order in `keys`.
  EXPECT_EQ(toHex(*ThriftReadWrite::SerializeThrift(table, "M", 2)), toHex(original));
}

TEST_F(ThriftReadWriteTest, SurvivesDamage) {
  ThriftCodeSet::load(definitions(schema), 2);
  // Without the list `calls` nothing is noted, so it can't grow over the many decodes below.
  lua("calls = nil");
  const Bytes message = writtenByLibrary();
  const auto read = [&](const Bytes& bytes) { return ThriftReadWrite::DeserializeThrift("M", asText(bytes), 2); };
  // An exception is a fair answer to damaged bytes. What counts is that the decoder gets through
  // and leaves nothing behind that spoils the next message.
  EXPECT_EQ(mutate::failure({message}, [&](const Bytes& bytes) {
    try {
      read(bytes);
    } catch (const std::exception&) {
    }
    if (read({0x15, 0x0E, 0}).Get<int>("Id") != 7) std::abort();  // a good message still arrives afterwards
  }), "");
  // Here the definitions are damaged and the message is good. The set is cleared each time, so no
  // class from an earlier round fills a gap.
  EXPECT_EQ(mutate::failure({definitions(schema)}, [&](const Bytes& bytes) {
    ThriftCodeSet::clear();
    ThriftCodeSet::load(bytes, 2);
    ThriftReadWrite::SerializeThrift(read(message), "M", 2);
  }), "");
}

TEST_F(ThriftReadWriteTest, SkipsWhatDoesNotFitTheSchema) {
  ThriftCodeSet::load(definitions(schema), 2);
  // A field that doesn't fit must still be read to its exact end, or the next one would start at
  // the wrong byte. That is why several cases put Flag behind it: in 16 02 31, field 1 comes as a
  // 64-bit integer and is skipped, then 31 steps on by 3 to field 4 and is true. A list or map of
  // the right kind whose contents can't be used still arrives, but empty.
  const struct {
    const char *what, *bytes, *table;
  } cases[] = {
      {"an unknown field", "05 3C 0A 01 08 00", "{Flag=true}"},
      {"a list that comes as a set", "2A 25 02 04 00", "{Ids={1 2}}"},
      {"a map that comes as a set", "CA 15 02 00", "{Names={1}}"},
      {"a set that comes as a list", "E9 25 02 04 00", "{}"},
      {"a wider integer", "16 02 31 00", "{Flag=true}"},
      {"a map with keys that no table has", "CB 01 78 00 00 00 00 00 00 00 00 01 41 00", "{Names={}}"},
      {"a structure of an unknown class", "FC 11 00 00", "{}"},
      {"structures of an unknown class", "09 20 1C 00 01 08 00", "{Flag=true LostOnes={}}"},
  };
  for (auto& c : cases) EXPECT_EQ(decoded(c.bytes), c.table) << c.what;
}

TEST_F(ThriftReadWriteTest, SendsWhatFits) {
  ThriftCodeSet::load(definitions(schema), 2);
  // A number or boolean field with an unfitting value is sent as 0 or false, while a text, struct
  // or container is left out. Elements that don't fit are dropped and the count follows: {1, nil,
  // 3} is sent as two integers. A map sends what `keys` lists, in that order, so {2, 1, 9} gives 2
  // and 1, as 9 has no value, and an entry missing from `keys` isn't sent. Values found through a
  // metatable count as well.
  const struct {
    const char *table, *bytes;
  } cases[] = {
      {"{}", "00"},
      {"{Id = 7}", "15 0E 00"},
      {"{Flag = false}", "42 00"},
      {"{Real = 5}", "87 00 00 00 00 00 00 14 40 00"},
      {"{Id = 10 / 2}", "15 0A 00"},
      {"{Id = 3000000000}", "15 00 00"},
      {"{Small = 200}", "53 00 00"},
      {"{Id = '12'}", "15 00 00"},
      {"{Text = 5, Marks = {1}, Child = 1}", "00"},
      {"{ID = 7, Flag = 1}", "42 00"},
      {"setmetatable({TEXT = 'a'}, {__index = {Id = 0}})", "15 00 00"},
      {"{Ids = {10, 20, 30, n = 3}}", "29 35 14 28 3C 00"},
      {"{Ids = {1, nil, 3}}", "29 25 02 06 00"},
      {"{Children = {{On = true}, 5, {}}}", "B9 2C 11 00 00 00"},
      {"{LostOnes = {{}, {}}}", "09 20 0C 00"},
      {"{Names = {[1] = 'a'}}", "CB 00 00"},
      {"{Names = {keys = {2, 1, 9}, [1] = 'a', [2] = 'b', [3] = 'c'}}", "CB 02 58 04 01 62 02 01 61 00"},
      {"setmetatable({}, {__index = {Id = 7}})", "15 0E 00"},
      {"{Id = 7, Rows = {{1, 2}, {3}}}", "15 0E 00"},
      {"{Id = 7, Teams = {{{On = true}}}}", "15 0E 00"},
      {"{Id = 7, Pages = {keys = {1}, [1] = {keys = {2}, [2] = 3}}}", "15 0E 00"},
  };
  // Has to exist before the encoding starts, since the messages checked afterwards are heard
  // during it.
  HeardLog log;
  for (auto& c : cases) EXPECT_EQ(encoded(c.table), c.bytes) << c.table;
  for (auto* line :
       {"The field Rows of M has containers in a container", "The field Teams of M has containers in a container",
        "The field Pages of M has containers in a container", "The field Id of M is sent as 0",
        "The field Flag of M is sent as false: it takes a boolean", "The field Text of M leaves out a number: it takes a text",
        "M has no field ID, so it isn't sent", "M has no field TEXT, so it isn't sent"})
    EXPECT_TRUE(log.has(line)) << line << "\n" << log.lines;
  EXPECT_EQ(encoded("{}", "Nowhere"), "none");
  // s is its own Next, so following it would never end. The encoder has to stop with an error
  // instead.
  EXPECT_THROW(encoded("(function() local s = {} s.Next = s return {Child = s} end)()"), ProtocolError) << "a table inside itself";
}

TEST_F(ThriftReadWriteTest, ServesScripts) {
  ThriftCodeSet::load(definitions(schema), 2);
  // The cases share one VM and build on each other. The failed decode comes after taken() has
  // emptied the list, and the case after it reads the calls it left. The last case removes a
  // function for good, so it has to stay last. The numbers after the set are a start and a length;
  // in SerializeThrift the 4 puts four zero bytes in front.
  const struct {
    const char *code, *want;
  } cases[] = {
      {"return show(ThriftReadWrite.DeserializeThrift('M', '\\x15\\x0E\\0', 2))", "{Id=7}"},
      {"return show(ThriftReadWrite.DeserializeThrift('M', '..\\x15\\x0E\\0..', 2, 2, 3))", "{Id=7}"},
      {"return ThriftReadWrite.DeserializeThrift('M', '..\\x15\\x0E\\0', 2, 2)", "nil"},  // the whole text's length is too long
      {"return ThriftReadWrite.DeserializeThrift('M', '', 2), ThriftReadWrite.DeserializeThrift('N', '\\0', 2)", "nil nil"},
      {"return ThriftReadWrite.DeserializeThrift('M', '\\0', 1)", "nil"},
      {"return (ThriftReadWrite.SerializeThrift({Id = 7}, 'M', ThriftReadWrite.EThriftStructType.Message, 4):gsub('.', function(c) return c:byte() .. ' ' end))", "0 0 0 0 21 14 0 "},
      {"taken() return pcall(ThriftReadWrite.DeserializeThrift, 'M', '\\x15', 2)", "false compact protocol: the data ends early"},
      {"return taken()", "Init true; Struct 1 M 2; Clear"},  // the scripts' list is cleared after a failure too
      {"SetThriftTableValue = nil ThriftReadWrite.StaticInit() return (pcall(ThriftReadWrite.DeserializeThrift, 'M', '\\x15\\x0E\\0', 2))",
       "false"},
  };
  for (auto& c : cases) EXPECT_EQ(lua(c.code), c.want) << c.code;
}

TEST_F(ThriftReadWriteTest, ReadsTexts) {
  ThriftCodeSet::load(definitions(schema), 2);
  // A compact text joins pieces of the form key@message with '_', and FQ4A stands for {Id=7}.
  // Spaces around a key are allowed, and a piece without a usable key doesn't keep the later ones
  // from being read. An empty message keeps its key with nil, but a repeated key or a broken
  // message fails the whole text.
  const struct {
    const char *content, *tables;
  } cases[] = {
      {"3@FQ4A_7@FRAA", "3={Id=7} 7={Id=8}"},
      {"0@FQ4A__-1@FQ4A_x@FQ4A_FQ4A_@FQ4A_ 2 @FQ4A_", "2={Id=7}"},
      {"4@", "4=nil"},
      {"1@FQ4A_1@FQ4A", "failed"},
      {"1@FQ4", "failed"},
  };
  for (auto& c : cases) {
    // Packs in the order that the decoder undoes: LZMA inside, Base64 outside.
    setGlobal("packed", toBase64(asText(lzma_container::pack(asBytes(c.content)))));
    EXPECT_EQ(lua(R"(
      local good, tables = pcall(ThriftReadWrite.DeserializeThrift_CompactString, 'M', packed, 2)
      if not good then return 'failed' end
      local out = {}
      for _, key in ipairs{1, 2, 3, 4, 7} do
        if tables:ContainsKey(key) then out[#out + 1] = key .. '=' .. show(tables:get_Item(key)) end
      end
      return table.concat(out, ' '))"), c.tables) << c.content;
  }
  // Base64 alone is enough for the first function. The second also expects the container, so the
  // same text fails there.
  EXPECT_EQ(lua("return show(ThriftReadWrite.DeserializeThrift_Base64String('M', 'FQ4A', 2)), "
                "pcall(ThriftReadWrite.DeserializeThrift_CompactString, 'M', 'FQ4A', 2)"),
            "{Id=7} false a compact text holds no LZMA container");
}

TEST_F(ThriftReadWriteTest, LoadsDefinitionFiles) {
  const Bytes packed = lzma_container::pack(definitions(schema));
  // The enciphered content is as long as the packed one, so the buffer gets the same size.
  Bytes file(packed.size());
  MyAes::get_Instance()->Encode(packed, int(packed.size()), file, 8);
  const TempFolder folder;
  replaceFile(folder / "messages.def", file);
  EXPECT_EQ(ThriftReadWrite::AddThriftDefFilePath(folder / "messages.def", 2), 0);
  EXPECT_EQ(decoded("15 0E 00"), "{Id=7}");
  // The result is 0 here as well although no set 1 comes about, so 0 alone doesn't prove that
  // definitions were loaded.
  EXPECT_EQ(ThriftReadWrite::AddThriftDefFile(packed, 1), 0);
  EXPECT_EQ(ThriftCodeSet::of(1), nullptr) << "not enciphered";
}

TEST_F(ThriftReadWriteTest, HandsTheTablesNumberToACallback) {
  ThriftCodeSet::load(definitions(schema), 2);
  const auto stream = make<MemoryStream>(fromHex("AA AA 15 0E 00"));
  // Reading starts at the stream's position, so the two bytes AA before it don't count.
  stream->set_Position(2);
  int root = 0;
  // The callback takes the place of the Get call and receives the table's number. It must run
  // before Clear, after which the number leads to nothing.
  ThriftReadWrite::DeserializeThrift("M", stream, 2, 3, [&](int id) { root = id, lua("calls[#calls + 1] = 'callback'"); });
  EXPECT_EQ(root, 1);
  EXPECT_EQ(lua("return taken()"), "Init true; Struct 1 M 2; Set 1 Id 7; callback; Clear");
  // The stream holds five bytes, so four from position 2 would pass its end. The callback must
  // then not run at all.
  ThriftReadWrite::DeserializeThrift("M", stream, 2, 4, [&](int) { FAIL() << "more than there is"; });
}

}  // namespace
}  // namespace dance
