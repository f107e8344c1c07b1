// Thrift structures without compiled classes: schemas that the scripts load say how to turn bytes into script tables and back.
// Schema set 1 is for data tables and stored data, set 2 for the messages of the game server.
#pragma once
#include "engine/asset.h"
#include "engine/binding/map.h"
#include "foundation/bytes/streams.h"

namespace dance {

class ThriftReadWrite {
  CLASS(ThriftReadWrite, void)
 public:
  NESTED_ENUM(ThriftReadWrite, EThriftStructType, Loader = 1, Message = 2)

  /// Adds the classes of an encrypted and compressed definition file. Always returns 0; a damaged file is only logged.
  static int AddThriftDefFile(const Bytes& pFileBuf, int thriftType);
  static int AddThriftDefFilePath(std::string path, int thriftType);

  /// Binds the script functions that build tables. Has to be called again whenever those change.
  static void StaticInit();

  /// Null for an unknown class, and for a range that is empty or goes beyond the bytes. A missing length stands for all of the
  /// bytes, not for the rest, so with a start above 0 the range is always too long. Malformed bytes throw.
  static LuaTableRef DeserializeThrift(std::string_view szClassName, std::string_view szBuf, int thriftType,
                                       int iBufStart, int iBufLen);
  static LuaTableRef DeserializeThrift(std::string_view szClassName, std::string_view szBuf, int thriftType,
                                       int iBufStart) {
    return DeserializeThrift(szClassName, szBuf, thriftType, iBufStart, -1);
  }
  static LuaTableRef DeserializeThrift(std::string_view szClassName, std::string_view szBuf, int thriftType) {
    return DeserializeThrift(szClassName, szBuf, thriftType, -1, -1);
  }
  /// Decodes `iDataLen` bytes from the stream's position on, and calls back with the root table's number, which scripts know
  /// only during that call. There is no call for an unknown class, or when the stream is too short.
  static void DeserializeThrift(std::string_view szClassName, Shared<MemoryStream> bufStream, int thriftType,
                                int iDataLen, Callback<void(int)> luaTableIdCB);

  static LuaTableRef DeserializeThrift_Base64String(std::string_view szClassName, std::string_view szBuf, int thriftType);
  /// Decodes several numbered structures from one text: the Base64 of an LZMA container, whose entries are a number, "@" and
  /// the structure's Base64, with "_" between them. Entries without a number above 0 are skipped.
  static Shared<Map> DeserializeThrift_CompactString(std::string_view szClassName, std::string_view szBuf,
                                                     int thriftType);

  /// Writes the table as bytes, after `iBufAddStartSize` zeros as room for a header. Null without a table or a known class.
  static std::optional<Bytes> SerializeThrift(LuaTableRef LTable, std::string_view szClassName, int thriftType,
                                              int iBufAddStartSize = 0);

  /// Writes data of set 1 as the source of a script that builds its table. False for an unknown class, or without data.
  static bool EditorDeserializeThrift_Loader(std::string_view szClassName, std::optional<Bytes> bData,
                                             std::string szExportLuaFile, bool bWriteReturnClass = true);

  // Decoding on worker threads, see read_thread.h.
  class ThriftThreadInfo;
  class ThriftTableValue;
  class ThriftVarValue;
  static void InitReadThread();
  static void ClearReadThread();
  static void DeserializeThrift_Loader(std::string szClassName, TextAsset* txtAsset, int thriftType);
  /// Takes the oldest job off the list and returns its table, or null while that job isn't done. A job that couldn't be decoded
  /// gives an empty table.
  static LuaTableRef GetFirstFinishDeserialize();
  static bool DoDeserializeThread(Shared<ThriftThreadInfo> pInfo);
  /// Gives waiting jobs to idle workers.
  static void CheckStartNewDeserialize();

 private:
  static const Shared<List<Shared<ThriftThreadInfo>>> m_listThriftThreadInfo;  // jobs, the oldest first
};

}  // namespace dance
