/*
 * Drives structures from scripts: setting fields, showing them as text, writing and reading them,
 * and replacing their functions. The flags in __isset are the common thread, as they decide what
 * the text shows and tell whether a field has arrived. Byte strings written by hand stand for
 * contents that differ from the structure's own fields. Each test keeps one script state from its
 * first call to its last, so globals and replacements carry over between calls.
 */
#include "script.h"

namespace dance {
namespace {

class Structures : public testing::Test {
 protected:
  // Drops the globals and replaced functions, which would otherwise reach into the next test.
  void TearDown() override { vm::close(); }
};

// The size leaves out the stop byte, so 0 means that no field was written. In '\x25\x02\x00' the
// first byte is field 2 as an i32, the second is 1 in zigzag form and the third is the stop. The
// number is passed over and 'x' stays in all three; what differs is whether setting raises the
// flag and whether the failed arrival lowers it.
TEST_F(Structures, FamiliesDifferInWhatTheirFlagsMean) {
  // Each class has a text as field 2. `try` returns how many bytes are written for it when new and when null, its flag once
  // it is set, and its flag and value after a number has arrived in its place.
  lua(R"(function try(type, property, flag)
    local s = Host[type]()
    local function size() local p = Host.TProtocol() s:Write(p) return #p.Written - 1 end
    local new = size()
    s[property] = nil
    local null = size()
    s[property] = 'x'
    local set = s.__isset[flag]
    s:Read(Host.TProtocol('\x25\x02\x00'))
    return new, null, set, s.__isset[flag], s[property]
  end)");
  EXPECT_EQ(lua("return try('FashionCenter', 'Name', 'Name')"), "0 0 true true x");
  EXPECT_EQ(lua("return try('Mail', 'HeadIconId', 'headIconId')"), "0 0 true false x");
  EXPECT_EQ(lua("return try('MaterialPropertyName', 'SzTextureName', 'szTextureName')"), "0 0 false false x");
}

// The text of a structure names the fields whose flags are set, which is why a raised weight flag
// shows "Weight: 0" though no weight was given. __isset hands out a copy: changing f has no effect
// until f is assigned back. A number without a name in its enumeration, such as 77, is shown as it
// is.
TEST_F(Structures, ServeScripts) {
  // Order matters: once CameraList is replaced, it answers "my 9", so the case that expects its
  // plain text has to come earlier.
  const struct {
    const char *code, *want;
  } cases[] = {
      {"local c = Host.CameraList() c.ID = 3 c.Type = 1 return c, Host.CameraList()", "CameraList(ID: 3, Type: 1) CameraList()"},
      {"local s = Host.MusicListTabLine() s.M_sFilter = 2 return s, s.M_sFilter == MusicFilterType.MusicFiltere_JpKor",
       "MusicListTabLine(M_sFilter: MusicFiltere_JpKor) true"},
      {"local s = Host.MusicListTabLine() s.M_sFilter = 77 s.M_bNewFlag = true s.LvsDynLevelInfo = {} return s",
       "MusicListTabLine(M_bNewFlag: True, M_sFilter: 77, LvsDynLevelInfo: list)"},
      {"local v = Host.MusicVolumeCfg() v.Time = 0.5 v.Volume = 2 return v", "MusicVolumeCfg(Time: 0.5, Volume: 2)"},
      {"local p = Host.PostureInfo() local f = p.__isset f.weight = true local before = p.__isset.weight p.__isset = f "
       "return before, p",
       "false PostureInfo(Weight: 0)"},
      {"local p = Host.PostureInfo() p.__isset = {midbones = true} return p, Host.PostureInfo.Isset().weight",
       "PostureInfo(Midbones: 0) false"},
      {"local f = Host.MusicVolumeCfg().__isset f.time = true return f, f == Host.MusicVolumeCfg.Isset()", "(false, true, false) false"},
      {"local g, a = Host.MapPointGroup(), Host.MapPointGroupArray() g.SquareMapPoint = {Host.PointGroupDouble()} "
       "g.SquareMapPoint:Add(Host.PointGroupDouble()) g.SquareMapPoint[1].Y = 2.5 a.VMapPointGroup = {[7] = g} "
       "local p, b = Host.TProtocol(), Host.MapPointGroupArray() a:Write(p) b:Read(Host.TProtocol(p.Written)) "
       "return #b.VMapPointGroup, b.VMapPointGroup[7].SquareMapPoint[1]",
       "1 PointGroupDouble(Y: 2.5)"},
      {"local d = Host.CommonDataLuaArray() d.listCompress:Add(Host.CommonDataLuaArray.CompressTBaseData(4, 'ab')) "
       "return d.szDataClassName, d.listCompress[0].bData, d",
       " ab CommonDataLuaArray()"},
      {"Host.replace(Host.CameraList, {get_ID = function() return 9 end, ToString = function(self) return 'my ' .. self.ID end})"
       "return Host.CameraList(), Host.CommonAnimList()",
       "my 9 CommonAnimList()"},
      {"Host.replace(Host.CommonDataLuaArray, '.ctor', function(self) self.szDataClassName = 'late' end) "
       "return Host.CommonDataLuaArray().szDataClassName",
       "late"},
      {"return pcall(Host.CameraList().Read, Host.CameraList())", "false nothing to read from"},
  };
  for (auto& c : cases) EXPECT_EQ(lua(c.code), c.want) << c.code;
}

TEST_F(Structures, RefuseWhatDoesNotFit) {
  // Only Write runs inside pcall. The assignments before it accept the unfit values, and the error
  // comes when the structure is written.
  const auto fails = [](const std::string& code) { return lua(code + " return pcall(s.Write, s, Host.TProtocol())"); };
  EXPECT_EQ(fails("s = Host.PlayerBaseInfo() s.Sex = 200"), "false 200 does not fit its field");
  // Keys of a map are checked like values: 200 exceeds 127, the largest signed byte.
  EXPECT_EQ(fails("s = Host.PlayerBaseInfo() s.BaseFashionIds = {[200] = 1}"), "false 200 does not fit its field");
  EXPECT_EQ(fails("s = Host.MsgRelevance() s.MsgRelevanceInfo = {5}"), "false 5 does not fit its field");
  EXPECT_EQ(fails("s = Host.AnnouncePhotoCameraListCfg() s.CameraList = {1, 'x'}"), "false a whole number is expected, not x");
  EXPECT_EQ(fails("s = Host.MapPointGroup() s.SquareMapPoint = {Host.CameraList()}"),
            "false CameraList() does not fit its field");
  EXPECT_EQ(fails("s = Host.MapPointGroup() s.SquareMapPoint = {Host.PointGroupDouble()} s.SquareMapPoint:Add(nil)"),
            "false a container with a missing element can not be written");
  // s is still the MapPointGroup of the call before, and only its Read function is used, on a new
  // PlayerBaseInfo. 0x33 is field 3 as a byte, and 0x80 is -128.
  EXPECT_EQ(lua("return pcall(s.Read, Host.PlayerBaseInfo(), Host.TProtocol('\\x33\\x80\\x00'))"), "false a byte below zero");
}

TEST_F(Structures, KeepInStepWithOtherContents) {
  // The bytes arrive as escapes that Lua resolves. Real zero bytes would end the C string too
  // early.
  const auto reads = [](const char* type, const char* bytes, const char* result) {
    return lua(std::string("local s = Host.") + type + "() s:Read(Host.TProtocol('" + bytes + "')) return " + result);
  };
  // 0x09 has no step, so the id follows: 0x3e is 31 in zigzag form. Its two texts are skipped
  // whole, and only then does 0x19 lead to field 32, where 0x24 announces two i16, 1 and 2.
  EXPECT_EQ(reads("MusicListTabLine", R"(\x09\x3e\x28\x01a\x01b\x19\x24\x02\x04\x00)",
                  "s.DanceSoloPreferred, s.__isset.DanceSoloPreferred, s.DanceSoloExclude[1]"),
            "nil false 2")
      << "texts for whole numbers are passed over, shorter numbers taken";
  // 0x86 gives text keys and i64 values; 'a' comes with 1 and then with 2. The second map is a
  // bare count of 0, and the last byte is the stop.
  EXPECT_EQ(reads("FileVersionCRCArray", R"(\x1b\x02\x86\x01a\x02\x01a\x04\x1b\x00\x00)",
                  "#s.MapFileCRC, s.MapFileCRC:get_Item('a'), #s.MapStartDownload"),
            "1 2 0")
      << "the last value of a key stays, an empty map has no types";
  // Field 2 is the unknown one, a text of one byte. The byte in field 3 is plain, so 3 stays 3,
  // while the i16 in field 5 is zigzag, so 5 is -3.
  EXPECT_EQ(reads("BadgePrize", R"(\x15\x02\x18\x01x\x13\x03\x15\x04\x14\x05\x00)",
                  "s.BadgeId, s.ValidTimeType, s.EffectId, s.Weight"),
            "1 3 2 -3")
      << "a field that the structure does not have";
}

}  // namespace
}  // namespace dance
