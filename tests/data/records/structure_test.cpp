#include "data/records/structure.h"

#include <thrift/protocol/TCompactProtocol.h>
#include <thrift/transport/TBufferTransports.h>

#include "data/records/stage_rows.h"
#include "net/messages/messages.h"
#include "mutate.h"
#include "script.h"

namespace dance {
namespace {

class Structures : public testing::Test {
 protected:
  void TearDown() override { vm::close(); }
};

Bytes written(Structure& structure) {
  const auto protocol = make<TProtocol>();
  structure.Write(protocol);
  return protocol->get_Written();
}
void read(Structure& structure, Bytes bytes) { structure.Read(make<TProtocol>(std::move(bytes))); }

// ---- every structure, against the library that defines the format

Any sample(const FieldType& type, int n);

Shared<Structure> filled(const ClassInfo& type) {
  const Shared<Structure> structure = static_cast<Structure*>(type.create(type));
  for (auto& field : structure->layout().fields) structure->assign(field, sample(field.type, field.id));
  return structure;
}

Any sample(const FieldType& type, int n) {
  using enum ThriftType;
  switch (type.wire) {
    case Bool: return n % 2 == 0;
    case Byte: return std::int64_t(127 - n);
    case I16: return std::int64_t(-32768 + n);
    case I32: return std::int64_t(n % 2 ? 2147483647 : -n);
    case I64: return std::int64_t(-9000000000) * n;
    case Double: return n + 0.1;
    case String: return std::string(std::size_t(n), 'x') + "\xc3\xa9";
    case Struct: return filled(*type.record);
    case Map: {
      auto map = make<dance::Map>();
      for (int i = 0; i < 2; ++i) map->set_Item(sample(*type.key, i), sample(*type.element, i));
      return map;
    }
    default: {
      auto list = make<dance::List<Any>>();
      for (int i = 0; i < 17; ++i) list->Add(sample(*type.element, i));
      return list;
    }
  }
}

namespace library {
using namespace apache::thrift::protocol;

void copy(TCompactProtocol& in, TCompactProtocol& out, TType type) {
  const auto number = [&]<class T>(T, auto read, auto write) {
    T value;
    (in.*read)(value);
    (out.*write)(value);
  };
  using P = TCompactProtocol;
  switch (type) {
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
  const auto from = std::make_shared<TMemoryBuffer>(bytes.data(), std::uint32_t(bytes.size())), to = std::make_shared<TMemoryBuffer>();
  TCompactProtocol in(from), out(to);
  copy(in, out, T_STRUCT);
  EXPECT_EQ(from->available_read(), 0u);
  const auto all = to->getBufferAsString();
  return {all.begin(), all.end()};
}
}  // namespace library

TEST_F(Structures, BytesAreThoseOfTheThriftLibrary) {
  int count = 0;
  for (auto* type : std::vector(ClassRegistry::all())) {
    if (!type->create || !type->is(classOf<Structure>())) continue;
    ++count;
    const auto structure = filled(*type);
    const Bytes bytes = written(*structure);
    EXPECT_EQ(bytes, library::copied(bytes)) << type->name;
    const Shared<Structure> again = static_cast<Structure*>(type->create(*type));
    read(*again, bytes);
    EXPECT_EQ(written(*again), bytes) << type->name;
    EXPECT_EQ(again->flags, structure->flags | again->flags);
  }
  EXPECT_EQ(count, 39);
}

TEST_F(Structures, SurviveDamagedBytes) {
  std::vector<const ClassInfo*> types;
  std::vector<Bytes> samples;
  for (const char* name : {"PlayerBaseInfo", "SCShowMailInfoMsg", "MapPointGroupArray", "FileVersionCRCArray"}) {
    types.push_back(ClassRegistry::find(name));
    samples.push_back(written(*filled(*types.back())));
  }
  EXPECT_EQ(mutate::failure(samples, [&](const Bytes& bytes) {
    const ClassInfo& type = *types[bytes.size() % types.size()];
    read(*Shared<Structure>(static_cast<Structure*>(type.create(type))), bytes);
  }), "");
}

// ---- the rules

TEST_F(Structures, FamiliesDifferInWhatTheirFlagsMean) {
  // Of each family a structure with a text as field 2: it is made, given a null, given a text, and reads a number there.
  const struct {
    const char *type, *property, *flag, *want;
  } cases[] = {{"FashionCenter", "Name", "Name", "0 1 true x true x"},
               {"Mail", "HeadIconId", "headIconId", "0 1 true x false x"},
               {"MaterialPropertyName", "SzTextureName", "szTextureName", "0 1 false x false x"}};
  for (auto& c : cases) {
    const std::string script = std::string("local s = Host.") + c.type + R"(()
      local function size() local p = Host.TProtocol() s:Write(p) return #p.Written end
      local empty = size() - 1
      s.)" + c.property + " = nil local null = size() s." + c.property + " = 'x' local flag = s.__isset." + c.flag + " local value = s." + c.property +
                               " s:Read(Host.TProtocol('\\x25\\x02\\x00')) return empty, null, flag, value, s.__isset." + c.flag + ", s." + c.property;
    EXPECT_EQ(lua(script), c.want) << c.type;
  }
}

TEST_F(Structures, ServeScripts) {
  const struct {
    const char *code, *want;
  } cases[] = {
      {"local c = Host.CameraList() c.ID = 3 c.Type = 1 return c, Host.CameraList()", "CameraList(ID: 3, Type: 1) CameraList()"},
      {"local s = Host.MusicListTabLine() s.M_sFilter = 2 return s, s.M_sFilter == MusicFilterType.MusicFiltere_JpKor",
       "MusicListTabLine(M_sFilter: MusicFiltere_JpKor) true"},
      {"local s = Host.MusicListTabLine() s.M_sFilter = 77 s.M_bNewFlag = true s.LvsDynLevelInfo = {} return s",
       "MusicListTabLine(M_bNewFlag: True, M_sFilter: 77, LvsDynLevelInfo: list)"},
      {"local v = Host.MusicVolumeCfg() v.Time = 0.5 v.Volume = 2 return v", "MusicVolumeCfg(Time: 0.5, Volume: 2)"},
      {"local p = Host.PostureInfo() local f = p.__isset f.weight = true local before = p.__isset.weight p.__isset = f return before, p",
       "false PostureInfo(Weight: 0)"},
      {"local p = Host.PostureInfo() p.__isset = {midbones = true} return p, Host.PostureInfo.Isset().weight", "PostureInfo(Midbones: 0) false"},
      {"local g, a = Host.MapPointGroup(), Host.MapPointGroupArray() g.SquareMapPoint = {Host.PointGroupDouble()} "
       "g.SquareMapPoint:Add(Host.PointGroupDouble()) g.SquareMapPoint[1].Y = 2.5 a.VMapPointGroup = {[7] = g} "
       "local p, b = Host.TProtocol(), Host.MapPointGroupArray() a:Write(p) b:Read(Host.TProtocol(p.Written)) "
       "return #b.VMapPointGroup, b.VMapPointGroup[7].SquareMapPoint[1]",
       "1 PointGroupDouble(Y: 2.5)"},
      {"local d = Host.CommonDataLuaArray() d.listCompress:Add(Host.CommonDataLuaArray.CompressTBaseData(4, 'ab')) "
       "return d.szDataClassName, d.listCompress[0].bData, d",
       " ab CommonDataLuaArray()"},
      {"Host.replace(Host.CameraList, {get_ID = function() return 9 end, ToString = function(self) return 'mine ' .. self.ID end}) "
       "return Host.CameraList(), Host.CommonAnimList()",
       "mine 9 CommonAnimList()"},
      {"return pcall(Host.CameraList().Read, Host.CameraList())", "false nothing to read from"},
  };
  for (auto& c : cases) EXPECT_EQ(lua(c.code), c.want) << c.code;
}

TEST_F(Structures, RefuseWhatDoesNotFit) {
  const auto fails = [](const char* code) { return lua(std::string("local p = Host.TProtocol() ") + code + " return pcall(s.Write, s, p)"); };
  EXPECT_EQ(fails("s = Host.PlayerBaseInfo() s.Sex = 200"), "false 200 does not fit its field");
  EXPECT_EQ(fails("s = Host.PlayerBaseInfo() s.BaseFashionIds = {[200] = 1}"), "false 200 does not fit its field");
  EXPECT_EQ(fails("s = Host.AnnouncePhotoCameraListCfg() s.CameraList = {1, 'x'}"), "false a whole number is expected, not x");
  EXPECT_EQ(fails("s = Host.MapPointGroup() s.SquareMapPoint = {Host.CameraList()}"), "false CameraList() does not fit its field");
  EXPECT_EQ(fails("s = Host.MapPointGroup() s.SquareMapPoint = {Host.PointGroupDouble()} s.SquareMapPoint:Add(nil)"),
            "false a container with a missing element can not be written");

  EXPECT_EQ(lua("return pcall(s.Read, Host.PlayerBaseInfo(), Host.TProtocol('\\x33\\x80\\x00'))"), "false a byte below zero");
}

TEST_F(Structures, KeepInStepWithOtherContents) {
  const auto reads = [](const char* type, const char* bytes, const char* result) {
    return lua(std::string("local s = Host.") + type + "() s:Read(Host.TProtocol('" + bytes + "')) return " + result);
  };
  EXPECT_EQ(reads("MusicListTabLine", R"(\x09\x3e\x28\x01a\x01b\x19\x24\x02\x04\x00)",
                  "s.DanceSoloPreferred, s.__isset.DanceSoloPreferred, s.DanceSoloExclude[1]"),
            "nil false 2")
      << "texts for whole numbers are passed over, shorter numbers taken";
  EXPECT_EQ(reads("FileVersionCRCArray", R"(\x1b\x02\x86\x01a\x02\x01a\x04\x1b\x00\x00)",
                  "#s.MapFileCRC, s.MapFileCRC:get_Item('a'), #s.MapStartDownload"),
            "1 2 0")
      << "the last value of a key stays, an empty map has no types";
  EXPECT_EQ(reads("BadgePrize", R"(\x15\x02\x18\x01x\x13\x03\x15\x04\x14\x05\x00)", "s.BadgeId, s.ValidTimeType, s.EffectId, s.Weight"),
            "1 3 2 -3")
      << "a field that the structure does not have";
}

TEST_F(Structures, SongsAnswerForTheirLevels) {
  lua(R"(song = Host.MusicListTabLine()
    function level(stars, time) local l = Host.MusicLevelInfo() l.M_nStarLevel = stars l.M_szDisplayTime = time return l end
    song.M_sDynLevelInfo = {level(1, '1:30'), level(2, '0'), level(3, nil), level(4, '')}
    song.LvsTraLevelInfo = {level(5, '0'), level(6, '2:00')})");
  const struct {
    const char *code, *want;
  } cases[] = {
      {"return song:GetDynStarLevel(EMusicLevel.EMusicLevel_Normal), song:GetDynDisplayTime(0), song:GetDynDisplayTime(2)", "2 1:30 nil"},
      {"return song:IsDynHaveLevel(0), song:IsDynHaveLevel(1), song:IsDynHaveLevel(2), song:IsDynHaveLevel(4)", "true false true false"},
      {"return song:IsStreetDanceTrdHaveLevel(0), song:IsStreetDanceTrdHaveLevel(1), song:IsTrd2HaveLevel(0)", "false true false"},
      {"return song:GetDynStarLevel(4), song:GetTrd2DisplayTime(0) == ''", "0 true"},
      {"song.M_sDynLevelInfo:Add(level(9, '9')) return song:GetDynStarLevel(4), song:IsDynHaveLevel(4)", "9 true"},
      {"return pcall(song.GetTrd4StarLevel, song, -1)", "false a level below zero"},
      {"return song:maxModeLevel(1), song:IsHaveLevel(1, 1), song:IsHaveMusicData(1)", "EMusicLevel_Max false false"},
      {"Host.replace(Host.MusicListTabLine, {maxModeLevel = function(self, mode) return mode.value end, "
       "IsTrd4HaveLevel = function(self, l) return l end}) return song:GetDynStarLevel(4), song:IsTrd4HaveLevel(3)",
       "2 EMusicLevel_Crazy"},
  };
  for (auto& c : cases) EXPECT_EQ(lua(c.code), c.want) << c.code;
}

}  // namespace
}  // namespace dance
