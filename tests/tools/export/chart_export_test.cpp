// What becomes of charts and their files when they are exported.
#include "tools/export/export_dyn_input_data.h"

#include <fstream>

#include "engine/system_facts.h"
#include "foundation/text/text_file.h"
#include "heard_log.h"
#include "mutate.h"
#include "stage/chart/song_charts.h"
#include "temp_folder.h"
#include "ui/script_side.h"

namespace dance {
namespace {

// The head of a song. Tests search this text for "<Id>7" and "100000" to make variants, so both
// must stay in it.
constexpr char in[] =
    "<In><Id>7</Id><Lv>3</Lv><Lv2>4</Lv2><Rd>10</Rd><Go>20</Go><EI>30</EI><SO>-40</SO><TL>100000</TL><CN>9</CN><PS>50</PS></In>";
// The 270 is searched for and replaced as well, to make a direction that cannot be read.
constexpr char point[] = "<P><x>100</x><y>-40</y><T>0</T><D>270</D></P>";

std::string chartOf(const std::string& content) { return "<DynInputDataArray><Mu>" + content + "</Mu></DynInputDataArray>"; }
// Builds a slide with the given number of equal points. That number decides which beat of the note
// paths the slide belongs to: two points go with Two, three with Three.
std::string slideAt(int time, int points) {
  std::string note = "<I><O>" + std::to_string(time) + "</O><S>EAIT_Slide</S>";
  while (points--) note += point;
  return note + "</I>";
}

/// Removes the blanks between elements.
std::string plain(std::string text) {
  // Line breaks go first, then pairs of blanks until none is left. Single blanks stay, so blanks
  // inside a tag survive.
  std::erase(text, '\n');
  for (std::size_t at; (at = text.find("  ")) != text.npos;) text.erase(at, 2);
  return text;
}

// Gives each test its own data folder with the two input folders and the output folder, and three
// flat curves. Tests store charts, let an exporter run over the folders and read the results back
// from the files or the log.
struct ChartExport : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    // The exporter finds its folders through dataPath, so this must be set before it runs, or it
    // would work on the real data.
    systemFacts.dataPath = folder.path;
    for (const char* name : {"DynamicMusicData", "DynamicMusicDataTemp", "VosMusicData"})
      std::filesystem::create_directories(file(name));
    curves = &SceneObject::create("Curves").add<VOSModelAnimationCurve>();
    curves->curves = make<List<Shared<AnimationCurve>>>();
    // Song 7 is steered by the curve at index 1, here the one with height 0.5; tests exchange that
    // item to get other choices.
    for (const float height : {0.f, 0.5f, 2.f}) curves->curves->items.push_back(level(height));
  }
  // dataPath is put back, since it is shared with the tests that follow and the folder vanishes
  // with the fixture.
  void TearDown() override {
    systemFacts.dataPath = before;
    ScriptSide::TearDown();
  }
  // A curve with a single key has the same height at all times.
  static Shared<AnimationCurve> level(float height) { return make<AnimationCurve>(std::vector{Vector4{0, height, 0, 0}}); }

  std::string file(const std::string& name) const { return folder / "ResData/ResTxtData/" + name; }
  void store(const std::string& name, const std::string& text) const { std::ofstream(file(name)) << text; }
  // Output names replace "Dynamic" by "Vos": DynamicMusicData_1.txt is exported as
  // VosMusicData_1.txt.
  std::string exported(const std::string& name) const { return readText(file("VosMusicData/VosMusicData" + name)); }
  // Without an argument the note paths are an empty Root, which is enough for charts whose notes
  // need no path.
  Shared<ExportDynInputData> exporter(const std::string& paths = "<Root/>") const {
    return make<ExportDynInputData>(readPaths("<DynInputDataArray>" + paths + "</DynInputDataArray>"), curves);
  }

  // Filled when the fixture is constructed, and so before SetUp changes the path.
  const std::string before = systemFacts.dataPath;
  const TempFolder folder;
  Handle<VOSModelAnimationCurve> curves;
};

