/*
 * Turns Chinese characters into their syllables or first letters, and maps letters to codes in the
 * national character set. GetPinYin walks through the UTF-8 text one character at a time and looks
 * syllables up in a table built from pinyin_rows.inc.
 */
#include "foundation/text/chinese_to_pinyin.h"

#include <array>

namespace dance {

namespace {

struct Row {
  std::string_view syllable, characters;
};
constexpr Row rows[] = {
#include "foundation/text/pinyin_rows.inc"
};

/// The syllable of a Chinese character; the first row that holds it wins.
std::string_view syllableOf(char32_t character) {
  constexpr char32_t first = 0x4E00, end = 0xA000;
  // Built once, on the first lookup. The rows are visited from last to first, so an earlier row
  // overwrites a later one: a character in rows 2 and 5 ends up with 2. The rows may only hold
  // characters from 0x4E00 to 0x9FFF, because the index is not checked.
  static const auto known = [] {
    std::array<std::uint16_t, end - first> row{};  // each character's row, counted from 1; 0 for unknown characters
    for (std::size_t r = std::size(rows); r > 0; --r)
      for (const char16_t c : toUtf16(rows[r - 1].characters)) row[c - first] = std::uint16_t(r);
    return row;
  }();
  const int row = character >= first && character < end ? known[character - first] : 0;
  return row ? rows[row - 1].syllable : std::string_view();
}

}  // namespace

const Shared<Map> ChineseToPinYin::m_letterValueDic = [] {
  auto letters = make<Map>();
  for (char letter = 'a'; letter <= 'z'; ++letter) letters->set_Item(std::string(1, letter), letterCodes[letter - 'a']);
  return letters;
}();
std::string ChineseToPinYin::allChineseChar = [] {
  std::string all;
  for (auto& [syllable, characters] : rows) all.append(syllable).append(":").append(characters).append("@");
  return all;
}();

std::string ChineseToPinYin::GetPinYin(std::string chrstr, bool isFrist, Ref<bool> isChinese) {
  HOTFIX_STATIC(GetPinYin, chrstr, isFrist, isChinese);
  std::string out;
  for (std::size_t i = 0; i < chrstr.size();) {
    const auto c = characterAt(chrstr, i);
    const auto text = std::string_view(chrstr).substr(i, c.bytes);
    // Written anew for each character, so the last one decides; an empty text leaves the caller's
    // value untouched.
    isChinese.value = c.units() == 1 && nationalCode(text).size() == 2;
    out += isChinese.value ? syllableOf(c.code).substr(0, isFrist ? 1 : std::string_view::npos) : text;
    i += c.bytes;
  }
  return out;
}

int ChineseToPinYin::GetLetterCompareValue(std::string letter) {
  HOTFIX_STATIC(GetLetterCompareValue, letter);
  // Setting bit 0x20 turns a capital into its small letter, "A" (0x41) into "a" (0x61), since the
  // map only holds small ones.
  return letter.size() == 1 ? m_letterValueDic->find(std::string(1, char(letter[0] | 0x20))).as<int>() : 0;
}

int ChineseToPinYin::GetCHSFirstCharCode(char16_t onechar) {
  HOTFIX_STATIC(GetCHSFirstCharCode, onechar);
  return firstLetterCode(onechar, areacode);
}

bool ChineseToPinYin::IsChsChar(std::string str) {
  HOTFIX_STATIC(IsChsChar, str);
  const Bytes bytes = CHS->encode(str);
  return bytes.size() == 2 && bytes[0] >= 0xB0 && bytes[1] >= 0xA1 && bytes[1] <= 0xF7;
}

void ChineseToPinYin::TestAAA() { HOTFIX_STATIC(TestAAA); }

FACADE(ChineseToPinYin) {
  return {HOST_CONSTRUCTOR, FIELD(CHS), FIELD(CHT), METHOD(GetPinYin), METHOD(GetLetterCompareValue),
          METHOD(GetCHSFirstCharCode), METHOD(IsChsChar), METHOD(TestAAA),
          HIDDEN_FIELD(areacode), HIDDEN_FIELD(m_letterValueDic), HIDDEN_FIELD(allChineseChar)};
}

}  // namespace dance
