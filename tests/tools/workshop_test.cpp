// The makers' tools, run on the sample and on files of an author's own.
#include <fstream>

#include "engine/engine.h"
#include "engine/system_facts.h"
#include "foundation/text/text_file.h"
#include "heard_log.h"
#include "packed_game.h"
#include "temp_folder.h"
#include "tools/export/export_dyn_input_data.h"

namespace dance {
namespace {

// Runs the makers' tools on temporary folders and checks the files they leave, their exit codes
// and their words. Each test has a folder of its own, fills it with sources, and runs a tool once
// or several times, since much of what is checked shows only on a second run. This first test
// packs the sample, changes a path inside the package, and packs again: the change must survive,
// and the client must then open the scene on it.
TEST(Workshop, OpensOnWhatItsAuthorHasMade) {
  const TempFolder folder;
  const std::string package = folder / "package", paths = package + "/ResData/ResTxtData/DynamicMusicDataConfig_TxtPKG.txt";
  const auto sample = buildFolder().parent_path() / "sample";
  pack({"--package", package, sample});
  const auto tree = readPaths(readText(paths));
  // The beats must stand in the order of `beatNames`, not just be present.
  for (std::size_t i = 0; i < std::size(beatNames); ++i) EXPECT_EQ(tree->rootNode->beats.at(i)->name, beatNames[i]);

  // This little document has one beat with a single point at (1, 7). Only its types are taken
  // over, so the first beat of the packed tree keeps its name and gets a path that the sample does
  // not have.
  const auto drawn = readPaths("<DynInputDataArray><Root><One><Type><Path><Point><x>1</x><y>7</y></Point></Path></Type></One>"
                               "</Root></DynInputDataArray>");
  tree->rootNode->beats[0]->types = drawn->rootNode->beats[0]->types;
  const std::string changed = pathDocument(*tree);
  // The stream is a temporary, so the file is written out and closed at the end of this statement,
  // before the next run of the packer reads it.
  std::ofstream(paths) << changed;
  pack({"--package", package, sample});
  EXPECT_EQ(readText(paths), changed);

  Program tool("client", {"--platform", "linux", "--package", package, "--data", folder / "data", "--scene", "NotePaths",
                          "--frames", "3"});
  EXPECT_EQ(tool.end(), 0);
  EXPECT_NE(tool.output().find("angle---length"), std::string::npos);
  EXPECT_EQ(tool.output().find("Exception"), std::string::npos) << tool.output();
}

TEST(Workshop, ExportsItsSongsToTheStage) {
  const TempFolder folder;
  const Arguments sample{"--package", folder.path, buildFolder().parent_path() / "sample"};
  // The charts are counted rather than written down here, so the sample can grow. With four of
  // them the log must say "4 of 4 charts are exported".
  const auto songs = std::ranges::count_if(std::filesystem::directory_iterator(sample.back() + "/music"),
                                           [](auto& file) { return file.path().extension() == ".xml"; });
  pack(sample);
  // The exporter works on the folder in this global, so it points to the package during the
  // export. The old value goes back afterwards, because other tests share it.
  const std::string before = std::exchange(systemFacts.dataPath, folder.path);
  const auto paths = readPaths(readText(folder / "ResData/ResTxtData/DynamicMusicDataConfig_TxtPKG.txt"));
  auto& curves = SceneObject::create("Curves").add<VOSModelAnimationCurve>();
  curves.curves = make<List<Shared<AnimationCurve>>>();
  // A straight curve is enough here, as the test checks that the charts are exported and not the
  // shape of their movements.
  curves.curves->items = {AnimationCurve::straight()};
  const HeardLog log;
  make<ExportDynInputData>(paths, &curves)->OneKeyBatchExport();
  EXPECT_TRUE(log.has(std::to_string(songs) + " of " + std::to_string(songs) + " charts are exported")) << log.lines;
  systemFacts.dataPath = before;
  Engine::clear();
  // The export wrote into the package's ResData. Only this second run carries the result over to
  // the file that is played, which is why `played` is read after it.
  pack(sample);
  const std::string played = folder / "StreamingAssets/AssetBundlesWeb/TxtData/starlight.xml.bytes";
  EXPECT_NE(readText(played).find("<index>"), std::string::npos);

  // When the author changes the song later, the new version is played, and the next export starts from it. That holds even if
  // the author's own folder has a copy of everything that the tools had.
  std::filesystem::create_directories(folder / "own/music");
  // The copy includes the chart that was exported from the old song. It competes with the changed
  // song in own/music, and the changed song must win in both places that are checked below.
  std::filesystem::copy(folder / "ResData", folder / "own/ResData", std::filesystem::copy_options::recursive);
  std::ofstream(folder / "own/music/starlight.xml") << "<changed/>";
  pack({"--package", folder.path, sample.back(), folder / "own"});
  EXPECT_EQ(readText(played), "<changed/>");
  EXPECT_EQ(readText(folder / "ResData/ResTxtData/DynamicMusicData/DynamicMusicData_starlight_TxtPKG.txt"), "<changed/>");
}

constexpr char byteOrderMark[] = "\xEF\xBB\xBF";  // some editors put it at the start of every text

TEST(Workshop, KeepsNothingThatItsAuthorHasRemoved) {
  const TempFolder folder;
  const std::filesystem::path own = folder / "own", sounds = folder / "sounds", package = folder / "package";
  // Each source is paired with one file that is made from it. The pairs name different platforms'
  // folders, and the last one is a sound that `song` writes outside the package.
  const std::pair<std::filesystem::path, std::filesystem::path> sources[] = {
      {own / "tables/Tea.txt", package / "assets/AssetBundlesAndroid/TxtData/Tea.bytes"},
      {own / "Lua/Tea.lua", package / "StreamingAssets/Lua/Tea.lua"},
      {own / "music/tea.txt", package / "Raw/AssetBundlesiOS/Music/tea.bytes"},
      {own / "music/tea.xml", package / "Raw/AssetBundlesiOS/TxtData/tea.xml.bytes"},
      {own / "sounds/tea.txt", sounds / "scenes/tea.wav"}};
  for (auto* part : {"tables", "Lua", "music", "sounds", "schemas"}) std::filesystem::create_directories(own / part);
  std::ofstream(own / "schemas/loaderdefines.def") << byteOrderMark << "struct Tea { 1: optional i32 Id }";
  // The texts belong to `sources` by position, so a new pair there needs its text at the same
  // place here.
  const char* const texts[] = {"Id\n1", "return 1", "tempo 600\nvoice bell 1\na4", "<Songs><S>False</S></Songs>",
                               "tempo 600\nvoice bell 1\na4"};
  for (std::size_t i = 0; i < std::size(texts); ++i) {
    const auto& file = sources[i].first;
    std::ofstream(file) << byteOrderMark << texts[i];
    // For Tea.txt this makes "._Tea.txt" with a single zero byte. It ends like a real source, yet
    // the tools have to get through the folder without failing on it.
    std::ofstream(file.parent_path() / ("._" + file.filename().string())) << '\0';  // some systems leave these beside files
  }
  std::filesystem::create_directories(sounds / "scenes");
  std::ofstream(sounds / "scenes/own.wav") << "a recording";
  // In the first round every source exists and its product must too. The sources are removed at
  // the end of that round, so in the second one the same products must be gone, while the schema
  // and the folders are still there.
  for (const bool there : {true, false}) {
    // `song` runs first because the packer also takes the sounds folder, which has to be up to
    // date by then.
    Program song("song", {own, sounds});
    EXPECT_EQ(song.end(), 0) << song.output();
    pack({"--package", package, own, sounds});
    for (auto& [source, made] : sources) {
      EXPECT_EQ(std::filesystem::exists(made), there) << made;
      std::filesystem::remove(source);
    }
  }
  EXPECT_TRUE(std::filesystem::exists(sounds / "scenes/own.wav")) << "what others have put there stays";
}

TEST(Workshop, AsksWhichMusicIsMeant) {
  const TempFolder folder;
  std::filesystem::create_directories(folder / "own/music");
  // Both files would become the music "tea", so the tool must stop with 1 and name a file instead
  // of picking one silently.
  for (const char* file : {"tea.txt", "tea.mp3"}) std::ofstream(folder / "own/music/" + file) << "voice bell 1\na4";
  Program song("song", {folder / "own", folder / "sounds"});
  EXPECT_EQ(song.end(), 1);
  EXPECT_TRUE(song.says("own/music/tea.mp3")) << song.output();
}

TEST(Workshop, TellsWhereAMistakeIs) {
  const TempFolder folder;
  const std::filesystem::path own = folder / "own";
  const struct {
    const char* file;
    // A view keeps its length, which the UTF-16 case needs: its six bytes include zeros, and a
    // plain C string would end after the third byte.
    std::string_view text;
    // This follows the file's name in the message. Only the beginning of the output is compared,
    // so a text may stop in the middle of a sentence. Rows are called by their first column and
    // not by their position: the row "tea" has no number, and row 1 is still row 1 after an empty
    // line.
    const char* told;
  } mistakes[] = {{"schemas/messagedefines.def", "struct A {\n1 i32 B\n}", "line 2: expected \":\", found \"i32\""},
                  {"schemas/messagedefines.def", "struct A {\n1: i32 B\n1: i32 C\n}", "line 3: field 1 is already defined"},
                  {"schemas/messagedefines.def", "struct A {\n1: strng B\n}", "line 2: unknown type strng"},
                  {"scenes/hat.json", R"({"objects": [
                                        [0 1]]})", "line 2: Missing a comma"},
                  {"scenes/hat.json", R"([{"active": true}, {"active": true,
                                        "active": false}])", "line 2: \"active\" appears twice"},
                  {"scenes/hat.json", R"({"class": "Mesh", "turned": 5})", "\"turned\": a value is missing or has"},
                  {"scenes/hat.json", R"({"class": "Mesh", "turned": [["1", 2]]})", "\"turned\": a value is missing"},
                  {"scenes/moves.json", R"({"class": "AnimationClip", "name": "nod", "tracks": [{"keys": []}]})",
                   "clip nod: a value is missing"},
                  {"tables/Song.txt", {"\xFF\xFEI\0d\0", 6}, "it must be saved as UTF-8"},
                  {"scenes/show.timeline", R"({"data": {"Song": {"Pace": 1}}})", "the schema has no field Pace"},
                  {"tables/Song.txt", "Id | Beats\n1 | 90\n2 | fast", "row 2: \"fast\" is not a valid value for Beats"},
                  {"tables/Song.txt", "Id | Beats\n\n1 | 90.5", "row 1: \"90.5\" is not a valid value for Beats"},
                  {"tables/Song.txt", "Id | Beats\n1 |", "row 1: \"\" is not a valid value for Beats"},
                  {"tables/Song.txt", "Id | Beats\n1 | 90\n1 | 95", "row 1: another row already has this number"},
                  {"tables/Song.txt", "Title | Id\ntea | 1", "row tea: \"tea\" is not a valid value for Title"},
                  {"music/tea.xml", "<Songs>\n<O>9</O>\n<O>1O0</O></Songs>", "line 3: \"1O0\" is not a valid value for O"},
                  {"music/tea.xml", "<Songs>\n<Mu>\n</Songs>", "line 3: mismatched tag"}};
  for (auto& [file, text, told] : mistakes) {
    // Nothing of the previous mistake may stay, or the tool would report that one again.
    std::filesystem::remove_all(own);
    for (auto* part : {"schemas", "scenes", "tables", "music"}) std::filesystem::create_directories(own / part);
    // The tables and the timeline need a valid schema for Song. No case overwrites this file,
    // since the broken schemas go to messagedefines.def.
    std::ofstream(own / "schemas/loaderdefines.def") << "struct Song { 1: i32 Id  2: i32 Beats  3: string Title }";
    std::ofstream(own / file) << text;
    Program tool("pack", {"--keys", buildFolder() / "keys", "--package", folder / "package",
                          "--preview", folder / "preview", own});
    EXPECT_EQ(tool.end(), 1);
    EXPECT_TRUE(tool.output().starts_with(std::string("pack: ") + file + ", " + told)) << tool.output();
  }
}

}  // namespace
}  // namespace dance
