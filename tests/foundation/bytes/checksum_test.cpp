#include "foundation/bytes/crc_utility.h"

#include <filesystem>
#include <fstream>

#include "script.h"

namespace dance {
namespace {

TEST(Checksum, ShortNames) {
  const struct {
    const char* text;
    std::uint32_t want;
  } cases[] = {{"abc", 0xCE968D9E}, {"a", 0xAD98E545}, {"ab", 0x83441621}, {"ba", 0x5fc010ef}, {"", 0}};
  for (auto& c : cases) EXPECT_EQ(CRCUtility::GetShortStringCrcInt(c.text), c.want) << c.text;
  EXPECT_EQ(lua("local once = CRCUtility.NAME_CALC_TIMES CRCUtility.NAME_CALC_TIMES = 1"
                " local a, b = CRCUtility.GetShortStringCrcInt('ab'), CRCUtility.GetStrCrcInt('abba')"
                " CRCUtility.NAME_CALC_TIMES = once return a == b, once"),
            "true 3");
}

TEST(Checksum, FilesAreReadToTheirEnd) {
  const auto path = std::filesystem::temp_directory_path() / "dance_checksum";
  const std::string content(200000, 'x');
  std::ofstream(path, std::ios::binary) << content;
  EXPECT_EQ(CRCUtility::GetFileCrcInt(path), CRCUtility::GetStrCrcInt(content));
  std::filesystem::remove(path);
  EXPECT_EQ(CRCUtility::GetFileCrcInt(path), 0u);
  EXPECT_THROW(CRCUtility::GetFileCrcInt("/"), std::exception);
}

}  // namespace
}  // namespace dance
