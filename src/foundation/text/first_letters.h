// The Chinese national character set sorts its common characters by pronunciation, so their codes tell the first letter.
#pragma once
#include <string_view>

#include "engine/binding/marshal.h"

namespace dance {

/// The code at which each letter's characters begin: the first byte times 256, plus the second. A letter with the same code as
/// the next one has no characters.
inline const std::vector letterCodes{45217, 45253, 45761, 46318, 46826, 47010, 47297, 47614, 48119, 48119, 49062, 49324, 49896,
                                     50371, 50614, 50622, 50906, 51387, 51446, 52218, 52698, 52698, 52698, 52980, 53689, 54481};

/// A text in that character set: a Chinese character has two bytes.
Bytes nationalCode(std::string_view text);

/// 200 for "a" to 225 for "z", and 0 for less common characters. A character of one byte gives its own code, or that of the
/// capital letter.
int firstLetterCode(char16_t character, const std::vector<int>& codes);

}  // namespace dance
