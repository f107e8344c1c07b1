/*
 * Writes packs of rows through scripts and the host, reads them back, and checks the exact bytes,
 * the lookup by key and the refusal of rows that a pack can't hold. Most tests get their bytes
 * from pack(), which writes a file in a temporary folder, and feed them to a table from named(),
 * whose rows row() then looks up. SetUp points both the scripts and the host's save directory at
 * that folder.
 */
#include "data/tables/txt_data_formatter.h"

#include "data/messages/client_thrift_serialize.h"
#include "data/records/music_rows.h"
#include "mutate.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

class TxtDataFormatterTest : public testing::Test {
 protected:
  void SetUp() override {
    setGlobal("folder", folder.path);
    // The replacement looks up the global when it is called, so the files that tables save under
    // their class name land in the temporary folder and not in the real save directory.
    lua("Host.replace(Host.AssetPath, 'GetAssetDownloadSaveDirectory', function() return folder end)");
  }
  void TearDown() override { vm::close(); }

  static Shared<TxtDataFormatter> named(const std::string& name) {
    const auto table = make<TxtDataFormatter>();
    table->SetDataClassName(name);
    return table;
  }
  /// Returns the row's bytes, or "none".
  template <class Key>
  static std::string row(const Shared<TxtDataFormatter>& table, const Key& key) {
    int start = 0, length = 0;
    return table->GetDataBytes(key, start, length).value_or("none");
  }
  // The rows are Lua source and are pasted into the call, while the script travels through a
  // global, so it needs no quoting. That global stays set after the call, and the next call
  // overwrites the same file.
  std::string pack(const std::string& rows, const std::string& script = "") {
    setGlobal("script", script);
    EXPECT_EQ(lua("Host.TxtDataFormatter():Write(folder .. '/pack', " + rows + ", script)"), "");
    return std::string(asText(readFile(folder / "pack")));
  }
  TempFolder folder;
};

TEST_F(TxtDataFormatterTest, PacksHaveTheirFormat) {
  using namespace std::string_literals;
  const std::string made = pack("{[5] = 'abc', [17] = 'de'}", "return {}");
  // Numbers have four bytes, lowest first. The third is the script's length, 9, and the fourth is
  // where the groups begin. The script follows the 16 header bytes, so 'abc' starts at 25 (0x19)
  // and 'de' at 28 (0x1C). From 30 (0x1E) on, a row takes 12 bytes for key, start and length, so
  // two rows end at 54 (0x36). There lies one group, with a single byte for its count of 2 and
  // then the place of its first row, 30.
  EXPECT_EQ(made,
            "\1\0\0\0\1\0\0\0\x09\0\0\0\x36\0\0\0return {}abcde"
            "\5\0\0\0\x19\0\0\0\3\0\0\0\x11\0\0\0\x1C\0\0\0\2\0\0\0"
            "\0\0\0\0\2\x1E\0\0\0"s);
  const auto table = named("Row");
  EXPECT_EQ(table->Read(made), "return {}");
  EXPECT_EQ(row(table, 5u) + row(table, 17u) + row(table, 0u), "abcdenone");
  table->CloseDataStream();
  EXPECT_EQ(row(table, 5u), "none");
  EXPECT_EQ(make<TxtDataFormatter>()->Read(""), std::nullopt);
}

