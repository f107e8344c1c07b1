/*
 * Checks Base64 in both directions with known pairs, then that decoding skips white space but
 * throws on wrong padding or foreign characters.
 */
#include "foundation/bytes/base64.h"

#include <gtest/gtest.h>

namespace dance {
namespace {

TEST(Base64, KnownTextsBothWays) {
  // The bytes after foob produce / and +, the two signs beyond letters and digits.
  const std::pair<std::string, std::string> cases[] = {{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob\xff\xfe", "Zm9vYv/+"}};
  for (auto& [plain, text] : cases) {
    const Bytes bytes(plain.begin(), plain.end());
    EXPECT_EQ(toBase64(bytes), text);
    EXPECT_EQ(fromBase64(text), bytes);
  }
  EXPECT_EQ(fromBase64(" Zm\r\n9v\t"), Bytes({'f', 'o', 'o'}));
  for (const char* wrong : {"Zg", "Zg=", "Z===", "Zg==Zg==", "Zg=v", "Zm9v=", "Zm9*"}) EXPECT_THROW(fromBase64(wrong), std::runtime_error) << wrong;
}

}  // namespace
}  // namespace dance
