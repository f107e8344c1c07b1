// Small tools for texts.
#pragma once
#include "engine/binding/class_table.h"
#include "foundation/text/first_letters.h"

namespace dance {

class StringUtils {
  CLASS(StringUtils, void)
 public:
  /// The letter under which an address book files a character: 200 to 225 for common Chinese ones, 0 for others, and its own
  /// code (as a capital) for ASCII.
  static int GetCHSFirstCharCode(char16_t onechar);
  /// The number behind a marker: "lv12abc" with "lv" gives 12.
  static std::uint32_t GetIntInString(std::string szValue, std::string szStart);
  static bool StringIsInt(std::string value);
  static bool StringIsFloat(std::string value, Out<float> result);
  /// Repeats until none of the old text is left. If the new text contains the old one, it replaces only once, and if it is
  /// empty, not at all.
  static std::string ReplaceAll(std::string tInput, std::string tOld, std::string tNew);
  /// Scripts know the traditional form of each character. One that they don't know stays as it is.
  static std::string ConvertTraditionalChinese(std::string szSimpleChinese);

 private:
  inline static std::vector<int> areacode = letterCodes;
};

}  // namespace dance
