/*
 * Compares the checksums of short names with fixed values, and that of a file with that of the
 * same text in memory.
 */
#include "foundation/bytes/crc_utility.h"

#include <fstream>

#include "foundation/bytes/open_file.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

TEST(Checksum, ShortNames) {
  const struct {
    const char* text;
    std::uint32_t want;
  } cases[] = {{"abc", 0xCE968D9E}, {"a", 0xAD98E545}, {"ab", 0x83441621}, {"ba", 0x5fc010ef}, {"", 0}};
  for (auto& c : cases) EXPECT_EQ(CRCUtility::GetShortStringCrcInt(c.text), c.want) << c.text;
  // With a single round, the short name ab has the plain checksum of abba, the name followed by
  // its mirror image. The usual count of 3 is put back because the values above depend on it.
  EXPECT_EQ(lua("local once = CRCUtility.NAME_CALC_TIMES CRCUtility.NAME_CALC_TIMES = 1"
                " local a, b = CRCUtility.GetShortStringCrcInt('ab'), CRCUtility.GetStrCrcInt('abba')"
                " CRCUtility.NAME_CALC_TIMES = once return a == b, once"),
            "true 3");
  // Returns in spite of the huge number of rounds.
  lua("CRCUtility.NAME_CALC_TIMES = 2147483647 CRCUtility.GetShortStringCrcInt 'a' CRCUtility.NAME_CALC_TIMES = 3");
}

TEST(Checksum, FilesAreReadToTheirEnd) {
  const TempFolder folder;
  const std::string content(200000, 'x');
  std::ofstream(folder / "a") << content;
  EXPECT_EQ(CRCUtility::GetFileCrcInt(folder / "a"), CRCUtility::GetStrCrcInt(content));
  // A missing file and a folder give 0 without an exception, unlike the file below that is still
  // being written.
  EXPECT_EQ(CRCUtility::GetFileCrcInt(folder / "b"), 0u);
  EXPECT_EQ(CRCUtility::GetFileCrcInt(folder.path), 0u);
  const OpenFile writer(folder / "a", FileMode::Append, OpenFile::writing, OpenFile::reading);
  EXPECT_THROW(CRCUtility::GetFileCrcInt(folder / "a"), std::exception) << "someone is writing it";
}

}  // namespace
}  // namespace dance
