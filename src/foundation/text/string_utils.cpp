/*
 * Gives scripts small text tools: number checks, a number behind a marker, repeated replacement
 * and lookups for Chinese characters. Reading and replacing rest on parseInteger, parseNumber and
 * `replaced`, while the traditional forms come from a Lua call for each UTF-16 unit.
 */
#include "foundation/text/string_utils.h"

#include "foundation/calls/script_calls.h"
#include "foundation/text/encodings.h"
#include "foundation/text/parse.h"
#include "foundation/text/replace.h"

namespace dance {

int StringUtils::GetCHSFirstCharCode(char16_t onechar) {
  HOTFIX_STATIC(GetCHSFirstCharCode, onechar);
  return firstLetterCode(onechar, areacode);
}

std::uint32_t StringUtils::GetIntInString(std::string szValue, std::string szStart) {
  HOTFIX_STATIC(GetIntInString, szValue, szStart);
  // An empty marker counts as not found, and then the number is read from the start of the text:
  // "12lv" with "" gives 12.
  const auto marker = szStart.empty() ? szValue.npos : szValue.find(szStart);
  const auto rest = marker == szValue.npos ? szValue : szValue.substr(marker + szStart.size());
  std::size_t end = 0;
  while (end < rest.size() && isNumeric(characterAt(rest, end).code)) end += characterAt(rest, end).bytes;
  // Without digits in front, or above 4294967295, the result is 0.
  return parseInteger<std::uint32_t>(rest.substr(0, end)).value_or(0);
}

bool StringUtils::StringIsInt(std::string value) {
  HOTFIX_STATIC(StringIsInt, value);
  return isNumeric(value);
}

bool StringUtils::StringIsFloat(std::string value, Out<float> result) {
  HOTFIX_STATIC(StringIsFloat, value, result);
  const auto number = parseNumber<double>(value);
  // The result is set on failure too, to 0.
  result.value = float(number.value_or(0));
  return number.has_value();
}

std::string StringUtils::ReplaceAll(std::string tInput, std::string tOld, std::string tNew) {
  HOTFIX_STATIC(ReplaceAll, tInput, tOld, tNew);
  // An empty old text has to stop here, as `replaced` would throw.
  if (tOld.empty() || tNew.empty()) return tInput;
  // If the new text contains the old one, replacing would never end, so it is done only once. Other texts can also grow each
  // time, which `most` limits.
  const std::size_t most = tNew.find(tOld) == tNew.npos ? tInput.size() * tNew.size() : 0;
  // "aaaa" with "aa" to "a" becomes "aa", then "a", and ends. When `most` is 0, a result that
  // isn't empty ends the loop after one round.
  do tInput = replaced<char>(tInput, tOld, tNew);
  while (tInput.size() <= most && tInput.find(tOld) != tInput.npos);
  return tInput;
}

std::string StringUtils::ConvertTraditionalChinese(std::string szSimpleChinese) {
  HOTFIX_STATIC(ConvertTraditionalChinese, szSimpleChinese);
  std::u16string units = toUtf16(szSimpleChinese);
  for (char16_t& unit : units) {
    // The lookup goes by single units, so a character made of a surrogate pair is asked for in two
    // halves. An answer that is missing, empty or false keeps the unit.
    const auto known = ScriptCalls::CSCallLua("GetDataLoader", "GetTraditionalChineseFromSimple", false, {int(unit)});
    if (known && !known->empty() && known->front()) unit = known->front().to<char16_t>();
  }
  return toUtf8(units);
}

FACADE(StringUtils) {
  return {HOST_CONSTRUCTOR, METHOD(GetCHSFirstCharCode), METHOD(GetIntInString), METHOD(StringIsInt), METHOD(StringIsFloat),
          METHOD(ReplaceAll), METHOD(ConvertTraditionalChinese), HIDDEN_FIELD(areacode)};
}

}  // namespace dance
