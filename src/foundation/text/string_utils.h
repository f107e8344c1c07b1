// Small questions about texts.
#pragma once
#include "engine/binding/class_table.h"
#include "foundation/text/first_letters.h"

namespace dance {

class StringUtils {
  CLASS(StringUtils, void)
 public:
  /// Under which letter an address book files a character: 200 to 225 for Chinese ones, the character itself for others.
  static int GetCHSFirstCharCode(char16_t onechar);
  /// The number behind a marker: "lv12abc" with "lv" gives 12.
  static std::uint32_t GetIntInString(std::string szValue, std::string szStart);
  static bool StringIsInt(std::string value);
  static bool StringIsFloat(std::string value, Out<float> result);
  /// Until no old text is left, but only once where the new text holds the old one.
  static std::string ReplaceAll(std::string tInput, std::string tOld, std::string tNew);
  /// The scripts know the other form of each character; one they do not know stays.
  static std::string ConvertTraditionalChinese(std::string szSimpleChinese);

 private:
  inline static std::vector<int> areacode = letterCodes;
};

}  // namespace dance