TEST_F(ChartExport, KeepsWhatItKnowsOfAChart) {
  // The input holds many oddities at once: an unknown element, a comment, a repeated ED, fields in
  // unusual order, flags written as True, true, 1 and 0, and a song element that is not called Mu.
  store("chart.txt", R"(<?xml version="1.0"?><DynInputDataArray><!-- by hand --><Song><DD2><O>1</O></DD2>
<CM><O>1</O><T>2</T><R>3</R><N>4</N><I>5</I><F>6</F><S>7</S></CM><ED><O>1</O><T>2</T><I>3</I></ED><ED><O>4</O><T>5</T><I>6</I></ED>
<Sc><I><O>484</O><index>3</index><PN>2</PN><P><x>1</x><y>2</y><T>1234.56789</T><D>3</D></P></I><B>120.5</B><T>a&lt;b</T></Sc>
<DD><O>1</O><T>2</T><I>3</I><S>True</S><B>4</B><F>true</F><H>1</H></DD><DD><O>1</O><T>2</T><I>3</I><S>1</S><B>4</B><H>0</H></DD>)" +
                         std::string(in) + "<Sc><V>5</V></Sc><BOSS><T>9</T></BOSS></Song></DynInputDataArray>");
  const HeardLog log;
  const auto chart = exporter();
  chart->Read(file("chart.txt"));
  EXPECT_TRUE(log.has("don't have DD2"));
  chart->Write(file("again.txt"));
  const std::string written = plain(readText(file("again.txt")));
  // Elements come out in a fixed order and the song as Mu. Of the two ED the later one stays,
  // index 3 becomes 0, the absent F becomes false, and 1234.56789 is shortened to 1234.568. V is
  // written only for the section that had it.
  EXPECT_EQ(written, chartOf(in + std::string(
      "<Sc><T>a&lt;b</T><E>0</E><B>120.5</B><I><O>484</O><I>0</I><S></S><N>1</N><index>0</index><PN>2</PN>"
      "<P><x>1</x><y>2</y><T>1234.568</T><D>3</D></P></I></Sc><Sc><T></T><E>0</E><B>0</B><V>5</V></Sc>"
      "<DD><O>1</O><T>2</T><I>3</I><S>true</S><B>4</B><F>true</F><H>1</H></DD>"
      "<DD><O>1</O><T>2</T><I>3</I><S>true</S><B>4</B><F>false</F><H>0</H></DD><ED><O>4</O><T>5</T><I>6</I></ED>"
      "<CM><O>1</O><T>2</T><R>3</R><N>4</N><I>5</I><F>6</F><S>7</S></CM><BOSS><T>9</T></BOSS>")));
  // The same object reads its own output and must write it unchanged. This also shows that Read
  // replaces the earlier chart and does not add to it.
  chart->Read(file("again.txt"));
  chart->Write(file("chart.txt"));
  EXPECT_EQ(plain(readText(file("chart.txt"))), written);
}

