/*
 * Searches, compares, maps the case of and normalises UTF-8 texts with ICU. Searching for
 * non-ASCII text and comparing go through one shared collator, while an ASCII pattern is matched
 * by bytes with a look at the accent that may follow. Texts become UTF-16 for the collator's
 * search and for normalising, which is why positions are counted in UTF-16 units. A failure that
 * ICU reports is thrown as a std::runtime_error.
 */
#include "foundation/text/culture.h"

#include <unicode/uchar.h>
#include <unicode/unorm2.h>
#include <unicode/usearch.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

#include "foundation/text/encodings.h"

namespace dance::culture {

namespace {

void check(UErrorCode status) {
  if (U_FAILURE(status)) throw std::runtime_error(u_errorName(status));
}

// The collator is opened on the first call and stays open until the process ends. If opening
// throws, the static stays uninitialised and the next call tries again.
const UCollator* rules() {
  static const UCollator* const open = [] {
    UErrorCode status = U_ZERO_ERROR;
    const UCollator* collator = ucol_open("", &status);
    check(status);
    return collator;
  }();
  return open;
}

// Positions are in UTF-16 units and `to` is exclusive. Both stay -1 without a match, so `to` can't
// equal `length` by accident.
struct Match {
  int from = -1, to = -1;
  int length;  // the length of the whole text
};

Match search(std::string_view text, std::string_view what, bool last) {
  const auto where = toUtf16(text), pattern = toUtf16(what);
  Match match{.length = int(where.size())};
  // ICU refuses to open a search over an empty text, so this counts as no match instead of an
  // error.
  if (where.empty()) return match;
  UErrorCode status = U_ZERO_ERROR;
  const std::unique_ptr<UStringSearch, decltype(&usearch_close)> search(
      usearch_openFromCollator(pattern.data(), int(pattern.size()), where.data(), int(where.size()), rules(), nullptr, &status),
      usearch_close);
  check(status);
  const int at = last ? usearch_last(search.get(), &status) : usearch_first(search.get(), &status);
  check(status);
  if (at != USEARCH_DONE) match.from = at, match.to = at + usearch_getMatchedLength(search.get());
  return match;
}

/// Whether a separate accent begins at that byte. It would change the character before it.
bool accentAt(std::string_view text, std::size_t byte) {
  return byte < text.size() && U_GET_GC_MASK(UChar32(characterAt(text, byte).code)) & U_GC_M_MASK;
}

// One code point always becomes one code point, so "ß" stays "ß" in upper case. The byte length
// can still change, so reserve() is only a first estimate.
template <class Map>
std::string mapped(std::string_view text, Map map) {
  std::string out;
  out.reserve(text.size());
  for (std::size_t i = 0; i < text.size();) {
    const auto c = characterAt(text, i);
    appendCharacter(out, char32_t(map(UChar32(c.code))));
    i += c.bytes;
  }
  return out;
}

std::u16string normalizedBy(const UNormalizer2* rules, const std::u16string& text) {
  std::u16string out = text;
  UErrorCode status;
  do {  // a second time if the result needs more room than it had
    status = U_ZERO_ERROR;
    // On overflow ICU returns the length it needs, so this resize makes the room for the second
    // pass. On success the same resize cuts `out` to the result.
    out.resize(unorm2_normalize(rules, text.data(), int(text.size()), out.data(), int(out.size()), &status));
  } while (status == U_BUFFER_OVERFLOW_ERROR);
  check(status);
  return out;
}

}  // namespace

int compare(std::string_view a, std::string_view b) {
  UErrorCode status = U_ZERO_ERROR;
  const int order = ucol_strcollUTF8(rules(), a.data(), int(a.size()), b.data(), int(b.size()), &status);
  check(status);
  return order;
}

// Plain ASCII is searched for byte by byte. The language rules would treat a line end of two characters as one, and ignore the
// control characters that scripts separate their texts with.

int find(std::string_view text, std::string_view what) {
  if (!isAscii(what)) return search(text, what, false).from;
  // Skips matches whose last letter carries a separate accent. In "e", U+0301, space, "e", a
  // search for "e" passes over byte 0 and finds byte 4, which is returned as unit 3.
  auto at = text.find(what);
  while (at != text.npos && !what.empty() && accentAt(text, at + what.size())) at = text.find(what, at + 1);
  return at == text.npos ? -1 : unitCount(text.substr(0, at));
}

bool startsWith(std::string_view text, std::string_view what) {
  if (!isAscii(what)) return search(text, what, false).from == 0;
  return what.empty() || (text.starts_with(what) && !accentAt(text, what.size()));
}

bool endsWith(std::string_view text, std::string_view what) {
  // Nothing follows a match at the end, so no accent can change it.
  if (isAscii(what)) return text.ends_with(what);
  const auto match = search(text, what, true);
  return match.to == match.length;
}

std::string folded(std::string_view text) {
  return mapped(text, [](UChar32 c) { return u_foldCase(c, U_FOLD_CASE_DEFAULT); });
}
std::string lower(std::string_view text) { return mapped(text, u_tolower); }
std::string upper(std::string_view text) { return mapped(text, u_toupper); }

std::string normalized(std::string_view text, int form) {
  UErrorCode status = U_ZERO_ERROR;
  // ICU owns these instances, so they must not be closed.
  const UNormalizer2* rules = form == 1   ? unorm2_getNFCInstance(&status)
                              : form == 2 ? unorm2_getNFDInstance(&status)
                              : form == 5 ? unorm2_getNFKCInstance(&status)
                              : form == 6 ? unorm2_getNFKDInstance(&status)
                                          : throw std::invalid_argument("no normalisation form " + std::to_string(form));
  check(status);
  return toUtf8(normalizedBy(rules, toUtf16(text)));
}
std::u16string composed(const std::u16string& text) {
  UErrorCode status = U_ZERO_ERROR;
  const UNormalizer2* rules = unorm2_getNFCInstance(&status);
  check(status);
  return normalizedBy(rules, text);
}

}  // namespace dance::culture
