// The text, number and date facades as scripts call them.
#include "script.h"

namespace dance {
namespace {

// The VM is closed on both sides of a test because the tests leave globals behind that their later
// calls read. WorkOnTexts and EncodeAndHoldArrays each define a function named all with a
// different output, and neither may meet the other's.
struct TextFacades : testing::Test {
  void SetUp() override { vm::close(); }
  void TearDown() override { vm::close(); }
  /// Checks the results of expressions; "!" stands for a script error.
  static void expect(std::initializer_list<std::pair<const char*, const char*>> cases) {
    // A case is run as one return statement, so expressions separated by commas give several
    // results. They come back as one text with a space between them, which is how three calls can
    // be compared with "true true false".
    for (auto& [code, want] : cases) {
      const std::string got = lua("return " + std::string(code));
      // An error comes back as text that begins with ERROR and is reduced to "!", so a case fixes
      // that a call fails but not its wording. The message prints got in full, which shows the
      // cause when an error was not wanted.
      EXPECT_EQ(got.starts_with("ERROR") ? "!" : got, want) << code << "\n" << got;
    }
  }
};

// Lengths and positions count UTF-16 units, not characters or bytes. The emoji takes two units,
// 55357 (0xD83D) and 56832 (0xDE00), so 'a😀' has length 3 and index 2 finds the second half of the
// pair.
TEST_F(TextFacades, WorkOnTexts) {
  lua("S, chars = StringEx, function(text) return StringEx.ToCharArray(text) end");
  // The arrays are indexed from 0 while # gives their length, hence the loop to #list - 1. The
  // brackets make empty pieces visible: splitting 'a,,b' at commas reads "<a><><b>".
  lua("function all(list) local t = {} for i = 0, #list - 1 do t[#t + 1] = '<' .. list[i] .. '>' end return table.concat(t) end");
  // A start equal to the length is accepted by Substring, Insert and the searches, and one step
  // further is an error; Remove without a count already refuses it. A count must fit: from index
  // 1, 'abab' with count 2 offers just 'ba', so 'ab' is not found. With length 2147483647, start
  // plus length overflows 32 bits, and the call must still fail. Replace takes nil as "delete",
  // whereas Insert refuses it. Behind the # operator Lua counts UTF-8 bytes: a composed é has 2,
  // the decomposed form 3.
  expect({
      {"S.GetLength('a😀'), S.GetLength(''), S.GetCharAt('a中', 1), S.GetCharAt('😀', 0), S.GetCharAt('a😀', 2)", "3 0 20013 55357 56832"},
      {"S.GetLength(nil)", "!"},
      {"S.GetCharAt('abc', 3)", "!"},
      {"S.GetCharAt('abc', -1)", "!"},
      {"S.Contains('abc', 'bc'), S.Contains('abc', ''), S.Contains('abc', 'B')", "true true false"},
      {"S.StartsWith('abc', 'ab'), S.StartsWith('abc', 'AB'), S.StartsWithIgnoreCase('abc', 'AB'), S.StartsWith('中文', '中')", "true false true true"},
      {"S.EndsWith('abc', 'bc'), S.EndsWith('c', 'abc'), S.EndsWithIgnoreCase('ÉCOLE', 'école'), S.EndsWith('中文', '')", "true false true true"},
      {"S.StartsWithIgnoreCase('ÉCOLE', 'éc'), S.StartsWithIgnoreCase('ＡＢ', 'ab'), S.StartsWith('e\\u{301}', 'e')", "true false false"},
      {"S.StartsWith('a', nil)", "!"},
      {"S.IndexOfString('a中b中', '中'), S.IndexOfString('abc', ''), S.IndexOfString('abc', 'x'), S.IndexOfString('cafe\\u{301}', 'é')", "1 0 -1 3"},
      {"S.IndexOfString('中\\r\\n文', '\\n'), S.IndexOfString('中\\1文', '\\1'), S.IndexOfStringStartAt('😀a😀', '😀', 1)", "2 1 3"},
      {"S.IndexOfChar('a中b', 98), S.IndexOfCharStartAt('aba', 97, 1), S.IndexOfCharStartAt('aba', 97, 3), S.IndexOfCharStartAt('😀', 56832, 1)", "2 2 -1 1"},
      {"S.IndexOfStringStartAt('abab', 'ab', 1), S.IndexOfStringStartAt('abc', '', 3), S.IndexOfStringStartAtToCount('abab', 'ab', 1, 2)", "2 3 -1"},
      {"S.IndexOfStringStartAt('abc', 'a', 4)", "!"},
      {"S.IndexOfCharStartAtToCount('abc', 97, 1, 3)", "!"},
      {"S.Insert('中文', 1, 'x'), S.Insert('ab', 2, 'c')", "中x文 abc"},
      {"S.Insert('ab', 3, 'c')", "!"},
      {"S.Insert('ab', 1, nil)", "!"},
      {"S.Remove('abc', 1), S.RemoveWithCount('a中bc', 1, 2), S.RemoveWithCount('abc', 3, 0)", "a ac abc"},
      {"S.Remove('abc', 3)", "!"},
      {"S.RemoveWithCount('abc', 2, 2)", "!"},
      {"S.Replace('aaa', 'aa', 'b'), S.Replace('a,b', ',', nil)", "ba ab"},
      {"S.Replace('a', '', 'b')", "!"},
      {"S.Substring('abc', 3) == '', S.Substring('a中b', 1), S.SubstringToLength('a中b文', 1, 2), EngineEx.Substring('abc', 1, 1)", "true 中b 中b b"},
      {"S.Substring('abc', 4)", "!"},
      {"S.SubstringToLength('abc', 1, 2147483647)", "!"},
      {"S.SubstringToLength('中文', 1, 2)", "!"},
      {"S.SubstringToLength('abc', 1, -1)", "!"},
      {"S.PadLeftWith('7', 3, 48), S.PadRight('中', 3) .. '|', S.PadLeft('abc', 2)", "007 中  | abc"},
      {"S.PadLeft('a', -1)", "!"},
      {"S.PadLeft('a', 2147483647)", "!"},
      {"S.Trim('\\t a b\\u{3000}'), S.TrimChars(' a ', chars('')), S.TrimStartChars('xyax', chars('yx')), S.TrimEndChars('xyax', chars('x')), S.Trim('  ') == ''", "a b a ax xya true"},
      {"all(S.Split('a,,b', chars(','))), all(S.Split(' a', nil)), all(S.SplitToCount('a,,b', chars(','), 2)), #S.SplitToCount('a', nil, 0)", "<a><><b> <><a> <a><,b> 0"},
      {"S.SplitToCount('a', nil, -1)", "!"},
      {"S.ToLower('ÀB'), S.ToUpper('straße'), #S.Normalize('e\\u{301}'), #S.NormalizeFrom('é', 2), S.NormalizeFrom('ﬁ', 5)", "àb STRAßE 2 3 fi"},
      {"S.NormalizeFrom('a', 3)", "!"},
  });
}

TEST_F(TextFacades, KeepCutTextsWhole) {
  // The four cuts give 'a', the two halves of the emoji and 'b'. Each half alone is no valid
  // character, yet it has to survive as a Lua string so that joining the pieces restores the text.
  EXPECT_EQ(lua("local text, again = 'a😀b', '' for i = 0, 3 do again = again .. StringEx.SubstringToLength(text, i, 1) end return again"), "a😀b");
}

TEST_F(TextFacades, BuildTexts) {
  lua("B, chars = StringBuilderEx, function(text) return StringEx.ToCharArray(text) end");
  // Kept as a global so that the cases below can start from a filled builder in a few letters; nil
  // is passed on as well and gives an empty builder.
  lua("function new(text) return B.NewWithValue(text) end");
  // Numbers are converted to the type named by the method: 255 as a signed byte is -1, and -1 as
  // an unsigned 64-bit number is 18446744073709551615. The long result reads as 2, True, -5,
  // 0.3333333 and 1E+20 in a row, so a float shows 7 digits here. In the format '{{0}}{3:D2}' the
  // doubled braces become plain ones and argument 3, the value 4, is padded to 04. Bounds print
  // their centre and half their size, so a size of 2 shows as 1.
  expect({
      {"B.AppendString(B.New(), 'ab'):ToString(), B.NewWithValueStartLengthCapacity('abcd', 1, 2, 0), new(nil).Length", "ab bc 0"},
      {"B.NewWithCapacity(-1)", "!"},
      {"B.NewWithCapacityMaxCapacity(5, 4)", "!"},
      {"B.AppendDouble(B.AppendFloat(B.AppendInt(B.AppendBool(B.AppendObject(B.New(), 2.0), true), -5), 1 / 3), 1e20)", "2True-50.33333331E+20"},
      {"B.AppendDecimal(B.AppendDecimal(B.New(), '1.50'), 2.5), B.AppendSbyte(B.New(), 255), B.AppendUlong(B.New(), -1)", "1.502.5 -1 18446744073709551615"},
      {"B.AppendChar(B.AppendChar(B.New(), 55357), 56832), new('x'):AppendChar(33), B.AppendCharRepeat(new('a'), 98, 2)", "😀 x! abb"},
      {"B.AppendValueStartIndexCount(new('x'), 'abc', 1, 2), B.AppendValueStartIndexCount(new('x'), nil, 0, 0), B.AppendCharArrayStartIndexCount(new('x'), chars('abc'), 0, 1)", "xbc x xa"},
      {"B.AppendObject(new('at '), Vector3(1, 0.1, -3)), Bounds(Vector3(0, 1, 0), Vector3(2, 2, 2))", "at (1, 0.1, -3) ((0, 1, 0), (1, 1, 1))"},
      {"B.AppendValueStartIndexCount(new('x'), nil, 0, 1)", "!"},
      {"B.AppendFormatObject2(B.New(), '{1}-{0}', 1, 2), B.AppendFormatArgs(B.New(), '{{0}}{3:D2}', 1, 2, 3, 4), B.AppendFormatProvider(B.New(), nil, '{0}', 'x')", "2-1 {0}04 x"},
      {"B.InsertInt(new('abc'), 3, 7), B.InsertValue(new('abc'), 1, nil), B.InsertFlaot(new('ab'), 1, 0.1), B.InsertValueCount(new('ab'), 1, 'x', 2)", "abc7 abc a0.1b axxb"},
      {"B.InsertInt(new('abc'), 4, 7)", "!"},
      {"B.InsertValueStartIndexCount(new('ab'), 0, chars('xyz'), 1, 2), B.ReplaceChar(new('aba'), 97, 99), B.ReplaceCharStartIndexCount(new('aba'), 97, 99, 1, 2)", "yzab cbc abc"},
      {"B.ReplaceCharStartIndexCount(new('aba'), 97, 99, 1, 3)", "!"},
      {"B.ReplaceValue(new('a中a'), '中', nil), B.ReplaceValue(new('aaa'), 'aa', 'b')", "aa ba"},
      {"B.ReplaceValue(new('a'), '', 'b')", "!"},
      {"B.AppendInt(nil, 1)", "!"},
  });
  // Starts with room for 4 characters and may not grow beyond that; the next two checks share this
  // builder.
  lua("small = B.NewWithCapacityMaxCapacity(4, 4)");
  // The pcall is not last in the list, so Lua keeps just its first result, and small.Length is
  // read after the failed call. The 0 proves that a text of 5 is refused as a whole, not cut to
  // the 4 that would fit.
  EXPECT_EQ(lua("return pcall(B.AppendString, small, 'abcde'), small.Length"), "false 0");
  // Two characters repeated 2147483647 times make 4294967294, which would wrap to -2 in 32 bits
  // and slip under the limit. Here pcall comes last, so its message is part of the result.
  EXPECT_EQ(lua("return pcall(B.InsertValueCount, small, 0, 'ab', 2147483647)"), "false the text is longer than its builder allows");
  // Formatting writes as it goes: 'ab' and argument 0 are already in the builder when {1} finds no
  // argument, and they stay there after the error.
  EXPECT_EQ(lua("broken = B.New() return pcall(B.AppendFormatObject1, broken, 'ab{0}{1}', 5), broken:ToString()"), "false ab5");
}

TEST_F(TextFacades, ConvertNumbersAndBytes) {
  // The parentheses around gsub drop its second result, the number of replacements, which would
  // otherwise show up as an extra value in the cases.
  lua("E = EngineEx function hex(bytes) return (bytes:gsub('.', function(c) return ('%02x'):format(c:byte()) end)) end");
  // GetByte limits -1 to 0 and 256 to 255, but takes the low byte 0xCC, or 204, from the colour
  // value 0xFF3366CC. With the limits reversed, Clamp(5, 10, 1) answers the lower one, 10.
  // FloatConverToInt32 divides and cuts towards zero, so -7 by 2 gives -3; 1 by 0 gives the
  // smallest int and 3e9 the largest. Base 10 keeps the minus sign while bases 2 and 16 show the
  // 32-bit pattern, so -2 has 32 binary digits. Bytes come lowest first: 1 reads 01000000.
  // Changing a clone must leave its source alone.
  expect({
      {"E.GetByte(-1), E.GetByte(256), E.ColorByByte(511, 0, 0, 0).r, E.ColorByByte(255, 128, 0, 255).g", "255 0 255.0 128.0"},
      {"E.Round(2.345, 2), E.Round(1.005, 2), E.Round(2.5, 1), E.Round(3.5, 0), E.Round(0.125, 2), E.Round(-2.5, 0), E.Round(1e17, 2)", "2.35 1.0 2.0 4.0 0.13 -2.0 1e+17"},
      {"E.Round(1, 16)", "!"},
      {"E.Clamp(5, 10, 1), E.Clamp1(0.5, 0, 0.25), E.MaxValue(1, 2), E.MinValue(1, 2), E.Abs(-2147483648)", "10 0.25 2 1 -2147483648.0"},
      {"E.FloatConverToInt32(7, 2), E.FloatConverToInt32(-7, 2), E.FloatConverToInt32(1, 0), E.FloatConverToInt32(0, 0), E.FloatConverToInt32(3e9, 1)", "3 -3 -2147483648 0 2147483647"},
      {"E.ConvertToString(255, 16), E.ConvertToString(-5, 10), #E.ConvertToString(-2, 2), E.ConvertToString(-1, 16)", "ff -5 32 ffffffff"},
      {"E.ConvertToString(1, 3)", "!"},
      {"E.GetByte(0xFF3366CC), E.ConvertToString(0xFF3366CC, 16), hex(E.BitConverterGetIntBytes(0xFFFFFFFE))", "204 ff3366cc feffffff"},
      {"hex(E.BitConverterGetIntBytes(1)), hex(E.BitConverterGetFloatBytes(1)), hex(E.BitConverterGetCharBytes(0x4E2D)), hex(E.BitConverterGetBoolBytes(true)), #E.BitConverterGetBytes(1)", "01000000 0000803f 2d4e 01 8"},
      {"E.Vector3_op_Multiply(E.Vector3_op_Addition(Vector3(1, 2, 3), Vector3(1, 1, 1)), 2) == Vector3(4, 6, 8)", "true"},
      {"E.Quaternion_op_Multiply(Quaternion(1, 0, 0, 0), Quaternion(0, 1, 0, 0)) == Quaternion(0, 0, 1, 0)", "true"},
      {"(function() local a = Vector3(1, 2, 3) local b = a:__clone__() b.x = 9 return a.x, b.x, b.y end)()", "1.0 9.0 2.0"},
      {"(function() local a = MeshPart() a.part = 2 local b = a:__clone__() b.part = 3 return a.part, b.part end)()", "2 3"},
  });
}

TEST_F(TextFacades, EncodeAndHoldArrays) {
  // Elements can be booleans or numbers, so they go through tostring before table.concat, which
  // refuses booleans. The bar keeps empty pieces countable, as in "a|b||c".
  lua("E = EngineEx function all(list) local t = {} for i = 0, #list - 1 do t[#t + 1] = tostring(list[i]) end return table.concat(t, '|') end");
  // At the same position the separator 'ab' wins over 'a', so 'xaby' splits into x and y; without
  // a usable separator the text splits at blanks. A short array keeps 16 bits: 70000 - 65536 =
  // 4464. The contents are put into before because ClearShortArray changes the same array in
  // place, and a nil array is accepted.
  expect({
      {"E.GetBytesByString('é') == '\\xC3\\xA9', E.GetBytesString('\\xC3\\xA9'), E.GetEncodingWithName('UTF-8'):GetStringBytesCount('é')", "true é 2"},
      {"E.GetEncodingWithCodepage(936):GetStringBytes('啊') == '\\xB0\\xA1', E.GetEncodingWithName('utf-8'):GetCharArrayBytes(StringEx.ToCharArray('é!'))", "true é!"},
      {"E.GetEncodingWithName('klingon')", "!"},
      {"all(E.GetSplit('a,b;;c', ',', ';')), all(E.GetSplit('xaby', 'ab', 'a')), all(E.GetSplit('a b', nil, '')), all(E.GetSplit('a', ',', nil))", "a|b||c x|y a|b a"},
      {"all(E.CreateIntArray(0)), all(E.CreateBoolArray(2)), #E.CreateByteArray(3), E.CreateFloatArray(-5)[0]", "0 false|false 3 0.0"},
      {"(function() local a = E.CreateShortArray(2) a[0] = 70000 a[1] = 2 local before = all(a) E.ClearShortArray(a) return before, all(a), E.ClearIntArray(nil) end)()", "4464|2 0|0"},
  });
}

TEST_F(TextFacades, ReadDates) {
  lua("D, T, E = DateTimeEx, TimeSpanEx, EngineEx date = D.DateTimeParseString('2024-01-07 13:30')");
  // An enum value prints its name and equals its enum member but not the number 0. All parts of a
  // negative span are negative: '-00:30' has -30 minutes and -1800 seconds. The text '1.02:03:04'
  // is 1440 + 120 + 3 minutes and 4 seconds, hence 1563.0667, while '25:00' fails because hours
  // end at 23. A time marked Z is read as local time. TryParse reports a bad text with false and
  // the earliest date instead of an error.
  expect({
      {"D.DateTimeDayOfWeek(date), D.DateTimeDayOfWeek(date) == 0, D.DateTimeDayOfWeek(date) == DayOfWeek.Sunday", "Sunday false true"},
      {"T.TimeSpanTotalHours(D.DateTimeTimeOfDay(date)), T.TimeSpanHours(D.DateTimeTimeOfDay(date))", "13.5 13"},
      {"D.DateTimeToStringFormat(date, 'yyyy-MM-dd HH:mm:ss'), D.DateTimeToStringFormat(date), date", "2024-01-07 13:30:00 01/07/2024 13:30:00 01/07/2024 13:30:00"},
      {"D.DateTimeKind(date), D.DateTimeKind(D.DateTimeParseString('2024-01-07T13:30:00Z'))", "Unspecified Local"},
      {"D.DateTimeParseString('soon')", "!"},
      {"D.DateTimeToStringFormat(date, 'Q')", "!"},
      {"T.TimeSpanMinutes(T.TimeSpanParseString('-00:30')), T.TimeSpanTotalSeconds(T.TimeSpanParseString('-00:30'))", "-30 -1800.0"},
      {"T.TimeSpanTotalMinutes(T.TimeSpanParseString('1.02:03:04')), T.TimeSpanDays(T.TimeSpanParseString(' 2 '))", "1563.0666666667 2"},
      {"T.TimeSpanParseString('25:00')", "!"},
      {"E.DataTime_Year(date), E.DataTime_Month(date), E.DataTime_Day(date), E.DataTime_Hour(date), E.DataTime_Minute(date), E.DataTime_DayOfYear(date)", "2024 1 7 13 30 7"},
      {"date:GetDateProperty() == E.DataTime_Date(date), date:GetDateTimeFormatsWithString('d', 1)", "true 2024-01-07"},
      {"date:GetDateTimeFormatsWithString('d', 2)", "!"},
      {"E.DataTime_TryParseByStr('soon')", "false 01/01/0001 00:00:00"},
      {"E.DataTime_Kind(E.DataTime_Now()), E.DataTime_Kind(E.DataTime_UtcNow()), E.DataTime_Hour(E.DataTime_Today())", "Local Utc 0"},
  });
  // The replacement is registered under EngineEx but reached as a method of the date, so both ways
  // must lead to the same entry. It hands back self, which makes the answer equal to the date.
  lua("Host.replace(EngineEx, 'GetDateProperty', function(self) return self end)");
  EXPECT_EQ(lua("return date:GetDateProperty() == date"), "true") << "methods given to other classes can be replaced too";
}

}  // namespace
}  // namespace dance