TEST_F(TxtDataFormatterTest, FindsEveryRowByNumberOrText) {
  setGlobal("table", named("Row"));
  // The two numbers passed in are overwritten, so 9 and 9 come back as 0 and the row's length. In
  // the last line Lua cuts the first three calls to one result, and the fourth adds its start and
  // length of 0. Key 8 is missing because the numbered rows lie at multiples of 7.
  EXPECT_EQ(lua(R"(
    local rows = {[0] = 'zero', [Host.CRCUtility.GetShortStringCrcInt('song')] = 'by text'}
    for i = 1, 999 do rows[i * 7] = 'row ' .. i end
    Host.TxtDataFormatter():Write(folder .. '/pack', rows, '')
    assert(table:Read(io.open(folder .. '/pack', 'rb'):read 'a') == nil)
    for key, row in pairs(rows) do
      local bytes, start, length = table:GetDataBytes(key, 9, 9)
      assert(bytes == row and start == 0 and length == #row)
    end
    return table:GetDataBytes('song', 0, 0), table:GetDataBytes('', 0, 0), table:GetDataBytes(8, 0, 0), table:GetDataBytes(-1, 0, 0))"),
            "by text nil nil nil 0 0");
}

TEST_F(TxtDataFormatterTest, EveryTableOfAClassKeepsItsRows) {
  std::vector<Shared<TxtDataFormatter>> tables;
  testing::internal::CaptureStderr();
  // Ten tables of a class get a file, Row0 to Row9. The eleventh, and the one whose name would
  // lead out of the folder, get none but must still find their row.
  for (int i = 0; i < 12; ++i) tables.push_back(named(i < 11 ? "Row" : "../Row")), tables[i]->Read(pack("{'" + std::to_string(i) + "'}"));
  testing::internal::GetCapturedStderr();
  for (int i = 0; i < 12; ++i) EXPECT_EQ(row(tables[i], 1u), std::to_string(i));
  EXPECT_TRUE(std::filesystem::exists(folder / "Row9.txt"));
  EXPECT_FALSE(std::filesystem::exists(folder / "Row10.txt") || std::filesystem::exists(folder / "../Row0.txt"));
  tables[3]->CloseDataStream();
  // Read returns the pack's script, so an empty script gives nothing though the pack has a row.
  EXPECT_EQ(make<TxtDataFormatter>()->Read(pack("{'x'}")), std::nullopt);
}

TEST_F(TxtDataFormatterTest, RowsBecomeStructures) {
  const auto volume = make<MusicVolumeCfg>();
  volume->set<"Name">("loud");
  const auto rows = make<Map>();
  // Rows are plain bytes to Write. GetData turns them back into a structure, so they must be what
  // the serializer made.
  rows->items[std::int64_t(3)] = std::string(asText(*MusicCodec::ClientThriftSerialize::Serialize(volume)));
  make<TxtDataFormatter>()->Write(folder / "pack", rows, "");
  const auto table = named("MusicVolumeCfg");
  table->Read(asText(readFile(folder / "pack")));
  EXPECT_EQ(table->GetData<MusicVolumeCfg>(3u)->get<"Name">(), "loud");
  EXPECT_FALSE(table->GetData<MusicVolumeCfg>(4u));
}

TEST_F(TxtDataFormatterTest, RefusesWhatNoPackCanHold) {
  pack("{'kept'}");
  testing::internal::CaptureStderr();
  // Keys that are 26 apart fall into different groups. 255 groups still fit, and row 0 makes one
  // too many. That write is logged, raises no script error and leaves the earlier file as it was.
  EXPECT_EQ(lua("local rows = {} for i = 1, 255 do rows[i * 26] = '' end Host.TxtDataFormatter():Write(folder .. '/full', rows, '') "
                "rows[0] = '' Host.TxtDataFormatter():Write(folder .. '/pack', rows, '')"),
            "");
  EXPECT_NE(testing::internal::GetCapturedStderr().find("GroupDataList > 255 - " + (folder / "pack")), std::string::npos);
  EXPECT_TRUE(std::filesystem::exists(folder / "full"));
  EXPECT_NE(asText(readFile(folder / "pack")).find("kept"), std::string::npos);
  // A negative key, a text key and a row that isn't text raise an error instead.
  for (const char* rows : {"{[-1] = ''}", "{name = ''}", "{5}"})
    EXPECT_EQ(lua("return pcall(Host.TxtDataFormatter().Write, Host.TxtDataFormatter(), folder .. '/pack', " + std::string(rows) + ", '')")
                  .substr(0, 5), "false") << rows;
}

TEST_F(TxtDataFormatterTest, SurvivesDamage) {
  const std::string one = pack("{'a', 'bcd', [50] = 'e'}", "return 1");
  // The second entry takes its bytes from the global that pack() has just set, so this has to come
  // after it.
  const std::string merged = lua("Host.TxtDataFormatter.WriteMergeData(folder .. '/merged', {a = 'bytes', b = script}) "
                                 "return io.open(folder .. '/merged', 'rb'):read 'a'");
  EXPECT_EQ(mutate::failure({mutate::bytesOf(one), mutate::bytesOf(merged)}, [](const Bytes& bytes) {
    const auto table = named("/");  // no file can have that name, so the table stays in memory
    try {
      table->Read(asText(bytes));
    } catch (const std::exception&) {
    }
    // These keys include the real ones, 1, 2 and 50, and many that are missing.
    for (std::uint32_t key = 0; key < 60; ++key) row(table, key);
    TxtDataFormatter::ReadMergeData(asText(bytes));
  }), "");
}

TEST_F(TxtDataFormatterTest, MergePacksHoldPacksByName) {
  // A merge pack starts with a byte for the number of entries. An entry is a length byte, the
  // name, a four-byte length and the bytes. Names that differ in case are different entries. Empty
  // input and a count of 0 both give an empty list, while a pack that lacks its last byte or
  // repeats a name is an error.
  EXPECT_EQ(lua(R"(
    local Formatter = Host.TxtDataFormatter
    Formatter.WriteMergeData(folder .. '/merged', {Song = 'first', song = ''})
    local bytes = io.open(folder .. '/merged', 'rb'):read 'a'
    local packs = Formatter.ReadMergeData(bytes)
    assert(#packs == 2 and #Formatter.ReadMergeData '' == 0 and #Formatter.ReadMergeData '\0' == 0)
    assert(bytes == '\2\4Song\5\0\0\0first\4song\0\0\0\0')
    return packs:get_Item 'Song', #packs:get_Item 'song',
      pcall(Formatter.ReadMergeData, bytes:sub(1, -2)), pcall(Formatter.ReadMergeData, '\2\1a\0\0\0\0\1a\0\0\0\0'))"),
            "first 0 false false a merge pack has a twice");
}

}  // namespace
}  // namespace dance
