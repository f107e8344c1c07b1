// Thrift structures without compiled classes: bytes become script tables and tables become bytes by schemas that the
// scripts load. Set 1 holds data tables and stored data, set 2 the messages of the game server.
#pragma once
#include "engine/asset.h"
#include "engine/binding/map.h"
#include "foundation/bytes/streams.h"

namespace dance {

class ThriftReadWrite {
  CLASS(ThriftReadWrite, void)
 public:
  NESTED_ENUM(ThriftReadWrite, EThriftStructType, Loader = 1, Message = 2)

  /// Adds the classes of an enciphered and packed definition file. Always 0; what is wrong with the file is logged.
  static int AddThriftDefFile(const Bytes& pFileBuf, int thriftType);
  static int AddThriftDefFilePath(std::string path, int thriftType);

  /// Binds the scripts' functions that build tables; again whenever they change.
  static void StaticInit();

  /// Null for an unknown class and for a range that the bytes do not have. A missing length means all of the bytes,
  /// also behind a start. Malformed bytes throw.
  static LuaTableRef DeserializeThrift(std::string_view szClassName, std::string_view szBuf, int thriftType,
                                       int iBufStart, int iBufLen);
  static LuaTableRef DeserializeThrift(std::string_view szClassName, std::string_view szBuf, int thriftType,
                                       int iBufStart) {
    return DeserializeThrift(szClassName, szBuf, thriftType, iBufStart, -1);
  }
  static LuaTableRef DeserializeThrift(std::string_view szClassName, std::string_view szBuf, int thriftType) {
    return DeserializeThrift(szClassName, szBuf, thriftType, -1, -1);
  }
  /// Decodes from the stream's position on and calls back with the root table's number, which the scripts know only
  /// during the call. For an unknown class nothing is called.
  static void DeserializeThrift(std::string_view szClassName, Shared<MemoryStream> bufStream, int thriftType,
                                int iDataLen, Callback<void(int)> luaTableIdCB);

  static LuaTableRef DeserializeThrift_Base64String(std::string_view szClassName, std::string_view szBuf, int thriftType);
  /// Numbered structures in one text: Base64 of an LZMA container of "3@" and Base64, "_", and so on. Entries without a
  /// number above 0 do not count.
  static Shared<Map> DeserializeThrift_CompactString(std::string_view szClassName, std::string_view szBuf,
                                                     int thriftType);

  /// The table behind so many zero bytes; null without a table or its class.
  static std::optional<Bytes> SerializeThrift(LuaTableRef LTable, std::string_view szClassName, int thriftType,
                                              int iBufAddStartSize = 0);

  /// Writes data of set 1 as the source of a script that builds its table. False for an unknown class.
  static bool EditorDeserializeThrift_Loader(std::string_view szClassName, std::optional<Bytes> bData,
                                             std::string szExportLuaFile, bool bWriteReturnClass = true);

  // Decoding on worker threads, see read_thread.h.
  class ThriftThreadInfo;
  class ThriftTableValue;
  class ThriftVarValue;
  static void InitReadThread();
  static void ClearReadThread();
  static void DeserializeThrift_Loader(std::string szClassName, TextAsset* txtAsset, int thriftType);
  /// The table of the oldest job once that is done; null until then. Without data or a class it is an empty one.
  static LuaTableRef GetFirstFinishDeserialize();
  static bool DoDeserializeThread(Shared<ThriftThreadInfo> pInfo);
  /// Gives waiting jobs to idle workers.
  static void CheckStartNewDeserialize();

 private:
  static const Shared<List<Shared<ThriftThreadInfo>>> m_listThriftThreadInfo;  // jobs, the oldest first
};

}  // namespace dance
