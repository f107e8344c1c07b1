/*
 * Converts between UTF-8 and UTF-16 one code point at a time. toUtf16 reads with characterAt and
 * writes with appendUnits; toUtf8 joins surrogates itself and writes with appendCharacter.
 * Malformed input doesn't fail, but turns into U+FFFD.
 */
#include "engine/binding/utf16.h"

#include <cstring>

namespace dance {

// ORs eight bytes at a time into `high`, then the rest singly. One byte from 0x80 up leaves its
// top bit set. memcpy is used because the text may start at an unaligned address.
bool isAscii(std::string_view text) {
  const char* at = text.data();
  std::size_t left = text.size();
  std::uint64_t high = 0, word;
  for (; left >= sizeof word; at += sizeof word, left -= sizeof word) {
    std::memcpy(&word, at, sizeof word);
    high |= word;
  }
  for (; left; ++at, --left) high |= std::uint8_t(*at);
  return !(high & 0x8080808080808080u);
}

// `byte` must be less than the size. E2 82 AC gives 2, then 0x82, then 0x20AC.
Character characterAt(std::string_view text, std::size_t byte) {
  constexpr Character wrong{0xFFFD, 1};
  const std::uint8_t first = text[byte];
  if (first < 0x80) return {first, 1};
  const int bytes = first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
  if (first < 0xC2 || first > 0xF4 || byte + bytes > text.size()) return wrong;
  char32_t code = first & (0x7F >> bytes);
  for (int i = 1; i < bytes; ++i) {
    const std::uint8_t next = text[byte + i];
    if ((next & 0xC0) != 0x80) return wrong;
    code = code << 6 | (next & 0x3F);
  }
  // Refuses overlong forms: E0 80 80 decodes to 0, but three bytes must give at least 0x800.
  constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};
  if (code < least[bytes] || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) return wrong;
  return {code, bytes};
}

void appendCharacter(std::string& text, char32_t c) {
  if (c < 0x80) {
    text += char(c);
    return;
  }
  const int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
  // The cast keeps the low eight bits: for U+20AC, 0x1FE0 | 2 becomes E2.
  text += char((0xFF << (7 - more)) | c >> (6 * more));
  for (int i = more - 1; i >= 0; --i) text += char(0x80 | (c >> (6 * i) & 0x3F));
}

void appendUnits(std::u16string& units, char32_t c) {
  if (c > 0xFFFF) {
    // 0xD7C0 is 0xD800 less 0x10000 >> 10, so U+1F600 gives D83D, then DE00.
    units += char16_t(0xD7C0 + (c >> 10));
    c = 0xDC00 | (c & 0x3FF);
  }
  units += char16_t(c);
}

std::u16string toUtf16(std::string_view text) {
  if (isAscii(text)) return {text.begin(), text.end()};
  std::u16string units;
  // Enough for the whole result, since no character takes more units than bytes.
  units.reserve(text.size());
  for (std::size_t i = 0; i < text.size();) {
    const auto c = characterAt(text, i);
    appendUnits(units, c.code);
    i += c.bytes;
  }
  return units;
}

std::string toUtf8(std::u16string_view units) {
  std::string text;
  text.reserve(units.size());
  for (std::size_t i = 0; i < units.size(); ++i) {
    char32_t c = units[i];
    if (c >= 0xD800 && c < 0xE000) {
      const char32_t next = i + 1 < units.size() ? units[i + 1] : 0;
      if (c < 0xDC00 && next >= 0xDC00 && next < 0xE000) {
        c = 0x10000 + ((c & 0x3FF) << 10 | (next & 0x3FF));
        ++i;
      } else {
        c = 0xFFFD;
      }
    }
    appendCharacter(text, c);
  }
  return text;
}

}  // namespace dance
