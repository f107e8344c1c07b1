// Gives scripts access to their data tables. Each loaded table has a number, and its rows are returned as script tables.
#pragma once
#include "data/tables/txt_data_formatter.h"
#include "luahost/lua_behaviour.h"

namespace dance {

class ClientDataLoader : public LuaBehaviour {
  CLASS(ClientDataLoader, LuaBehaviour)
 public:
  ClientDataLoader() { HOTFIX_NEW(); }

  /// Loads a pack of rows of the schema class. Always returns a new number, and sets `chunkTable` to the table that the pack's
  /// script chunk returns.
  static int LoadTxtFormatterData(std::string className, std::string_view pack, Out<LuaTableRef> chunkTable);
  /// Loads a pack that SetTxtReadData has stored, in the same way. Returns 0 for an index beyond the last one.
  static int LoadTxtFormatterData1(std::string className, int index, Out<LuaTableRef> chunkTable);
  /// Returns a row, which is decoded again with each call; null when there is none.
  static LuaTableRef GetFormatTxtLuaData(int classId, std::uint32_t rowId);
  static LuaTableRef GetFormatTxtLuaData2(int classId, std::string key);

  /// Stores packs for LoadTxtFormatterData1, and returns the index of each by its name.
  static Shared<Map> SetTxtReadData(Shared<Map> packs);
  static void ClearTxtReadData();
  /// Closes all tables. From then on, no row is found.
  static void CloseAllTxtFormatterStream();

 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "ClientDataLoader"; }

 private:
  static TxtDataFormatter* formatter(int classId);

  inline static int m_iClassIdCounter = 0;
  inline static const Shared<Map> m_dicAllTxtFormatter = make<Map>();  // by number
  inline static const Shared<List<std::string>> m_listTxtReadData = make<List<std::string>>();
};

}  // namespace dance
