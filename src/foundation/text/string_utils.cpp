#include "foundation/text/string_utils.h"

#include "foundation/text/encodings.h"
#include "foundation/text/first_letters.h"
#include "foundation/text/parse.h"
#include "foundation/text/replace.h"

namespace dance {

int StringUtils::GetCHSFirstCharCode(char16_t onechar) {
  HOTFIX_STATIC(GetCHSFirstCharCode, onechar);
  return firstLetterCode(onechar);
}

std::uint32_t StringUtils::GetIntInString(std::string szValue, std::string szStart) {
  HOTFIX_STATIC(GetIntInString, szValue, szStart);
  const auto marker = szStart.empty() ? szValue.npos : szValue.find(szStart);
  const auto rest = marker == szValue.npos ? szValue : szValue.substr(marker + szStart.size());
  return parseInteger<std::uint32_t>(rest.substr(0, rest.find_first_not_of("0123456789"))).value_or(0);
}

bool StringUtils::StringIsInt(std::string value) {
  HOTFIX_STATIC(StringIsInt, value);
  return isNumeric(value);
}

bool StringUtils::StringIsFloat(std::string value, Out<float> result) {
  HOTFIX_STATIC(StringIsFloat, value, result);
  const auto number = parseNumber<double>(value);
  result.value = float(number.value_or(0));
  return number.has_value();
}

std::string StringUtils::ReplaceAll(std::string tInput, std::string tOld, std::string tNew) {
  HOTFIX_STATIC(ReplaceAll, tInput, tOld, tNew);
  if (tOld.empty() || tNew.empty()) return tInput;
  const bool again = tNew.find(tOld) == tNew.npos;
  while (tInput.find(tOld) != tInput.npos) {
    tInput = replaced<char>(tInput, tOld, tNew);
    if (!again) break;
  }
  return tInput;
}

std::string StringUtils::ConvertTraditionalChinese(std::string szSimpleChinese) {
  HOTFIX_STATIC(ConvertTraditionalChinese, szSimpleChinese);
  return szSimpleChinese;
}

FACADE(StringUtils) {
  return {METHOD(GetCHSFirstCharCode), METHOD(GetIntInString), METHOD(StringIsInt), METHOD(StringIsFloat), METHOD(ReplaceAll),
          METHOD(ConvertTraditionalChinese)};
}

}  // namespace dance
