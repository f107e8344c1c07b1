// Texts are cut and walked through in UTF-16 units, and some characters take two of these.
#pragma once
#include <unicode/utf16.h>

#include <string_view>

namespace dance {

/// How many units to take from the start of a text: `count`, or one less if that would cut a character in half.
inline std::size_t wholeUnits(std::u16string_view text, std::size_t count) {
  if (count >= text.size()) return text.size();
  U16_SET_CP_START(text.data(), 0, count);
  return count;
}
/// A text without its last character.
inline std::u16string_view shortened(std::u16string_view text) {
  return text.substr(0, text.empty() ? 0 : wholeUnits(text, text.size() - 1));
}

}  // namespace dance
