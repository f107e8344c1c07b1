// Records that scripts make, fill and encode by themselves.
#include "data/records/structure.h"

namespace dance {

STRUCTURE(MsgRelevance, Row, {1, i32, "ID"}, {2, text, "MaryKey"}, {3, list(text), "MsgRelevanceInfo"});
STRUCTURE(MsgRelevanceArray, Row, {1, map(i32, record<MsgRelevance>), "vMsgRelevance"});

STRUCTURE(FileVersionCRCArray, Row, {1, map(text, i64), "mapFileCRC"}, {2, map(text, text), "mapStartDownload"});

STRUCTURE(CommonDataLua, Row, {1, i32, "iKey"}, {2, bytes, "ThriftData"});
/// A data table: its script chunk and its rows.
class CommonDataLuaArray : public StructureOf<CommonDataLuaArray> {
  FIELDS(CommonDataLuaArray, Row, {1, text, "szDataLuaCode"}, {2, map(i32, record<CommonDataLua>), "mapData"});

 public:
  CommonDataLuaArray() { made(); }

  class CompressTBaseData : public Object {
    CLASS(CompressTBaseData, Object)
   public:
    int iId;
    Bytes bData;
    CompressTBaseData(int id, Bytes data) : iId(id), bData(std::move(data)) { HOTFIX_NEW(id, bData); }
  };
  // These two are not part of the encoded record.
  std::string szDataClassName;
  Shared<List<Any>> listCompress = make<List<Any>>();
};
MEMBERS(CommonDataLuaArray) { return layout.members(classOf<Self>(), {FIELD(szDataClassName), FIELD(listCompress)}); }
MEMBERS(CommonDataLuaArray::CompressTBaseData) { return {FIELD(iId), FIELD(bData), CONSTRUCTOR(int, Bytes)}; }

}  // namespace dance
