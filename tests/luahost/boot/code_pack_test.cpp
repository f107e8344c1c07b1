/*
 * Builds small enciphered packs and checksum lists in memory and checks what the readers keep of
 * them when the end or a line is damaged. namesIn() turns a pack into one line of text, so order,
 * content and damage are compared at once.
 */
#include "luahost/boot/code_pack.h"

#include <gtest/gtest.h>

#include "luahost/boot/made_packs.h"

namespace dance {
namespace {

std::string namesIn(const CodePack& pack) {
  std::string names;
  for (auto& [name, body] : pack.modules) names += name + "=" + std::string(body.begin(), body.end()) + " ";
  return names + (pack.damage.empty() ? "whole" : "damaged");
}

TEST(CodePack, KeepsWhatCameBeforeTheDamage) {
  const auto pack = [](std::string_view last, int length) {
    Bytes records;
    append(records, "Lua.A", "one", 3);
    append(records, "", "", 0);
    append(records, "Lua.B", last, length);
    return enciphered(lzma_container::pack(records));
  };
  EXPECT_EQ(namesIn(readCodePack(pack("two", 3))), "Lua.A=one = Lua.B=two whole");
  EXPECT_EQ(namesIn(readCodePack(pack("", 0))), "Lua.A=one = Lua.B= whole");
  // "two" has three bytes, so a length of 4 reaches one past the end. The modules before it must
  // stay.
  for (const int length : {4, -1, INT32_MAX}) EXPECT_EQ(namesIn(readCodePack(pack("two", length))), "Lua.A=one = damaged");
  EXPECT_EQ(namesIn(readCodePack(enciphered(Bytes(200, 'x')))), "damaged");
  EXPECT_EQ(namesIn(readCodePack({})), "damaged");
}

TEST(CodePack, ReadsTheServersChecksums) {
  // The value of b is the largest that fits in 32 bits. k is well formed and still absent, because
  // of what stands before it.
  const auto list = readChecksums("a 1\r\nb 4294967295\rc  3\nd 4 4\ne 0\nf 4294967296\ng -1\nh\n\ti\t 9 \nj 7x\n\nk 5\n");
  EXPECT_EQ(list.files, (std::map<std::string, std::uint32_t>{{"a", 1}, {"b", 4294967295}}));
  EXPECT_EQ(readChecksums("\ti\t 9\t").files.at("i"), 9u);
  EXPECT_TRUE(readChecksums("\xEF\xBB\xBF" "a 1").files.contains("a")) << "after a byte order mark";
  EXPECT_FALSE(list.doubled);
  EXPECT_TRUE(readChecksums("a 1\na 1").doubled);
}

}  // namespace
}  // namespace dance
