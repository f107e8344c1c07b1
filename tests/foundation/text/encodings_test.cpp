/*
 * Checks the conversions between UTF-8 and UTF-16, the mapping of UTF-16 positions to byte
 * offsets, and encodings looked up by name or code page. Malformed input turns into replacement
 * characters, while an unknown encoding throws.
 */
#include "foundation/text/encodings.h"

#include <gtest/gtest.h>

#include <cstring>

namespace dance {
namespace {

TEST(Encodings, CountInUtf16Units) {
  const std::string text = "a中😀b";
  EXPECT_EQ(unitCount(text), 5);
  EXPECT_EQ(toUtf16(text), u"a中😀b");
  EXPECT_EQ(toUtf8(u"a中😀b"), text);
  // The emoji fills bytes 4 to 7 and two units, so units 2 and 3 both answer 4. Unit 5 is the end
  // of the text and answers its length, 9; beyond that there is no position.
  const std::size_t starts[] = {0, 1, 4, 4, 8, 9, text.npos};
  for (int i = 0; i < 7; ++i) EXPECT_EQ(byteOfUnit(text, i), starts[i]) << i;
  EXPECT_EQ(byteOfUnit(text, -1), text.npos);
}

TEST(Encodings, WrongBytesReadAsReplacements) {
  for (auto* wrong : {"\xFF", "\xC0\x80", "\xE4\xB8", "\xED\xA0\x80", "\xF5\x80\x80\x80"}) {
    // One replacement stands for one wrong byte, not for one broken sequence, so a surrogate
    // encoded in three bytes gives three.
    EXPECT_EQ(toUtf16(wrong), std::u16string(std::strlen(wrong), u'\xFFFD'));
    EXPECT_EQ(unitCount(wrong), int(std::strlen(wrong)));
  }
  EXPECT_EQ(toUtf8(u"\xD83D!"), "\uFFFD!");
}

TEST(Encodings, ConvertByNameAndCodePage) {
  const auto encoded = [](const char* name, std::string_view text) { return Encoding::named(name)->encode(text); };
  EXPECT_EQ(encoded("gb2312", "啊A"), (Bytes{0xB0, 0xA1, 'A'}));
  EXPECT_EQ(encoded("Big5", "一"), (Bytes{0xA4, 0x40}));
  // A character that ASCII lacks costs one question mark per UTF-16 unit: one for é, two for the
  // emoji.
  EXPECT_EQ(encoded("us-ascii", "é😀!"), (Bytes{'?', '?', '?', '!'}));
  EXPECT_EQ(encoded("utf-16", "A中"), (Bytes{'A', 0, 0x2D, 0x4E}));
  EXPECT_EQ(Encoding::ofCodePage(65001)->encode("é"), (Bytes{0xC3, 0xA9}));
  EXPECT_EQ(Encoding::ofCodePage(936)->decode("\xB0\xA1\xFF!"), "啊\uFFFD!");
  EXPECT_EQ(Encoding::named("utf-8")->decode("a\xFF"), "a\uFFFD");
  EXPECT_THROW(Encoding::named("klingon"), std::invalid_argument);
  EXPECT_THROW(Encoding::ofCodePage(1), std::invalid_argument);
}

}  // namespace
}  // namespace dance
