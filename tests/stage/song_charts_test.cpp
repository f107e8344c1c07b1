// Charts of songs: read from XML, used by scripts, and written as Lua that creates them again.
#include "stage/chart/song_charts.h"

#include "script.h"

namespace dance {
namespace {

// Several entries are here to test the reader's rules. The Id is an attribute and isn't read, so
// nID stays 0. Of two <In> the first counts, and the blanks round its 3 don't matter. 12.5 is no
// whole number and gives an end time of 0. 'True' is true, but '1' is not.
constexpr const char* text = R"(<DynInputDataArray>
<Mu><In Id="9"><Lv> 3 </Lv><TL>183000</TL></In><In><Lv>8</Lv></In>
<Sc><T>ESectionType_Rest</T><B>120.5</B><E>12.5</E>
<I><O>-40</O><S>EAIT_Slide</S><P><x>1</x><T>0.00001</T></P><P><y>2</y></P></I></Sc>
<Sc><T>1</T></Sc>
<DD><I>7</I><S>True</S><F>1</F><H>2</H></DD></Mu>
<Mu><In></In></Mu>
</DynInputDataArray>)";

// Gives each test a fresh machine in which c already holds the two songs of the text.
struct Charts : testing::Test {
  void SetUp() override {
    vm::close();
    setGlobal("text", std::string(text));
    lua("H = Host  c = H.DynInputDataArray()  c:ParseXML(text)");
  }
};

TEST_F(Charts, AreReadAsTheyAreWritten) {
  EXPECT_EQ(lua(R"(
    local song = c.vDynInputData[0]
    local section = song.vSection[0]
    local note = section.vInput[0]
    return c.vDynInputData.Count, song.sMusicInfo.nID, song.sMusicInfo.nLevel, song.vSection.Count, section.nBPM, section.nEndTime,
      note.nOffset, note.vInputPoint.Count, note.eStyle == H.EActiveInputType.EAIT_Slide, song.vSection[1].vInput == nil,
      song.vDanceData[0].bDanceSolo, song.vDanceData[0].bFacetoface, song.vDanceData2 == nil)"),
            "2 0 3 2 120.5 0 -40 2 true true true false true");
  // Just section 0 with dance 0 exists and gives 7. An index outside, be it 1 or -1, gives 1001
  // instead of an error.
  EXPECT_EQ(lua(R"(
    local song = c.vDynInputData[0]
    return song:GetDanceAnimId(0, 0), song:GetDanceAnimId(1, 0), song:GetDanceAnimId(-1, 0), song:GetDanceAnimId(0, 1),
      song:GetAnimCount(0), song:GetSectionCount())"),
            "7 1001 1001 1001 1 2");
}

// A wrong root, an enum word in the wrong case, a missing style and a cut-off text are errors; an
// empty text is none. After all five the two songs are still there, so a failed text must not
// leave half a chart behind.
TEST_F(Charts, TheChartOfBeforeStaysWhenATextIsNone) {
  EXPECT_EQ(lua(R"(
    local worked = {}
    for _, broken in ipairs{'<a></a>', (text:gsub('EAIT_Slide', 'eait_slide')), (text:gsub('<S>EAIT_Slide</S>', '')), '<Dyn', ''} do
      worked[#worked + 1] = tostring(pcall(c.ParseXML, c, broken))
    end
    return table.concat(worked, ' '), c.vDynInputData.Count)"),
            "false false false false true 2");
  // The extra brackets drop gsub's second result, the number of replacements, which would
  // otherwise become another argument.
  EXPECT_EQ(lua("return pcall(c.ParseXML, c, (text:gsub('EAIT_Slide', 'EAIT_Slid')))"),
            "false \"EAIT_Slid\" is no EActiveInputType: <I> in line 4");
}

TEST_F(Charts, LuaMakesThemAgain) {
  // The script that was written runs against plain tables in place of the game's classes, so its
  // result counts from 1 where the chart counts from 0. The style comes back as the number 3.
  EXPECT_EQ(lua(R"(
    local writer = H.TextWriter()
    c:WriteToLua(writer)
    written = writer.text
    System = {Array = function() return {add = function(list, entry) list[#list + 1] = entry end} end}
    for _, name in ipairs{'DynInputData', 'ActiveMusicInfo', 'ActiveSectionInfo', 'ActiveNoteInputData', 'ActiveInputPoint', 'ActiveDance'} do
      _G[name] = function() return {} end
    end
    local songs = load(written)():Read()
    local note = songs[1].vSection[1].vInput[1]
    return #songs, songs[1].sMusicInfo.nTimeLenMS, songs[1].vSection[1].nBPM, note.nOffset, note.eStyle, #note.vInputPoint,
      note.vInputPoint[1].nTime, songs[1].vDanceData[1].bDanceSolo, songs[2].vSection)"),
            "2 183000 120.5 -40 3 2 1e-05 true nil");
  // Fields that hold their default are left out: nID is 0 and has no line here.
  EXPECT_EQ(lua("return written:sub(1, 262)"), R"(local a = {}
function a:Read()
local v0, v1, v2, v3, v4, v5, v6, v7, v8, v9, v10, v11, v12, v13, v14, v15, v16, v17, v18, v19, v20, v21, v22
v0=System.Array(DynInputData)
v1=DynInputData()

v2=ActiveMusicInfo()
v2.nLevel=3
v2.nTimeLenMS=183000

v1.sMusicInfo=v2
)");
  // Index 1 is the second song; without its music info, writing has to fail.
  EXPECT_EQ(lua("c.vDynInputData[1].sMusicInfo = nil return (pcall(c.WriteToLua, c, H.TextWriter()))"), "false");
}

// The first song takes its 8 beats from its note, and a song without sections answers 4. An index
// of -1 is no rest section and no error.
TEST_F(Charts, TheTraditionalGameAsksForItsSections) {
  EXPECT_EQ(lua(R"(
    local t = H.TrdInputDataArray()
    t:ParseXML('<TrdInputDataArray><Mu><Sc><T>2</T><I><B>8</B></I></Sc></Mu><Mu></Mu></TrdInputDataArray>')
    local song = t.vTrdInputData[0]
    return song:GetPhaseBeats(), t.vTrdInputData[1]:GetPhaseBeats(), song:IsRestSection(0), song:IsRestSection(-1),
      song:IsShowTimeSection(0))"),
            "8 4 true false false");
}

}  // namespace
}  // namespace dance
