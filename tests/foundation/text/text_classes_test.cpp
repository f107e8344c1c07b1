// The text classes as scripts call them.
#include "script.h"

namespace dance {
namespace {

// The script state is closed before each test as well as after it, so replacements and globals
// from elsewhere cannot change the answers.
struct TextClasses : testing::Test {
  void SetUp() override { vm::close(); }
  void TearDown() override { vm::close(); }
  static void expect(std::initializer_list<std::pair<const char*, const char*>> cases) {
    // The code runs behind a return, so one row can check several results, which lua() joins with
    // spaces.
    for (auto& [code, want] : cases) EXPECT_EQ(lua("return " + std::string(code)), want) << code;
  }
};

TEST_F(TextClasses, ParseTolerantly) {
  // Number parsers answer 0 for anything unreadable or out of range, and ParseEnum answers its
  // last argument. Version parts weigh a million, a thousand and one: 3.10.5 gives 3010005; an
  // empty part counts as 0 and a fourth is ignored. CustomStartsWith compares just the shorter
  // length, so 'ab' passes for 'abc'. The card check also returns the birth date as text, even
  // when the check digit or the date itself is wrong; the last row fails with that text empty.
  expect({
      {"GlobalFunction.ParseInt(' 42 '), GlobalFunction.ParseInt('4.2'), GlobalFunction.ParseInt(), GlobalFunction.ParseInt('2147483648')", "42 0 0 0"},
      {"GlobalFunction.Parseuint('-1'), GlobalFunction.ParseByte('256'), GlobalFunction.ParseFloat('1,000.5')", "0 0 1000.5"},
      {"GlobalFunction.ParseBool('TRUE'), GlobalFunction.ParseBool('1')", "true false"},
      {"GlobalFunction.ParseEnum(DayOfWeek, 'Monday', 1), GlobalFunction.ParseEnum(DayOfWeek, 'x', 1), GlobalFunction.ParseEnum(nil, 'Monday', 2), GlobalFunction.ParseEnum('DayOfWeek', 'Monday', 3)", "Monday 1 2 3"},
      {"GlobalFunction.BuildVersionToInt('3.10.5'), GlobalFunction.BuildVersionToInt('3..1'), GlobalFunction.BuildVersionToInt('1.2.3.4'), GlobalFunction.BuildVersionToInt('a.b')", "3010005 3000001 1002003 0"},
      {"GlobalFunction.CustomStartsWith('ab', 'abc'), GlobalFunction.CustomStartsWith('', 'x'), GlobalFunction.CustomStartsWith('abd', 'abc')", "true true false"},
      {"(pcall(GlobalFunction.CustomStartsWith, 'a', nil)), (pcall(GlobalFunction.CheckIphoneNumIsSure, nil))", "false false"},
      {"GlobalFunction.CheckIphoneNumIsSure('13812345678'), GlobalFunction.CheckIphoneNumIsSure('03812345678')", "true false"},
      {"GlobalFunction.CalcStringMd5('abc'), GlobalFunction.CalcStringMd5(nil) == ''", "900150983CD24FB0D6963F7D28E17F72 true"},
      {"GlobalFunction.FloatToString(2.5, 'F2'), GlobalFunction.FloatToString(0, 'F2')", "2.50 0"},
      // the check digits are those of the standard's own examples
      {"GlobalFunction.CheckChinaIDCardNumberFormat('11010519491231002X', '')", "true 1949-12-31"},
      {"GlobalFunction.CheckChinaIDCardNumberFormat('440524188001010014', '')", "true 1880-01-01"},
      {"GlobalFunction.CheckChinaIDCardNumberFormat('440524188001010015', '')", "false 1880-01-01"},
      {"GlobalFunction.CheckChinaIDCardNumberFormat('110105194902310026', '')", "false 1949-02-31"},
      {"GlobalFunction.CheckChinaIDCardNumberFormat('100105194912310020', 'x')", "false "},
  });
}

TEST_F(TextClasses, ReadSettingsInSections) {
  // The text packs the edge cases together: a setting before any section is dropped, an empty []
  // leaves the current section open, and a section that returns as [SYS] continues Sys. For a
  // repeated key the first value stays, so TipTime is 3. The blank before an equals sign belongs
  // to the key, and the one after it to the value.
  lua("r = Host.IniReader() r:Parse('x=0\\n[Sys]\\r\\nTipTime=3\\r\\ntiptime=5\\r\\n[]\\r\\n  ;note=1\\r\\na=b=c\\r\\n=none\\r\\n[t]\\r\\nkey = value \\r\\n[SYS]\\r\\nhalf=3.5')");
  // GetInt falls back to its default for 3.5, which GetDouble reads. In the last row Parse('')
  // returns nothing true, so the or goes on to show that the old settings survive.
  expect({
      {"r:GetFloat('SYS', 'TIPTIME', 1), r:GetInt('sys', 'half', 7), r:GetDouble('sys', 'half', 7), r:GetInt('sys', 'none', 7)", "3.0 7 3.5 7"},
      {"r:GetValue('sys', 'a'), r:GetValue('t', 'key ') == ' value', r:GetValue('t', 'key') == '', r:GetValue('', 'x') == ''", "b=c true true true"},
      {"r.m_dicIniData:get_Item('sys'):get_Item('a'), #r.m_dicIniData", "b=c 2"},
      {"r:GetString('t', 'key', 'other'), r:Parse('') or r:GetString('sys', 'A', 'other')", "other b=c"},
  });
}

TEST_F(TextClasses, KnowAdultsByTheServersClock) {
  // This is 13:30:05 UTC on that day. The limit is 18 years counted to the day: born on 2006-01-07
  // is adult, one day later is not. Unreadable and missing dates count as not adult.
  lua("GlobalValue.RecvServerTime = 1704634205");  // 2024-01-07
  expect({
      {"GlobalFunction.CheckIsAdult('2006-01-07'), GlobalFunction.CheckIsAdult('2006-01-08'), GlobalFunction.CheckIsAdult('2005-11-30')", "true false true"},
      {"GlobalFunction.CheckIsAdult('2006-02-01'), GlobalFunction.CheckIsAdult('x'), GlobalFunction.CheckIsAdult(nil)", "false false false"},
  });
  lua("GlobalValue.RecvServerTime = 0");
}

TEST_F(TextClasses, FormatWithoutFailing) {
  // A leading nil is skipped and the next argument is the format. Without values the text comes
  // back untouched, doubled braces included. A malformed text has the highest place -1. IsNumberic
  // accepts characters such as ½ but no sign. Blanks inside Base64 are ignored.
  expect({
      {"StringFormat.Format('{0,3:D2}|{1}', 5, 'x'), StringFormat.Format(nil, '{0}', 1)", " 05|x 1"},
      {"StringFormat.Format('{{0}} plain'), StringFormat.GetMaxPlaceHolderValue('{0} {12:F2}'), StringFormat.GetMaxPlaceHolderValue('} {1}')", "{{0}} plain 12 -1"},
      {"StringFormat.Format(451, 1) == '', StringFormat.Format(MESSAGE_ID.NONE, 1) == ''", "true true"},
      {"StringFormat.IsNumberic(''), StringFormat.IsNumberic('12½'), StringFormat.IsNumberic('-1')", "false true false"},
      {"StringFormat.StringToBase64('中a'), StringFormat.Base64ToString('5Lit YQ==')", "5LitYQ== 中a"},
  });
  // Log lines are collected in a script global, so that the failures below can be checked by what
  // they report.
  lua("lines = '' Host.replace(Host.ClientLog, 'LogToFile', function(_, message) lines = lines .. message .. ';' end)");
  // On failure Format returns its pattern unchanged and logs the reason; even an error raised by a
  // value's own __tostring must not escape. The lines row has to come last because it reads what
  // the rows above logged.
  expect({
      {"StringFormat.Format('{0} {1}', 1), StringFormat.Format('{0:D2}', 1.5), StringFormat.Base64ToString('?') == ''", "{0} {1} {0:D2} true"},
      {"StringFormat.Format('{0}', setmetatable({}, {__tostring = function() error('no text', 0) end}))", "{0}"},
      {"lines", "String format: PlaceHolderMaxValue Not Less Than Params Length!;String format is exception, error code : a number has no "
                "format \"D\";Base64ToString, error code : not a Base64 text;String format is exception, error code : no text;"},
  });
}

TEST_F(TextClasses, AnswerQuestions) {
  // ReplaceAll repeats until nothing is left to replace: aaab becomes aab, then ab. It cannot do
  // so when the replacement contains the searched text, hence baba after one pass. For ab to bbaa
  // each round creates new matches, so the length check proves that the growth is stopped.
  // GetIntInString reads the digits behind the given prefix and answers 0 if the prefix is missing
  // or the number is too large.
  expect({
      {"StringUtils.GetIntInString('lv12abc', 'lv'), StringUtils.GetIntInString('lv12', 'x'), StringUtils.GetIntInString('99999999999', '')", "12 0 0"},
      {"StringUtils.StringIsInt('12'), StringUtils.StringIsInt('-12')", "true false"},
      {"StringUtils.StringIsFloat('-1.5e1')", "true -15.0"},
      {"StringUtils.StringIsFloat('x')", "false 0.0"},
      {"StringUtils.ReplaceAll('aaab', 'aa', 'a'), StringUtils.ReplaceAll('ab', 'a', ''), StringUtils.ReplaceAll('aa', 'a', 'ba')", "ab ab baba"},
      {"StringUtils.ReplaceAll(',,,', ',,', ',0,'), #StringUtils.ReplaceAll('aab', 'ab', 'bbaa') < 100", ",0,0, true"},
      {"StringUtils.GetCHSFirstCharCode(97), StringUtils.GetCHSFirstCharCode(53), StringUtils.GetCHSFirstCharCode(utf8.codepoint('啊')), "
       "StringUtils.GetCHSFirstCharCode(utf8.codepoint('座')), StringUtils.GetCHSFirstCharCode(utf8.codepoint('鑫'))", "65 53 200 225 0"},
  });
}

TEST_F(TextClasses, TurnSimplifiedChineseIntoTraditional) {
  // The stub knows a single character and answers nil for others, which must then stay as they
  // are. It is asked per UTF-16 unit, so the emoji's two halves must also come out together.
  lua("package.preload['Lua.Loader.LuaClassMgr'] = function() "
      "  local function other(_, unit) return unit == utf8.codepoint('乐') and utf8.codepoint('樂') or nil end "
      "  LuaClassMgr = {GetDataLoader = function() return {GetTraditionalChineseFromSimple = other} end} end");
  expect({{"StringUtils.ConvertTraditionalChinese('音乐a😀')", "音樂a😀"}});
}

TEST_F(TextClasses, ReadChinese) {
  // A character has one fixed reading whatever its neighbours, so 长行乐重 reads chang, hang, le,
  // chong. With the second argument true, just the first letters are kept. Characters without a
  // reading pass through and turn the second result false. GetLetterCompareValue ignores case and
  // answers 0 for anything but a single letter.
  expect({
      {"ChineseToPinYin.GetPinYin('长行乐重', false, false)", "changhanglechong true"},
      {"ChineseToPinYin.GetPinYin('嗯虐冷特', false, false)", "nnuelengte true"},
      {"ChineseToPinYin.GetPinYin('王小明😀a', true, false)", "wxm😀a false"},
      {"ChineseToPinYin.GetLetterCompareValue('B'), ChineseToPinYin.GetLetterCompareValue('ab'), ChineseToPinYin.GetLetterCompareValue('[')", "45253 0 0"},
      {"ChineseToPinYin.IsChsChar('啊'), ChineseToPinYin.IsChsChar('啊啊'), ChineseToPinYin.IsChsChar('a'), ChineseToPinYin.IsChsChar('、')", "true false false false"},
  });
  lua("Host.replace(ChineseToPinYin, 'TestAAA')");
  // Indexes count from 0 here, so areacode[1] belongs to the second letter and equals the entry
  // for b.
  expect({
      {"ChineseToPinYin.areacode[1], ChineseToPinYin.m_letterValueDic:get_Item('b')", "45253 45253"},
      {"ChineseToPinYin.allChineseChar:match('^.-@')", "a:啊阿呵吖嗄腌锕錒@"},
  });
}

}  // namespace
}  // namespace dance
