/*
 * Measures and cuts UTF-8 texts by UTF-16 units, and converts them to and from other encodings.
 * The position functions build on byteOfUnit, which turns a unit into a byte offset; ASCII takes a
 * short way because there a unit is a byte. An Encoding holds a reference to a row of a constant
 * table. Looking one up goes through find, and encode and decode pass the row's iconv name to
 * convert, each with its own way of replacing what fails.
 */
#include "foundation/text/encodings.h"

#include <iconv.h>
#include <unicode/uchar.h>

#include <algorithm>
#include <cerrno>

namespace dance {

std::string validUtf8(std::string_view bytes) { return toUtf8(toUtf16(bytes)); }

int unitCount(std::string_view text) {
  if (isAscii(text)) return int(text.size());
  int units = 0;
  for (std::size_t i = 0; i < text.size();) {
    const auto c = characterAt(text, i);
    i += c.bytes;
    units += c.units();
  }
  return units;
}

std::size_t byteOfUnit(std::string_view text, int unit) {
  if (unit < 0) return text.npos;
  // Only the bytes before the unit need to be ASCII, since then each of them is one unit, whatever
  // follows.
  if (std::size_t(unit) <= text.size() && isAscii(text.substr(0, unit))) return unit;
  std::size_t i = 0;
  while (unit > 0) {
    if (i >= text.size()) return text.npos;
    const auto c = characterAt(text, i);
    unit -= c.units();
    // A position inside a character leaves `i` at its start. Behind an "a", a character of two
    // units and four bytes takes unit 2 from 1 to -1, which gives byte 1, while unit 3 ends at 0
    // and gives byte 5.
    if (unit >= 0) i += c.bytes;
  }
  return i;
}

std::string_view substring(std::string_view text, int start, int count) {
  // Added in 64 bits, so that a large start and count can't overflow.
  const std::int64_t end = std::int64_t(start) + count;
  const bool possible = start >= 0 && count >= 0 && end <= std::int64_t(text.size());  // a text has no more units than bytes
  if (possible && isAscii(text.substr(0, end))) return text.substr(start, count);
  const auto from = byteOfUnit(text, start), to = possible ? byteOfUnit(text, int(end)) : text.npos;
  if (to == text.npos) throw std::out_of_range("a position or length outside the text");
  return text.substr(from, to - from);
}

std::string_view substringFrom(std::string_view text, int start) { return text.substr(substring(text, 0, start).size()); }

std::string inserted(std::string_view text, int at, std::string_view more) {
  const auto rest = substringFrom(text, at);
  return std::string(text.begin(), rest.begin()).append(more).append(rest);
}

bool isSpace(char32_t c) { return c < 0x80 ? c == ' ' || (c >= '\t' && c <= '\r') : u_isUWhiteSpace(UChar32(c)); }

bool isNumeric(char32_t c) {
  // Scripts look at one unit at a time, and half a character is no number.
  return c < 0x80 ? c >= '0' && c <= '9' : c <= 0xFFFF && U_GET_GC_MASK(UChar32(c)) & U_GC_N_MASK;
}

bool isNumeric(std::string_view text) {
  for (std::size_t i = 0; i < text.size();) {
    const auto c = characterAt(text, i);
    if (!isNumeric(c.code)) return false;
    i += c.bytes;
  }
  return !text.empty();
}

// ---- encodings by name

struct EncodingRow {
  int codePage;
  const char* library;     // its name in iconv
  std::string_view names;  // with a space around each
  bool wide = false;       // ASCII characters take more than a byte
};

namespace {

// Constant, so that static fields of other classes can look encodings up.
constexpr EncodingRow encodingRows[] = {
    {65001, "UTF-8", " utf-8 utf8 "},
    {20127, "ASCII", " us-ascii ascii "},
    {1200, "UTF-16LE", " utf-16 utf-16le unicode ucs-2 ", true},
    {1201, "UTF-16BE", " utf-16be unicodefffe ", true},
    {12000, "UTF-32LE", " utf-32 utf-32le ", true},
    // "gb2312" stands for this larger code page, which has the traditional characters as well.
    {936, "GBK", " gb2312 gbk cp936 chinese "},
    {54936, "GB18030", " gb18030 "},
    {950, "CP950", " big5 cp950 "},
    {28591, "ISO-8859-1", " iso-8859-1 latin1 "},
    {1252, "CP1252", " windows-1252 "},
};

// Each row's object is made on first use and handed out again afterwards. The list belongs to one
// instantiation, so named and ofCodePage each keep their own.
template <class Fits>
Shared<Encoding> find(const Fits& fits, const std::string& asked) {
  static std::vector<Shared<Encoding>> made(std::size(encodingRows));
  for (std::size_t i = 0; i < std::size(encodingRows); ++i)
    if (fits(encodingRows[i])) {
      if (!made[i]) made[i] = make<Encoding>(encodingRows[i]);
      return made[i];
    }
  throw std::invalid_argument("no text encoding " + asked);
}

/// Converts a whole text. Where a piece can't be converted, `skip` is told the position, writes a substitute and returns the
/// piece's length.
template <class Out, class Skip>
Out convert(const char* to, const char* from, std::string_view in, const Skip& skip) {
  const iconv_t way = iconv_open(to, from);
  if (way == iconv_t(-1)) throw std::runtime_error(std::string("this system can not convert ") + from + " to " + to);
  const struct Close {
    iconv_t way;
    ~Close() { iconv_close(way); }
  } close{way};
  Out out;
  char* at = const_cast<char*>(in.data());
  std::size_t left = in.size();
  while (left) {
    char buffer[1024];
    char* end = buffer;
    std::size_t room = sizeof buffer;
    // E2BIG only means that the buffer is full; the loop goes on with the bytes that are left.
    const bool failed = iconv(way, &at, &left, &end, &room) == std::size_t(-1) && errno != E2BIG;
    // What was converted before the failure has to be written first, so that the substitute lands
    // behind it.
    out.insert(out.end(), buffer, end);
    if (failed) {
      const std::size_t skipped = std::min<std::size_t>(skip(out, in.size() - left), left);
      at += skipped;
      left -= skipped;
    }
  }
  return out;
}

}  // namespace

Shared<Encoding> Encoding::named(std::string_view name) {
  // The spaces around the word make it match whole names only: "UTF-8" is looked up as " utf-8 ".
  // A space inside the name becomes "_", or "utf-8 utf8" would match across two names.
  std::string word = " ";
  for (const char c : name) word += c >= 'A' && c <= 'Z' ? c | 0x20 : c == ' ' ? '_' : c;
  word += ' ';
  return find([&](const EncodingRow& r) { return r.names.find(word) != r.names.npos; }, std::string(name));
}

Shared<Encoding> Encoding::ofCodePage(int codePage) {
  return find([&](const EncodingRow& r) { return r.codePage == codePage; }, std::to_string(codePage));
}

Bytes Encoding::encode(std::string_view text) const {
  if (row_.codePage == 65001 || (isAscii(text) && !row_.wide)) return {text.begin(), text.end()};
  // With valid input, a failure means that the encoding lacks the character. The position given to
  // the substitute counts in this text, not in the one passed in.
  const std::string valid = validUtf8(text);
  return convert<Bytes>(row_.library, "UTF-8", valid, [&](Bytes& out, std::size_t at) {
    const auto c = characterAt(valid, at);
    out.insert(out.end(), c.units(), '?');
    return c.bytes;
  });
}

std::string Encoding::decode(std::string_view bytes) const {
  // One byte is skipped at a time, so the bytes behind a bad one get their own chance to be
  // decoded.
  return convert<std::string>("UTF-8", row_.library, bytes, [](std::string& out, std::size_t) {
    appendCharacter(out, 0xFFFD);
    return 1;
  });
}

MEMBERS(Encoding) { return {}; }

}  // namespace dance
