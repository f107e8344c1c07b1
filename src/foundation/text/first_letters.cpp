/*
 * Finds the first letter of a Chinese character's pronunciation by searching for its two-byte code
 * in a sorted list.
 */
#include "foundation/text/first_letters.h"

#include <algorithm>

#include "foundation/text/encodings.h"

namespace dance {

Bytes nationalCode(std::string_view text) {
  static const auto encoding = Encoding::named("gb2312");
  return encoding->encode(text);
}

int firstLetterCode(char16_t character, const std::vector<int>& codes) {
  const Bytes bytes = nationalCode(toUtf8({&character, 1}));
  if (bytes.size() == 1) return bytes[0] >= 95 && bytes[0] <= 122 ? bytes[0] - 32 : bytes[0];
  constexpr int lastLetterEnd = 55290;
  const int code = bytes[0] * 256 + bytes[1];
  // Code 45217 lies in the first range and gives 200. Of two equal starts the search passes both,
  // so the later letter counts.
  const auto after = std::ranges::upper_bound(codes, code);
  return after == codes.begin() || code >= lastLetterEnd ? 0 : int(after - codes.begin()) + 199;
}

}  // namespace dance
