/*
 * Packs rows with the script side's own formatter, loads the packs and asks for the rows by number
 * or by name. The fixture defines a Song type, sends the download directory to a temporary folder
 * and gives scripts a pack() function that returns a finished pack as bytes. Loading yields an id,
 * which later lookups need, and the table that the pack's script returns. Ids and chunks are kept
 * in script globals, so later calls within a test build on earlier ones.
 */
#include "data/tables/client_data_loader.h"

#include "data/codec/codec_fixture.h"
#include "heard_log.h"
#include "packed_game.h"
#include "temp_folder.h"

namespace dance {
namespace {

class ClientDataLoaderTest : public CodecTest {
 protected:
  void SetUp() override {
    CodecTest::SetUp();
    // The definitions must be there before any pack() call, which serializes its rows as version 1
    // of Song.
    ThriftCodeSet::load(definitions({{"Song", {{1, ThriftType::I32, "Id"}, {2, ThriftType::String, "Title"}}}}), 1);
    setGlobal("folder", folder.path);
    ASSERT_EQ(lua(R"(
      Host.replace(Host.AssetPath, 'GetAssetDownloadSaveDirectory', function() return folder end)
      Loader, Formatter = Host.ClientDataLoader, Host.TxtDataFormatter
      function pack(rows, script)
        local packed = {}
        for id, title in pairs(rows) do
          if type(id) == 'string' then id = Host.CRCUtility.GetShortStringCrcInt(id) end
          packed[id] = ThriftReadWrite.SerializeThrift({Id = id, Title = title}, 'Song', 1)
        end
        Formatter():Write(folder .. '/pack', packed, script or '')
        return io.open(folder .. '/pack', 'rb'):read 'a'
      end)"), "");
  }
  void TearDown() override {
    // Open streams are closed before the script state goes and before the folder member is
    // destroyed.
    ClientDataLoader::CloseAllTxtFormatterStream();
    CodecTest::TearDown();
  }
  TempFolder folder;
};

TEST_F(ClientDataLoaderTest, GivesRowsAsTables) {
  // The row's name holds a backslash and an n, yet a real line break finds it too, so the lookup
  // treats both spellings alike. 3000000000 is beyond a signed 32-bit number and must still find
  // its row.
  EXPECT_EQ(lua(R"(
    id, chunk = Loader.LoadTxtFormatterData('Song', pack({[7] = 'Starlight', ['a\\nb'] = 'two lines', [3000000000] = 'far'}, 'return {count = 3}'))
    return chunk.count, Loader.GetFormatTxtLuaData(id, 7).Title, Loader.GetFormatTxtLuaData(id, 3000000000).Title,
      Loader.GetFormatTxtLuaData2(id, 'a\nb').Title, Loader.GetFormatTxtLuaData2(id, 'a\\nb').Title)"),
            "3 Starlight far two lines two lines");
  // Empty data still takes the next id but has no chunk, and a script that returns 5 counts as
  // returning no table. Unknown ids, rows and names give nil and raise no error.
  EXPECT_EQ(lua(R"(
    local empty, none = Loader.LoadTxtFormatterData('Song', '')
    assert(empty == id + 1 and none == nil)
    local _, noTable = Loader.LoadTxtFormatterData('Song', pack({'x'}, 'return 5'))
    return noTable, Loader.GetFormatTxtLuaData(empty, 7), Loader.GetFormatTxtLuaData(id, 8), Loader.GetFormatTxtLuaData(-1, 7),
      Loader.GetFormatTxtLuaData2(id, ''))"),
            "nil nil nil nil nil");
  EXPECT_EQ(lua("Loader.CloseAllTxtFormatterStream() return Loader.GetFormatTxtLuaData(id, 7)"), "nil");
}

TEST_F(ClientDataLoaderTest, ShowsTheSampleEveryRowWhateverItsNumber) {
  setGlobal("sample", (buildFolder().parent_path() / "sample").string());
  // The numbers run 3, 14, ... 300, which makes 28 songs. The i-th must be 11 * i - 8, so the
  // count reaches 28 only if the numbers arrive in ascending order and each row has its own title.
  EXPECT_EQ(lua(R"(
    package.path = sample .. '/?.lua'
    local tables, songs, found = require 'Lua.Loader.Tables', {}, 0
    for number = 3, 300, 11 do songs[number] = 'Song ' .. number end
    function tables.Read(name, arrived) arrived(name == 'Song' and pack(songs) or '') end
    tables.Open('Song', function(row, numbers)
      for i, number in ipairs(numbers) do found = found + (number == 11 * i - 8 and row(number).Title == songs[number] and 1 or 0) end
    end)
    return found)"), "28");
}

TEST_F(ClientDataLoaderTest, LoadsPacksThatLieReady) {
  EXPECT_EQ(lua("Formatter.WriteMergeData(folder .. '/merged', {a = pack {'one'}, b = pack {'two'}})"), "");
  const auto asset = make<TextAsset>();
  asset->bytes = readFile(folder / "merged");
  setGlobal("asset", asset);
  // Position 2 lies behind the two packs and gives id 0 without a chunk, while -1 raises an error.
  // After ClearTxtReadData a loaded pack still answers, but position 0 can no longer be loaded.
  // The brackets around the last call keep only its first result.
  EXPECT_EQ(lua(R"(
    local at = Formatter.ReadMergeData1(asset)
    local id = Loader.LoadTxtFormatterData1('Song', at:get_Item 'b')
    local behind, none = Loader.LoadTxtFormatterData1('Song', 2)
    local before = pcall(Loader.LoadTxtFormatterData1, 'Song', -1)
    Loader.ClearTxtReadData()
    return at:get_Item 'a', Loader.GetFormatTxtLuaData(id, 1).Title, behind, none, before, (Loader.LoadTxtFormatterData1('Song', 0)))"),
            "0 two 0 nil false 0");
}

TEST_F(ClientDataLoaderTest, FencesTheScriptsOfPacks) {
  // The script runs with an environment of its own: it collects the names it can reach, writes a
  // global and a field of string, and asks for metatables.
  setGlobal("asked", R"(
    local function reaches(name) return _ENV[name] ~= nil and name .. ' ' or '' end
    mine, string.mine = 'new', 'new'
    local found = ''
    for name in ('_G os io package debug require load loadfile dofile getfenv setfenv Host'):gmatch '%a+' do
      found = found .. reaches(name)
    end
    return {found = found, shared = shared, mine = mine, text = getmetatable('') or getmetatable(_ENV),
            upper = function(text) return string.upper(text) end})");
  // shared is set outside and can be read inside, but neither value written inside shows outside.
  EXPECT_EQ(lua(R"(
    shared = 'read'
    local _, made = Loader.LoadTxtFormatterData('Song', pack({'x'}, asked))
    return '[' .. made.found .. ']', made.shared, made.mine, made.text, made.upper 'a', mine, string.mine)"),
            "[] read new false A nil nil");
  // string.dump gives a precompiled chunk, and packs may hold scripts as text only.
  EXPECT_EQ(lua("return pcall(Loader.LoadTxtFormatterData, 'Song', pack({'x'}, string.dump(function() end)))"),
            "false attempt to load a binary chunk (mode is 't')");
  // The log has to listen before the load fails. The error that reaches the caller names only
  // "chunk"; the log adds which table it was.
  const HeardLog log;
  EXPECT_EQ(lua("return pcall(Loader.LoadTxtFormatterData, 'Song', pack({'x'}, 'require \"Lua.Song\"'))"),
            "false [string \"chunk\"]:1: attempt to call a nil value (global 'require')");
  EXPECT_TRUE(log.has("The script of the table Song fails")) << log.lines;
}

}  // namespace
}  // namespace dance
