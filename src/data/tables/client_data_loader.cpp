/*
 * Loads packs of encoded table rows, and decodes single rows when a script asks for them.
 * SetTxtReadData takes in the packs and returns their indexes, LoadTxtFormatterData1 loads one of
 * them by index, and the class id it returns selects the table in later row lookups.
 * LoadTxtFormatterData does the same for a pack passed directly.
 */
#include "data/tables/client_data_loader.h"

#include "data/codec/thrift_read_write.h"
#include "data/tables/chunk_fence.h"
#include "engine/binding/lua_host.h"
#include "engine/next_number.h"
#include "foundation/text/replace.h"

namespace dance {

namespace {

// An absent row gives an empty reference, just as an unknown class id does, so the caller can't
// tell the two apart.
LuaTableRef decoded(TxtDataFormatter& table, const std::optional<std::string>& row) {
  constexpr int set = int(ThriftReadWrite::EThriftStructType::Loader);
  return row ? ThriftReadWrite::DeserializeThrift(table.GetDataClassName(), *row, set) : LuaTableRef();
}

}  // namespace

int ClientDataLoader::LoadTxtFormatterData(std::string className, std::string_view pack, Out<LuaTableRef> chunkTable) {
  HOTFIX_STATIC(LoadTxtFormatterData, className, pack, chunkTable);
  const int classId = m_iClassIdCounter = nextNumber(m_iClassIdCounter);
  const auto table = make<TxtDataFormatter>();
  // The table is registered before its pack is read, so it stays under its id even if the class
  // name is empty or the chunk throws.
  m_dicAllTxtFormatter->set_Item(classId, table);
  table->SetDataClassName(className);
  // Cleared first, so that the caller never sees an older table when there is no chunk or it
  // fails.
  chunkTable.value = {};
  const auto chunk = className.empty() ? std::nullopt : table->Read(pack);
  if (chunk && !chunk->empty()) {
    try {
      const auto results = LuaHost::Instance().RunChunk(*chunk, "chunk", fencedGlobals());
      // Only the first result counts, and it is ignored if it is not a table.
      if (const auto* made = results.empty() ? nullptr : results.front().exactly<LuaTableRef>()) chunkTable.value = *made;
    } catch (const ScriptError&) {
      engine_log::warning("The script of the table " + className + " fails. Such a script has no " +
                          "require, load, os, io, debug, _G or Host");
      throw;
    }
  }
  return classId;
}

int ClientDataLoader::LoadTxtFormatterData1(std::string className, int index, Out<LuaTableRef> chunkTable) {
  HOTFIX_STATIC(LoadTxtFormatterData1, className, index, chunkTable);
  chunkTable.value = {};
  // With three packs, index 3 returns 0 and registers no table.
  if (index >= m_listTxtReadData->get_Count()) return 0;
  return LoadTxtFormatterData(std::move(className), m_listTxtReadData->get_Item(index), chunkTable);
}

// Callers must check for null before they use the result.
TxtDataFormatter* ClientDataLoader::formatter(int classId) {
  return m_dicAllTxtFormatter->find(classId).object<TxtDataFormatter>();
}

LuaTableRef ClientDataLoader::GetFormatTxtLuaData(int classId, std::uint32_t rowId) {
  HOTFIX_STATIC(GetFormatTxtLuaData, classId, rowId);
  TxtDataFormatter* table = formatter(classId);
  int start = 0, length = 0;
  return table ? decoded(*table, table->GetDataBytes(rowId, start, length)) : LuaTableRef();
}

LuaTableRef ClientDataLoader::GetFormatTxtLuaData2(int classId, std::string key) {
  HOTFIX_STATIC(GetFormatTxtLuaData2, classId, key);
  TxtDataFormatter* table = formatter(classId);
  if (!table) return {};
  int start = 0, length = 0;
  auto row = table->GetDataBytes(key, start, length);
  // In the keys of tables, a line break is written out as \n.
  if (!row && key.find('\n') != key.npos) row = table->GetDataBytes(replaced<char>(key, "\n", "\\n"), start, length);
  return decoded(*table, row);
}

Shared<Map> ClientDataLoader::SetTxtReadData(Shared<Map> packs) {
  HOTFIX_STATIC(SetTxtReadData, packs);
  // Indexes start from 0 again, so those from an earlier call no longer hold. Null `packs` leaves
  // the list empty.
  m_listTxtReadData->Clear();
  const auto indexes = make<Map>();
  if (packs)
    for (auto& [name, pack] : packs->items) {
      // The count before adding is the place that the pack is about to take: the first gets 0, the
      // second 1.
      indexes->items[name] = m_listTxtReadData->get_Count();
      m_listTxtReadData->Add(pack.as<std::string>());
    }
  return indexes;
}

void ClientDataLoader::ClearTxtReadData() {
  HOTFIX_STATIC(ClearTxtReadData);
  // Indexes from SetTxtReadData are void after this, and loading by them returns 0.
  m_listTxtReadData->Clear();
}

void ClientDataLoader::CloseAllTxtFormatterStream() {
  HOTFIX_STATIC(CloseAllTxtFormatterStream);
  // The tables stay registered under their ids; only their streams are closed.
  for (auto& [id, table] : m_dicAllTxtFormatter->items)
    if (auto* formatter = table.object<TxtDataFormatter>()) formatter->CloseDataStream();
}

MEMBERS(ClientDataLoader) {
  return {METHOD(LoadTxtFormatterData), METHOD(LoadTxtFormatterData1), METHOD(GetFormatTxtLuaData),
          METHOD(GetFormatTxtLuaData2), METHOD(SetTxtReadData), METHOD(ClearTxtReadData), METHOD(CloseAllTxtFormatterStream),
          HIDDEN(GetLuaScript), BASE_CALL(GetLuaScript), HIDDEN_FIELD(m_iClassIdCounter), HIDDEN_FIELD(m_dicAllTxtFormatter),
          HIDDEN_FIELD(m_listTxtReadData), HOST_CONSTRUCTOR};
}

}  // namespace dance
