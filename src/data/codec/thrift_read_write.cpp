/*
 * Loads schemas and uses them to turn bytes into script tables and tables into bytes. Decoding
 * needs the definitions of the set to be loaded and, for script tables, StaticInit to have run.
 * The Base64 and compact variants unpack their text and end in the plain decoder, which lets a
 * SchemaReader feed a TableBuilder. Encoding goes the other way through a TableWriter, and the
 * editor's export feeds the same reader into a LuaSource instead.
 */
#include "data/codec/thrift_read_write.h"

#include "data/codec/lua_source.h"
#include "data/codec/read_thread.h"
#include "data/codec/table_builder.h"
#include "data/codec/table_writer.h"
#include "engine/binding/fixed_methods.h"
#include "engine/binding/protect.h"
#include "engine/log.h"
#include "foundation/bytes/file_io.h"
#include "foundation/bytes/my_aes.h"
#include "foundation/bytes/seven_zip_utility.h"
#include "foundation/text/base64.h"
#include "foundation/text/parse.h"

namespace dance {

namespace {

/// Builds the tables, and calls `use(tables, root)` while scripts still know them by their numbers.
template <class Use>
void decode(const ThriftCodeClass& type, std::span<const std::uint8_t> bytes, int thriftType, const Use& use) {
  // As an argument, readStruct runs to its end before `use` is entered, and build clears the
  // tables only after that. So `use` gets a complete root, whose number is 1 because each builder
  // counts afresh.
  TableBuilder::build(thriftType,
                      [&](TableBuilder& tables) { use(tables, SchemaReader(bytes, tables).readStruct({}, type)); });
}

constexpr int cipherStep = 8;

}  // namespace

int ThriftReadWrite::AddThriftDefFile(const Bytes& pFileBuf, int thriftType) {
  HOTFIX_STATIC(AddThriftDefFile, pFileBuf, thriftType);
  if (pFileBuf.empty()) return 0;
  const int size = int(pFileBuf.size());
  Bytes plain(pFileBuf.size());
  // The order matters: the bytes are decrypted first, and the result is the container that gets
  // decompressed.
  MyAes::get_Instance()->Decode(pFileBuf, size, plain, cipherStep);
  const auto content = SevenZipUtility::get_Instance()->DecompressData(plain, 0, size);
  if (!content || !ThriftCodeSet::load(*content, thriftType))
    engine_log::warning("These bytes are no schema definitions");
  return 0;
}

int ThriftReadWrite::AddThriftDefFilePath(std::string path, int thriftType) {
  HOTFIX_STATIC(AddThriftDefFilePath, path, thriftType);
  const auto file = FileIO::get_Instance()->ReadFromFile(path);
  // A file that can't be read gives 0 as well, without a warning from here.
  return file ? AddThriftDefFile(*file, thriftType) : 0;
}

void ThriftReadWrite::StaticInit() {
  HOTFIX_STATIC(StaticInit);
  TableBuilder::bind();
}

LuaTableRef ThriftReadWrite::DeserializeThrift(std::string_view szClassName, std::string_view szBuf, int thriftType,
                                               int iBufStart, int iBufLen) {
  HOTFIX_STATIC(DeserializeThrift, szClassName, szBuf, thriftType, iBufStart, iBufLen);
  const std::size_t start = iBufStart < 0 ? 0 : std::size_t(iBufStart);
  const std::size_t length = iBufLen < 0 ? szBuf.size() : std::size_t(iBufLen);
  // The start is compared before the subtraction, which is unsigned: with 10 bytes and a start of
  // 12, 10 - 12 would wrap to a huge number and let the range pass.
  if (!length || start > szBuf.size() || length > szBuf.size() - start) return {};
  const auto set = ThriftCodeSet::of(thriftType);
  const ThriftCodeClass* type = set ? set->find(szClassName) : nullptr;
  if (!type) return {};
  LuaTableRef made;
  // The table is fetched inside the callback because its number means nothing once the builder has
  // cleared. The reference then keeps the table alive.
  decode(*type, asBytes(szBuf.substr(start, length)), thriftType,
         [&](TableBuilder& tables, int root) { made = tables.get(root); });
  return made;
}

void ThriftReadWrite::DeserializeThrift(std::string_view szClassName, Shared<MemoryStream> bufStream, int thriftType,
                                        int iDataLen, Callback<void(int)> luaTableIdCB) {
  HOTFIX_STATIC(DeserializeThrift, szClassName, bufStream, thriftType, iDataLen, luaTableIdCB);
  // Without a callback nothing is decoded, as the root's number would reach nobody. A length of 0
  // is let through here, unlike in the overload for a range of bytes.
  if (!bufStream || !luaTableIdCB || iDataLen < 0 || bufStream->rest().size() < std::size_t(iDataLen)) return;
  const auto set = ThriftCodeSet::of(thriftType);
  if (const ThriftCodeClass* type = set ? set->find(szClassName) : nullptr)
    decode(*type, bufStream->rest().first(std::size_t(iDataLen)), thriftType,
           [&](TableBuilder&, int root) { luaTableIdCB(root); });
}

LuaTableRef ThriftReadWrite::DeserializeThrift_Base64String(std::string_view szClassName, std::string_view szBuf,
                                                            int thriftType) {
  HOTFIX_STATIC(DeserializeThrift_Base64String, szClassName, szBuf, thriftType);
  // The decoded bytes are a temporary that lives until the call returns, which is long enough,
  // since strings are copied into the VM. Text that decodes to nothing gives null.
  return DeserializeThrift(szClassName, asText(fromBase64(szBuf)), thriftType);
}

Shared<Map> ThriftReadWrite::DeserializeThrift_CompactString(std::string_view szClassName, std::string_view szBuf,
                                                             int thriftType) {
  HOTFIX_STATIC(DeserializeThrift_CompactString, szClassName, szBuf, thriftType);
  const Bytes packed = fromBase64(szBuf);
  const auto content = SevenZipUtility::get_Instance()->DecompressData(packed, 0, int(packed.size()));
  if (!content) throw std::invalid_argument("a compact text holds no LZMA container");
  const auto tables = make<Map>();
  for (std::string_view rest = asText(*content); !rest.empty();) {
    const auto entry = rest.substr(0, rest.find('_'));
    // The last entry has no "_" after it, so the step is limited to what is left. "7@QUJD_9@QUJE"
    // gives "7@QUJD" and leaves "9@QUJE". Neither "_" nor "@" belongs to the standard Base64
    // alphabet, so a structure's text is not cut.
    rest.remove_prefix(std::min(entry.size() + 1, rest.size()));
    // Without an "@" this is the entry's size, which the test below takes as a reason to skip it.
    const auto sign = std::min(entry.find('@'), entry.size());
    const std::int64_t key = parseInteger<int>(entry.substr(0, sign)).value_or(0);
    if (key <= 0 || sign == entry.size()) continue;
    const auto table = DeserializeThrift_Base64String(szClassName, entry.substr(sign + 1), thriftType);
    // A repeated key discards the whole result instead of replacing the earlier table. For an
    // unknown class the key is still added, with a null table.
    if (!tables->items.try_emplace(key, table).second)
      throw std::invalid_argument("a compact text has the key " + std::to_string(key) + " twice");
  }
  return tables;
}

std::optional<Bytes> ThriftReadWrite::SerializeThrift(LuaTableRef LTable, std::string_view szClassName, int thriftType,
                                                      int iBufAddStartSize) {
  HOTFIX_STATIC(SerializeThrift, LTable, szClassName, thriftType, iBufAddStartSize);
  const auto set = ThriftCodeSet::of(thriftType);
  const ThriftCodeClass* type = set ? set->find(szClassName) : nullptr;
  if (!LTable || !type) return std::nullopt;
  CompactWriter out;
  out.reserve(std::size_t(std::max(iBufAddStartSize, 0)));
  vm::protect([&](lua_State* L) {
    // The table has to be pushed before the writer is made. It then lies at index 1, which
    // writeStruct is given, and the writer's table of names stays above it at 2.
    LTable.push(L);
    TableWriter(L, out).writeStruct(*type, 1);
  });
  return out.take();
}

bool ThriftReadWrite::EditorDeserializeThrift_Loader(std::string_view szClassName, std::optional<Bytes> bData,
                                                     std::string szExportLuaFile, bool bWriteReturnClass) {
  HOTFIX_STATIC(EditorDeserializeThrift_Loader, szClassName, bData, szExportLuaFile, bWriteReturnClass);
  const auto set = ThriftCodeSet::of(int(EThriftStructType::Loader));
  const ThriftCodeClass* type = set ? set->find(szClassName) : nullptr;
  if (!type || !bData) return false;
  LuaSource source;
  SchemaReader(*bData, source).readStruct({}, *type);
  // The file is replaced only after all the data has been read, so malformed bytes, which throw,
  // leave the old file as it was.
  replaceFile(szExportLuaFile, asBytes(source.module(bWriteReturnClass)));
  return true;
}

FACADE(ThriftReadWrite) {
  const auto fixed = {"ReadInt16", "GetThriftCodeClass_Thread", "CreateThriftClass", "CreateThriftList",
                      "CreateThriftMap", "ReadClass", "ReadListValue", "ReadMapValue", "ReadOneSimpleValue",
                      "WriteClass", "WriteListValue", "WriteMapValue", "WriteOneSimpleValue",
                      "GetNeedWriteValueToList", "ToBool", "ToSByte", "ToShort", "ToInt", "ToLong",
                      "ToDouble", "ToString", "ReadClass_Thread", "ReadListValue_Thread",
                      "ReadMapValue_Thread", "ReadOneSimpleValue_Thread", "ApplyTableValueToLua",
                      "ApplyOneSimpleValueToLua", "WriteTableValueToLua", "WriteOneSimpleValueToLua"};
  // DeserializeThrift is listed once for each set of parameter types, because its name alone
  // doesn't say which overload is meant; a new overload needs its own entry. The 0 and true repeat
  // default arguments from the header, so change both places together.
  return withFixed(
      fixed,
      {HOST_CONSTRUCTOR, METHOD(AddThriftDefFile), METHOD(AddThriftDefFilePath), METHOD(StaticInit),
       OVERLOAD(DeserializeThrift, std::string_view, std::string_view, int),
       OVERLOAD(DeserializeThrift, std::string_view, std::string_view, int, int),
       OVERLOAD(DeserializeThrift, std::string_view, std::string_view, int, int, int),
       OVERLOAD(DeserializeThrift, std::string_view, Shared<MemoryStream>, int, int, Callback<void(int)>),
       METHOD(SerializeThrift, 0), METHOD(EditorDeserializeThrift_Loader, true),
       METHOD(DeserializeThrift_Base64String), METHOD(DeserializeThrift_CompactString),
       METHOD(InitReadThread), METHOD(ClearReadThread), METHOD(DeserializeThrift_Loader),
       METHOD(GetFirstFinishDeserialize), METHOD(DoDeserializeThread), HIDDEN(CheckStartNewDeserialize),
       HIDDEN_FIELD(m_listThriftThreadInfo)});
}

}  // namespace dance
