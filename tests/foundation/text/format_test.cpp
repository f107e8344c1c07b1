/*
 * Checks how values become text and text becomes values: number formats, placeholders, strict
 * parsing and regular expressions. Formatting and pattern errors throw, whereas the parsers return
 * an empty optional. The cases sit in tables whose rows probe one rule or edge each.
 */
#include "foundation/text/format.h"

#include <gtest/gtest.h>

#include "foundation/text/date_time.h"
#include "foundation/text/parse.h"
#include "foundation/text/pattern.h"

namespace dance {
namespace {

// The values are separate bits, so that a list of names can be combined into one number.
ENUM(TextMood, Calm = 1, Wild = 2, Loud = 4);

TEST(Text, FormatsNumbers) {
  // Without a format a float gets 7 significant digits and a double 15, which hides the error in
  // 0.1 + 0.2; R shows it. Hex width follows the type, so -1 has 8 digits as an int and 16 as a
  // 64-bit integer. Halves round away from zero, and a result rounded to zero loses its minus. In
  // patterns, two commas before the point divide by a million, and 0.2 takes the third section
  // because it rounds to zero.
  const struct {
    Number value;
    const char *format, *want;
  } cases[] = {
      // general texts
      {5, "", "5"}, {-5, "", "-5"}, {std::uint64_t(-1), "", "18446744073709551615"}, {INT64_MIN, "", "-9223372036854775808"},
      {5.0, "", "5"}, {0.1f, "", "0.1"}, {1 / 3.f, "", "0.3333333"}, {1 / 3.0, "", "0.333333333333333"}, {1e20f, "", "1E+20"},
      {1e14, "", "100000000000000"}, {1e15, "", "1E+15"}, {0.0001, "", "0.0001"}, {0.00001, "", "1E-05"}, {-0.0, "", "0"},
      {0.1 + 0.2, "", "0.3"}, {1e300, "", "1E+300"}, {-HUGE_VAL, "", "-Infinity"}, {16777216.f, "", "1.677722E+07"},
      // standard formats
      {5, "D2", "05"}, {-5, "D3", "-005"}, {255, "x", "ff"}, {255, "X4", "00FF"}, {-1, "x", "ffffffff"}, {std::int64_t(-1), "X", "FFFFFFFFFFFFFFFF"},
      {2.5, "F4", "2.5000"}, {2.345, "F2", "2.35"}, {-0.001, "F2", "0.00"}, {9.999, "F2", "10.00"}, {1234567.891, "N", "1,234,567.89"},
      {123, "N0", "123"}, {1000, "N0", "1,000"}, {0.1234, "P1", "12.3 %"}, {1234.5678, "E2", "1.23E+003"}, {0, "e", "0.000000e+000"},
      {1234, "G3", "1.23E+03"}, {0.1 + 0.2, "R", "0.30000000000000004"}, {0.5, "F0", "1"}, {-1.5, "C", "(¤1.50)"}, {0.07, "F1", "0.1"},
      // patterns
      {1234.5, "#,##0.00", "1,234.50"}, {0.5, "#.##", ".5"}, {7, "000", "007"}, {-7, "000", "-007"}, {0, "#", ""}, {12.0, "0.#", "12"},
      {0.256, "0.0%", "25.6%"}, {1234567, "0,,.0", "1.2"}, {-3, "0;(0);none", "(3)"}, {0, "0;(0);none", "none"}, {0.2, "0;(0);none", "none"},
      {12345, "0.00E+00", "1.23E+04"}, {5, "'lv'0", "lv5"}, {5, "0\\0", "50"}, {13812345678, "000-0000-0000", "138-1234-5678"},
      {1234567, "#,#", "1,234,567"}, {12.5, ".0", "12.5"}, {1, "0 级", "1 级"},
  };
  for (auto& c : cases) EXPECT_EQ(c.value.toText(c.format), c.want) << c.format;
  // D is for integers, so a value with a fraction is refused, not rounded.
  EXPECT_THROW(Number(1.5).toText("D2"), FormatError);
  EXPECT_THROW(Number(1).toText("Q"), FormatError);
}

TEST(Text, FormatsPlaces) {
  // Width applies after the format: 5 becomes 05 and is then padded to three places, on the left
  // for a positive width and on the right for a negative one.
  EXPECT_EQ(formatText("{0,3:D2}|{0,3}|{0,-3}|{0:D2}", 5), " 05|  5|5  |05");
  EXPECT_EQ(formatText("{1}-{0} {{0}} {2}", 1, "二", nullptr), "二-1 {0} ");
  EXPECT_EQ(formatText("{0} {1} {2} {3}", true, TextMood::Wild, 2.0, std::string("x")), "True Wild 2 x");
  EXPECT_EQ(formatText("{0:yyyy-MM-dd}", DateTime(2024, 1, 7)), "2024-01-07");
  for (auto* wrong : {"{", "}", "{x}", "{0", "{0,}", "{1}", "{-1}", "{0:D", "a}b", "{0,99999999999}"}) EXPECT_THROW(formatText(wrong, 1), FormatError) << wrong;
  std::string out;
  EXPECT_THROW(formatInto(out, "ab{0}{7}", {Any(1)}), FormatError);
  // Output is appended as the format is read, so the text before the failing place stays in out:
  // "ab", then 1 for {0}, then the error at {7}.
  EXPECT_EQ(out, "ab1");
}

TEST(Text, ParsesStrictly) {
  // Commas are accepted by the number parser but not by the integer one, and not at the start. Too
  // large a number fails, while one too small to represent becomes 0. 2147483648 is one more than
  // an int holds.
  const struct {
    const char* text;
    std::optional<int> integer;
    std::optional<double> number;
  } cases[] = {
      {" 42 ", 42, 42}, {"+7", 7, 7}, {"-7", -7, -7}, {"4.2", {}, 4.2}, {"0x10", {}, {}}, {"2147483648", {}, 2147483648.0}, {"", {}, {}}, {"1,234.5", {}, 1234.5},
      {"1e3", {}, 1000}, {"+-1", {}, {}}, {"1 2", {}, {}}, {".5", {}, 0.5}, {"1e999", {}, {}}, {"1e-999", {}, 0}, {",5", {}, {}}, {"inf", {}, {}}, {"-", {}, {}},
  };
  for (auto& c : cases) {
    EXPECT_EQ(parseInteger<int>(c.text), c.integer) << c.text;
    EXPECT_EQ(parseNumber<double>(c.text), c.number) << c.text;
  }
  // Out of range means no value; nothing wraps around to fit the type.
  EXPECT_EQ(parseInteger<std::uint32_t>("-1"), std::nullopt);
  EXPECT_EQ(parseInteger<std::uint8_t>("256"), std::nullopt);
  EXPECT_EQ(parseBool(" TRUE"), true);
  EXPECT_EQ(parseBool("1"), std::nullopt);
  const auto& mood = enumInfo(TextMood::Calm);
  // Names are combined bit by bit, 2 | 4 = 6. Their case matters, unlike that of true and false.
  EXPECT_EQ(parseEnum(mood, "Wild, Loud"), 6);
  EXPECT_EQ(parseEnum(mood, "4"), 4);
  EXPECT_EQ(parseEnum(mood, "wild"), std::nullopt);
}

TEST(Text, Patterns) {
  EXPECT_TRUE(Pattern("^1\\d{10}$").matches("13812345678"));
  EXPECT_FALSE(Pattern("^1\\d{10}$").matches("1381234567"));
  // For a1 this gives the named group 1, group a, a literal dollar, the whole match a1, and then
  // $9 unchanged because there is no such group.
  EXPECT_EQ(Pattern("(\\w)(?<last>\\d)").replace("a1 b2", "${last}$1$$$&$9"), "1a$a1$9 2b$b2$9");
  // Empty matches must step by whole characters; stepping by bytes would put dashes inside é.
  EXPECT_EQ(Pattern("x*").replace("é中", "-"), "-é-中-");
  EXPECT_THROW(Pattern("("), std::invalid_argument);
  // The nested repetition can split the 40 letters in exponentially many ways before failing at b,
  // so the matcher has to give up with an error.
  EXPECT_THROW(Pattern("(a+)+$").matches(std::string(40, 'a') + "b"), std::runtime_error) << "no script pattern may run for ever";
}

}  // namespace
}  // namespace dance
