/*
 * Checks AES on byte arrays and DES on short texts, against published results and by turning them
 * back. The AES calls take a step that decides how much is hidden: the first block of 16 bytes in
 * each whole step, while the rest is copied. Lengths that do not fit leave the output untouched,
 * and unfit texts come back empty with a line in the log.
 */
#include "foundation/bytes/my_aes.h"

#include <numeric>

#include "heard_log.h"
#include "script.h"

namespace dance {
namespace {

Bytes counting(std::size_t count) {
  Bytes bytes(count);
  std::iota(bytes.begin(), bytes.end(), 0);
  return bytes;
}

TEST(Cipher, MatchesThePublishedExample) {
  Bytes plain, out(16);
  for (int i = 0; i < 16; ++i) plain.push_back(std::uint8_t(0x11 * i));
  make<MyAes>(MyAes::KeySize::Bits192, counting(24))->Encode(plain, 16, out, 1);
  EXPECT_EQ(out, (Bytes{0xdd, 0xa9, 0x7c, 0xa4, 0x86, 0x4c, 0xdf, 0xe0, 0x6e, 0xaf, 0x70, 0xa0, 0xec, 0x0d, 0x71, 0x91}));
  EXPECT_THROW(make<MyAes>(MyAes::KeySize::Bits256, counting(24)), std::invalid_argument);
}

TEST(Cipher, TransformsTheFirstBlockOfEveryWholeStep) {
  // A step of 8 covers 8 * 16 = 128 bytes, so 200 bytes hold one whole step and only bytes 0 to 15
  // change, though more blocks would fit after 128. A step of 0 works like 1.
  const struct {
    std::size_t length;
    int step;
    std::size_t blocks, stride;  // how many blocks differ from the input, and the bytes from one to the next
  } cases[] = {{15, 1, 0, 16},     {40, 0, 2, 16},   {40, 1, 2, 16},
               {200, 8, 1, 128},   {127, 8, 0, 128}, {128 * 300 + 5, 8, 300, 128},
               {2048, 64, 2, 1024}};
  auto& aes = *MyAes::get_Instance();
  for (auto& c : cases) {
    const Bytes input = counting(c.length);
    Bytes out(c.length);
    aes.Encode(input, int(c.length), out, c.step);
    for (std::size_t at = 0; at < c.length; at += 16) {
      const bool same =
          std::equal(input.begin() + long(at), input.begin() + long(std::min(at + 16, c.length)), out.begin() + long(at));
      ASSERT_EQ(same, at % c.stride != 0 || at / c.stride >= c.blocks) << c.length << " by " << c.step << " at " << at;
    }
    aes.Decode(out, int(c.length), out, c.step);
    EXPECT_EQ(out, input);
  }
}

TEST(Cipher, ShortArraysAreLeftAlone) {
  Bytes out(31, 7);
  // The output is one byte too short here, and in the next call the input is shorter than the
  // length given.
  MyAes::get_Instance()->Decode(Bytes(32), 32, out, 1);
  MyAes::get_Instance()->Decode(Bytes(16), 31, out, 1);
  EXPECT_EQ(out, Bytes(31, 7));
  EXPECT_EQ(lua("local aes, text = Host.MyAes.Instance, ('x'):rep(64)"
                " local hidden = aes:Encode(text, 64, text, 2) return #hidden, hidden == text, aes:Decode(hidden, 64, hidden, 2) "
                "== text"),
            "64 false true");
}

// Even an empty text gets a padding block of 8 bytes, which makes 12 characters of Base64.
TEST(Cipher, HidesShortTexts) {
  // The block and the key of the standard's example.
  EXPECT_EQ(lua("d = Host.DESHelper('\\x13\\x34\\x57\\x79\\x9b\\xbc\\xdf\\xf1') long = d:ToDESEncrypt(('x'):rep(3000)) "
                "return d:ToDESEncrypt('\\x01\\x23\\x45\\x67\\x89\\xab\\xcd\\xef'):sub(1, 10), d:ToDESDecrypt(d:ToDESEncrypt('小雨')), #d:ToDESEncrypt(''), #d:ToDESDecrypt(long)"),
            "hegTVA8KtA 小雨 12 3000");
  const HeardLog log;
  // Three failures, each with its own line in the log: no Base64, 3 bytes instead of whole blocks
  // of 8, and a key of 7 bytes instead of 8.
  EXPECT_EQ(lua("return d:ToDESDecrypt('no Base64!') .. d:ToDESDecrypt('QUJD') .. Host.DESHelper('seven77'):ToDESEncrypt('a secret')"), "");
  EXPECT_EQ(std::ranges::count(log.lines, '\n'), 3);
  EXPECT_FALSE(log.has("secret"));
}

}  // namespace
}  // namespace dance
