/*
 * Rewrites UTF-8 text one code point at a time: next() decodes, append() encodes, and the public
 * functions drop or replace what lies between. Names pass through harmless() first and trimmed()
 * second, then lose their remaining brackets. Nothing is shared between calls but a constant
 * pattern.
 */
#include "texts.h"

#include <unicode/uchar.h>
#include <unicode/unistr.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <regex>
#include <utility>

namespace server {

namespace {

UChar32 next(std::string_view text, std::int32_t& at) {
  UChar32 c;
  // Malformed bytes come out as U+FFFD, so append() gets a valid code point, which its unchecked
  // macro relies on.
  U8_NEXT_OR_FFFD(text.data(), at, std::int32_t(text.size()), c);
  return c;
}
void append(std::string& text, UChar32 c) {
  char bytes[U8_MAX_LENGTH];
  std::int32_t count = 0;
  U8_APPEND_UNSAFE(bytes, count, c);
  text.append(bytes, std::size_t(count));
}

/// Six hexadecimal digits in brackets only begin a colour if the text ends it later. Otherwise they are a number that players
/// should see, so their bracket is replaced.
void keepNumbers(std::string& text) {
  static const std::regex color("\\[[0-9A-Fa-f]{6}\\]");
  int ends = 0;
  // Going backwards, each "[-]" is counted before the colour it ends. In "[ff0000]a[-][123456]"
  // the last mark finds no end and loses its bracket, while "[ff0000]" uses up the one "[-]". The
  // longer replacement only shifts text that has been dealt with.
  for (auto at = text.rfind('['); at != text.npos; at = at ? text.rfind('[', at - 1) : text.npos) {
    const std::string mark = text.substr(at, 8);
    if (mark.starts_with("[-]")) ++ends;
    else if (!std::regex_match(mark, color)) continue;
    else if (ends) --ends;
    else text.replace(at, 1, "［");
  }
}

}  // namespace

std::string harmless(std::string_view text, std::size_t characters) {
  std::string out;
  // Dropped control characters count towards the limit, too.
  for (std::int32_t i = 0; i < std::int32_t(text.size()) && characters; --characters) {
    UChar32 c = next(text, i);
    if (c == '<') c = U'‹';
    if (c == '@') c = U'＠';
    if (c == '\\') c = U'＼';
    if (!u_iscntrl(c)) append(out, c);
  }
  keepNumbers(out);
  return out;
}

std::string trimmed(std::string_view text) {
  constexpr UChar32 emptyBraille = 0x2800;
  std::string out;
  bool apart = false;
  for (std::int32_t i = 0; i < std::int32_t(text.size());) {
    const UChar32 c = next(text, i);
    if (u_hasBinaryProperty(c, UCHAR_DEFAULT_IGNORABLE_CODE_POINT)) continue;
    if (u_isUWhiteSpace(c) || c == emptyBraille) {
      // A blank is only remembered here and written before the next visible character, so " a  b "
      // becomes "a b" and the blank at the end is lost.
      apart = !out.empty();
      continue;
    }
    if (std::exchange(apart, false)) out += ' ';
    append(out, c);
  }
  return out;
}

std::string asName(std::string_view text) {
  std::string out;
  for (const char c : trimmed(harmless(text, longestName))) {
    // Going byte by byte works because "[" can't occur inside a longer UTF-8 sequence.
    if (c == '[') out += "［";
    else out += c;
  }
  return out;
}

std::string foldedCase(std::string_view text) {
  std::string out;
  return icu::UnicodeString::fromUTF8(text).foldCase().toUTF8String(out);
}

bool isPlainKey(std::string_view key) {
  const auto plain = [](unsigned char c) { return c < 128 && (std::isalnum(c) || c == '_' || c == '-' || c == '.'); };
  return !key.empty() && key.size() <= 128 && key.front() != '.' && std::ranges::all_of(key, plain);
}

}  // namespace server
