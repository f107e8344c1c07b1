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

const UCollator* rules(Letters letters) {
  static const auto open = [](UCollationStrength strength) {
    UErrorCode status = U_ZERO_ERROR;
    UCollator* collator = ucol_open("", &status);
    check(status);
    ucol_setStrength(collator, strength);
    return collator;
  };
  static const UCollator *exact = open(UCOL_TERTIARY), *loose = open(UCOL_SECONDARY);
  return letters == Letters::AsTheyAre ? exact : loose;
}

struct Match {
  int from = -1, to = -1;
  int length;  // of the whole text
};

Match search(std::string_view text, std::string_view what, Letters letters, bool last) {
  const auto where = toUtf16(text), pattern = toUtf16(what);
  Match match{.length = int(where.size())};
  if (where.empty()) return match;
  UErrorCode status = U_ZERO_ERROR;
  const std::unique_ptr<UStringSearch, decltype(&usearch_close)> search(
      usearch_openFromCollator(pattern.data(), int(pattern.size()), where.data(), int(where.size()), rules(letters), nullptr, &status),
      usearch_close);
  check(status);
  const int at = last ? usearch_last(search.get(), &status) : usearch_first(search.get(), &status);
  check(status);
  if (at != USEARCH_DONE) match.from = at, match.to = at + usearch_getMatchedLength(search.get());
  return match;
}

bool sameLetters(std::string_view a, std::string_view b) {
  return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return u_tolower(UChar32(x)) == u_tolower(UChar32(y)); });
}

/// ASCII texts need no rules: byte by byte gives the same.
bool fits(std::string_view piece, std::string_view what, Letters letters) {
  return letters == Letters::AsTheyAre ? piece == what : sameLetters(piece, what);
}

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

}  // namespace

int find(std::string_view text, std::string_view what) {
  if (what.empty()) return 0;
  if (isAscii(text) && isAscii(what)) return int(text.find(what));  // npos is -1
  return search(text, what, Letters::AsTheyAre, false).from;
}

bool startsWith(std::string_view text, std::string_view what, Letters letters) {
  if (isAscii(text) && isAscii(what)) return fits(text.substr(0, what.size()), what, letters);
  return what.empty() || search(text, what, letters, false).from == 0;
}

bool endsWith(std::string_view text, std::string_view what, Letters letters) {
  if (isAscii(text) && isAscii(what)) return text.size() >= what.size() && fits(text.substr(text.size() - what.size()), what, letters);
  if (what.empty()) return true;
  const auto match = search(text, what, letters, true);
  return match.to == match.length;
}

std::string lower(std::string_view text) { return mapped(text, u_tolower); }
std::string upper(std::string_view text) { return mapped(text, u_toupper); }

std::string normalized(std::string_view text, int form) {
  UErrorCode status = U_ZERO_ERROR;
  const UNormalizer2* rules = form == 1   ? unorm2_getNFCInstance(&status)
                              : form == 2 ? unorm2_getNFDInstance(&status)
                              : form == 5 ? unorm2_getNFKCInstance(&status)
                              : form == 6 ? unorm2_getNFKDInstance(&status)
                                          : throw std::invalid_argument("no normalisation form " + std::to_string(form));
  check(status);
  const auto units = toUtf16(text);
  std::u16string out = units;
  do {  // a second time with the room that the first asked for
    status = U_ZERO_ERROR;
    out.resize(unorm2_normalize(rules, units.data(), int(units.size()), out.data(), int(out.size()), &status));
  } while (status == U_BUFFER_OVERFLOW_ERROR);
  check(status);
  return toUtf8(out);
}

}  // namespace dance::culture
