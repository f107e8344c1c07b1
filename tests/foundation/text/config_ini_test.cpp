/*
 * Runs ConfigIni on a real file in a temporary folder, through its two ways of access: the flat
 * keyVal table filled on construction, and the reads and writes by section that work like the
 * Windows profile functions. Tests write the file, act through Lua and then compare answers or the
 * exact bytes left on disk.
 */
#include <fstream>

#include "foundation/bytes/open_file.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

// The script state is closed before path is set, since closing it afterwards would lose that
// global.
struct ConfigInis : testing::Test {
  void SetUp() override {
    vm::close();
    lua("path = '" + folder / "game.ini" + "'");
  }
  void TearDown() override { vm::close(); }
  // The stream is a temporary, so the file is flushed and closed before the script opens it.
  void write(const std::string& text) { std::ofstream(folder / "game.ini") << text; }
  std::string content() {
    const Bytes bytes = readFile(folder / "game.ini");
    return {bytes.begin(), bytes.end()};
  }
  const TempFolder folder;
};

TEST_F(ConfigInis, ReadTheirLines) {
  // Lines without an equals sign are skipped, a value ends at the second one, and a lone "="
  // counts as an entry with an empty key, which makes two.
  write("[Window]\r\n width = 1280 = wide\nno setting\n=\n");
  EXPECT_EQ(lua("ini = ConfigIni(path) return #ini.keyVal, ini.keyVal:get_Item('width'), ini:IsIniPath()"),
            "2 1280 true");
  // A key given twice makes the constructor fail, as does a missing file.
  write("a=1\na=2");
  EXPECT_TRUE(lua("return ConfigIni(path)").starts_with("ERROR"));
  EXPECT_TRUE(lua("return ConfigIni(path .. '2')").starts_with("ERROR"));
}

TEST_F(ConfigInis, KeepSettingsBySection) {
  write(
      "; Title=old\r\n[Sound]\r\nVolume=x\r\n\r\n[Window]\r\n;width=1\r\nTitle = ' a b "
      "'\r\n\r\n[Last]\r\nEnd=7");
  lua("ini = ConfigIni(path) function read(section, key) return '<' .. ini:ReadIniContent(section, key) .. "
      "'>' end");
  EXPECT_EQ(
      lua("return read('WINDOW', 'title'), read('Window', 'Volume'), read('Last', 'End'), read('', 'Title')"),
      "< a b > <> <7> <>");
  // A known key is changed in place, while a new one goes behind the section's last setting,
  // before the blank line; the commented ;width does not count as Width. Writing nil removes a key
  // and creates no section, so Newer must not appear.
  lua("ini:WriteIniContent('window', 'Width', '5') ini:WriteIniContent('Sound', 'Volume', '9')");
  lua("ini:WriteIniContent('Last', 'End', nil) ini:WriteIniContent('New', 'Key', 'v') "
      "ini:WriteIniContent('Newer', 'Key', nil)");
  EXPECT_EQ(content(),
            "; Title=old\r\n[Sound]\r\nVolume=9\r\n\r\n[Window]\r\n;width=1\r\nTitle = ' a b "
            "'\r\nWidth=5\r\n\r\n[Last]\r\n"
            "[New]\r\nKey=v\r\n");
}

TEST_F(ConfigInis, GiveNoMoreThanTheBufferHolds) {
  // One place of the buffer goes to the closing zero, so a capacity of 4 yields at most 3
  // characters even if the call claims 1000. A claimed size of 3 yields 2. The file does not
  // exist, so the default text is what gets cut.
  lua("buffer = StringBuilderEx.NewWithCapacity(4)");
  const auto read = [](const char* size) {
    return lua("return ConfigIni.GetPrivateProfileString('A', 'b', 'usual', buffer, " + std::string(size) +
               ", path), buffer:ToString()");
  };
  EXPECT_EQ(read("3"), "2 us");
  EXPECT_EQ(read("1000"), "3 usu");
  EXPECT_EQ(read("-1"), "0 ");
  EXPECT_EQ(lua("return ConfigIni.WritePrivateProfileString('A', 'b', 'c', path .. '/x')"), "0");
  EXPECT_EQ(lua("return ConfigIni.WritePrivateProfileString('A', 'b', 'c\\n[D]', path)"), "0") << "this is two lines";
}

}  // namespace
}  // namespace dance
