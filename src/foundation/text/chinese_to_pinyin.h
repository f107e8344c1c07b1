// How Chinese characters are read, for sorting and searching names.
#pragma once
#include "foundation/text/encodings.h"

namespace dance {

class ChineseToPinYin {
  CLASS(ChineseToPinYin, void)
 public:
  inline static Shared<Encoding> CHS = Encoding::named("gb2312"), CHT = Encoding::named("big5");

  /// The syllables, or with isFrist their first letters. Other characters stay as they are.
  static std::string GetPinYin(std::string chrstr, bool isFrist, Ref<bool> isChinese);
  /// Where a letter's characters begin in the Chinese character set; 0 for any other text.
  static int GetLetterCompareValue(std::string letter);
  static int GetCHSFirstCharCode(char16_t onechar);
  static bool IsChsChar(std::string str);
  static void TestAAA();
};

}  // namespace dance
