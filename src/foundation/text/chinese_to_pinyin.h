// How Chinese characters are pronounced, for sorting and searching names.
#pragma once
#include "engine/binding/map.h"
#include "foundation/text/encodings.h"
#include "foundation/text/first_letters.h"

namespace dance {

class ChineseToPinYin {
  CLASS(ChineseToPinYin, void)
 public:
  inline static Shared<Encoding> CHS = Encoding::named("gb2312"), CHT = Encoding::named("big5");

  /// The characters' syllables, or with `isFrist` only their first letters. Signs of the Chinese character set that have none,
  /// such as "，", are left out; all others stay as they are. `isChinese` tells whether the last character is in that set.
  static std::string GetPinYin(std::string chrstr, bool isFrist, Ref<bool> isChinese);
  /// The code at which a letter's characters begin in the Chinese character set; 0 for any other text.
  static int GetLetterCompareValue(std::string letter);
  static int GetCHSFirstCharCode(char16_t onechar);
  static bool IsChsChar(std::string str);
  static void TestAAA();

 private:
  inline static std::vector<int> areacode = letterCodes;
  static const Shared<Map> m_letterValueDic;  // the same codes under "a" to "z"
  static std::string allChineseChar;          // "a:啊阿呵@" for each syllable
};

}  // namespace dance