TEST_F(ChartExport, TypesAndPathsFollowTheSong) {
  const std::string path = "<Path><Point><x>1</x><y>50</y></Point></Path>", type = "<Type>" + path + path + path + path + "</Type>";
  const auto many = [](int count, const std::string& text) {
    std::string all;
    while (count--) all += text;
    return all;
  };
  // Two has 4 types, Three has 6, each type with 4 paths, while One and Four are empty. The
  // different counts make the type and path numbers below tell which beat was used.
  const auto all = exporter("<Root><One/><Two>" + many(4, type) + "</Two><Three>" + many(6, type) + "</Three><Four/></Root>");
  // Exports a chart with one slide and returns the type and path numbers written for it, or
  // nothing if it got none. Each call overwrites the same chart, so only the latest counts.
  const auto choose = [&](const std::string& song, int notePoints, int time = 500) {
    store("DynamicMusicData/DynamicMusicData_1.txt", chartOf(song + "<Sc>" + slideAt(time, notePoints) + "</Sc>"));
    all->BatchExport();
    const std::string text = exported("_1.txt");
    const auto from = text.find("<TN>");
    return from == text.npos ? "" : plain(text.substr(from, text.find("<P>") - from));
  };
  // The height of the curve is spread over the indices: 0.5 of the last index 3 is 1.5, which is
  // rounded to 2.
  EXPECT_EQ(choose(in, 2), "<TN>2</TN><PN>2</PN>");  // halfway between two types, the even one is chosen
  // Here the last type is 5, and 2.5 is rounded down to the even 2; the path comes from 1.5 as
  // before.
  EXPECT_EQ(choose(in, 3), "<TN>2</TN><PN>2</PN>");
  EXPECT_EQ(choose(in, 4), "<TN>0</TN><PN>0</PN>");  // the beat Four has no types
  // A slide with one point gets no numbers at all, unlike the four-point slide, which gets zeros.
  EXPECT_EQ(choose(in, 1), "");
  curves->curves->items[1] = level(2);
  // A height above 1 is held at the last type and the last path.
  EXPECT_EQ(choose(in, 3), "<TN>5</TN><PN>3</PN>");
  // This curve falls in a straight line from 1 to 0. At 20000 of 100000 it has the height 0.8, so
  // the type is 0.8 * 5 = 4 and the path 0.8 * 3 = 2.4, rounded to 2.
  curves->curves->items[1] = make<AnimationCurve>(std::vector{Vector4{0, 1, 0, -1}, Vector4{1, 0, -1, 0}});
  EXPECT_EQ(choose(in, 3, 20'000), "<TN>4</TN><PN>2</PN>");
  std::string empty = in;
  // A song of length 0 must not lead to a division by zero. The start of the curve is used, where
  // the height is 1, which gives the last type and path.
  empty.replace(empty.find("100000"), 6, "0");
  EXPECT_EQ(choose(empty, 3), "<TN>5</TN><PN>3</PN>");
}

TEST_F(ChartExport, TheStagePlaysWhatIsExported) {
  // Three of these clicks fall on the same moment in the first section. Two find a lane, the third
  // is dropped.
  const std::string click = "<I><O>6000</O><S>EAIT_Click</S>" + std::string(point) + "</I>";
  store("DynamicMusicDataTemp/DynamicMusicData_Dynamic.txt",
        chartOf(in + ("<Sc><T>ESectionType_Input</T><E>10000</E><B>124</B>" + click + click + click + "</Sc>") +
                "<Sc><T>ESectionType_Input</T><E>20000</E><B>124</B>" + click + "</Sc>"
                "<DD><O>1</O><T>2</T><I>3</I><S>true</S><B>4</B><F>true</F><H>1</H></DD>"));
  const HeardLog log;
  exporter()->OneKeyBatchExport();
  EXPECT_TRUE(log.has("1 of 1 charts are exported"));
  setGlobal("text", exported("_Vos.txt"));
  // Reads the export with the parser of the stage, so the writer and that reader are held to the
  // same format. The lanes are 2 and 0, and InputCountMax is 3: two notes left in the first
  // section and one in the second.
  EXPECT_EQ(lua(R"(
    local chart = Host.DynInputDataArray()
    chart:ParseXML(text)
    local song = chart.vDynInputData[0]
    local notes, dance = song.vSection[0].vInput, song.vDanceData[0]
    return notes.Count, notes[0].areaIndex, notes[1].areaIndex, notes[1].nOffset, notes[1].vInputPoint[0].nDirection,
      song.sMusicInfo.InputCountMax, song.vSection[1].vInput.Count, dance.bDanceSolo, dance.bFacetoface, dance.bHoldMIC)"),
            "2 2 0 6000 270 3 1 true true 1");
}

TEST_F(ChartExport, GoesOnAfterAChartThatFails) {
  const std::string good = chartOf(std::string(in) + "<Sc>" + slideAt(9000, 1) + "</Sc>");
  std::string negative = good, unknown = good;
  negative.replace(negative.find("<Id>7"), 5, "<Id>-7");
  unknown.replace(unknown.find("<D>270"), 6, "<D>2.5");
  const struct {
    std::string text;
    // The charts are stored as 1.txt to 6.txt in this order, each with the words its log entry
    // must contain. The first is cut off in the middle of the text; the others can be parsed but
    // break a rule of the format.
    const char* reason;
  } broken[] = {{good.substr(0, 200), "line 1"},
                {chartOf("<In><Id>1</Id></In>"), "In has no Lv"},
                {chartOf("<Sc/>"), "without In"},
                {"<TrdInputDataArray/>", "there is no DynInputDataArray"},
                {negative, "no curve for song -7"},
                {unknown, "\"2.5\" is no number: D in P"}};
  int number = 0;
  for (auto& each : broken) store("DynamicMusicData/" + std::to_string(++number) + ".txt", each.text);
  store("DynamicMusicData/good.txt", good);
  store("DynamicMusicData/notes.md", "");
  // An export from an earlier run. Its chart fails this time, and the old file must stay as it
  // was.
  store("VosMusicData/1.txt", "of before");
  const HeardLog log;
  exporter()->BatchExport();
  for (auto& each : broken) EXPECT_TRUE(log.has(each.reason)) << each.reason;
  EXPECT_TRUE(log.has(file("DynamicMusicData/6.txt")));
  // Six broken charts and the good one make seven; notes.md is no chart and is not counted.
  EXPECT_TRUE(log.has("1 of 7 charts are exported"));
  EXPECT_EQ(readText(file("VosMusicData/1.txt")), "of before");
  EXPECT_FALSE(std::filesystem::exists(file("VosMusicData/2.txt")));
  EXPECT_TRUE(std::filesystem::exists(file("VosMusicData/good.txt")));

  // This run takes its charts from the output folder, where 1.txt and good.txt now lie. The first
  // holds no XML at all, so neither succeeds.
  exporter()->BatchDeleteExport();  // the slide has no path
  EXPECT_TRUE(log.has("0 of 2 charts are exported"));
  exporter()->TestDeleteMusicalNote();
  EXPECT_TRUE(log.has("VosMusicData_2048_TxtPKG.txt"));
  // Without the output folder even the good chart fails; the exporter does not create the folder
  // itself.
  std::filesystem::remove_all(file("VosMusicData"));
  exporter()->BatchExport();
  EXPECT_FALSE(std::filesystem::exists(file("VosMusicData")));
  EXPECT_TRUE(log.has("0 of 7 charts are exported"));
}

TEST_F(ChartExport, ScriptsTakePart) {
  store("chart.txt", chartOf(std::string(in) + "<Sc>" + slideAt(9000, 1) + "</Sc>"));
  setGlobal("exporter", exporter());
  setGlobal("file", file("chart.txt"));
  // The replaced ReadScItem supplies a section of its own. Setting a field marks it as present
  // even if the value is 0, so V is written as 0 and IsHasTN is true, while the untouched PN reads
  // 0 and counts as absent. Calling replace without a function puts the original back. GetVarName
  // needs a dotted name and raises an error for "TN".
  EXPECT_EQ(lua(R"(
    local space = Host.MusicNoteEditorSpace
    Host.replace(space.ExportDynInputData, 'ReadScItem', function()
      local section, note = space.ScItem(), space.IItem()
      section.V, note.TN = 0, 3
      section.iitems:Add(note)
      return section
    end)
    exporter:Read(file)
    exporter:Write(file)
    Host.replace(space.ExportDynInputData, 'ReadScItem')
    local song = exporter.dynInputDataArray.muItems[0]
    local note = song.scItems[0].iitems[0]
    return song.name, note.IsHasTN, note.IsHasPN, note.PN, space.Tools.GetVarName('note.TN'), (pcall(space.Tools.GetVarName, 'TN')))"),
            "Mu true false 0 TN false");
  EXPECT_NE(readText(file("chart.txt")).find("<V>0</V>"), std::string::npos);
}

TEST_F(ChartExport, ReplacementsMayTakeAwayWhatIsInUse) {
  const std::string type = "<Type><Path><Point><x>1</x><y>50</y></Point></Path></Type>";
  // Two slides with three points each, so a second note is still waiting when the first call takes
  // something away.
  store("DynamicMusicDataTemp/1.txt", chartOf(in + ("<Sc><E>20000</E>" + slideAt(9000, 3) + slideAt(9500, 3) + "</Sc>")));
  // Each case names a method called during the export and the object its replacement drops
  // meanwhile. The exporter must keep hold of what it is working on, or it would go on with a
  // destroyed object.
  const struct {
    std::string method, taken;
  } cases[] = {{"ExportDynInputData, 'SetCurve'", "exporter.dynInputDataArray.muItems[0].inItem = nil"},
               {"ExportDynInputData, 'CreateElement'", "exporter.dynInputDataArray.muItems[0].inItem = nil"},
               {"IItem, 'get_TN'", "exporter.dynInputDataArrayNode.rootNode.beats:Clear()"},
               {"IItem, 'get_PN'", "exporter.deleteIItemManager = nil"}};
  lua("Host.replace(Host.MusicNoteEditorSpace.ExportDynInputData, {})");  // gives scripts access to its private fields
  for (auto& c : cases) {
    const HeardLog log;
    // Each case needs a new exporter, since the last one has lost a part.
    setGlobal("exporter", exporter("<Root><One/><Two/><Three>" + type + type + "</Three></Root>"));
    const std::string replace = "Host.replace(Host.MusicNoteEditorSpace." + c.method;
    lua(replace + ", function() taken = true " + c.taken + " end) exporter:OneKeyBatchExport() " + replace + ")");
    // Makes sure the replacement really ran, as the case would prove nothing otherwise, and clears
    // the mark for the next one.
    EXPECT_EQ(lua("local was = taken taken = nil return was"), "true") << c.method;
    // The number exported is left open: a chart may fail here, but the run must reach its final
    // message.
    EXPECT_TRUE(log.has("of 1 charts are exported")) << c.method;
  }
}

TEST_F(ChartExport, DamagedChartsAreSurvived) {
  const std::string notes = slideAt(9000, 1) + slideAt(9500, 1);
  const std::string chart = chartOf(in + ("<Sc><E>20000</E><B>1.5</B><V>1</V>" + notes + "</Sc>") +
                                    "<DD><O>1</O><T>2</T><I>3</I><S>True</S><B>4</B><H>1</H></DD>");
  const auto tree = readPaths("<DynInputDataArray><Root><One><Type><Path><Point><x>1</x><y>50</y></Point></Path></Type></One>"
                              "</Root></DynInputDataArray>");
  const auto all = exporter();
  const auto lanes = make<DeleteIItemManager>();
  // Each input goes the whole way through reading, choosing lanes and writing. The same exporter
  // is used throughout, so what one chart leaves behind meets the next. An empty result means that
  // no failure was found.
  EXPECT_EQ(mutate::failure({mutate::bytesOf(chart)}, [&](const Bytes& bytes) {
    all->read(asText(bytes), "");
    for (auto& song : all->dynInputDataArray->muItems)
      for (auto& section : song->scItems) section->iitems = lanes->Delete(tree, section, true);
    all->text();
  }), "");
}

}  // namespace
}  // namespace dance
