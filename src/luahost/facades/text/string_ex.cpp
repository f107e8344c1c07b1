// The scripts' text operations. Positions and lengths count UTF-16 units, a character is a single unit, and whatever is out of
// range is a script error.
#include "engine/binding/operation.h"
#include "foundation/text/culture.h"
#include "foundation/text/encodings.h"
#include "foundation/text/replace.h"

namespace dance {

// Has no state of its own: it gives the scripts a type name, and the FACADE table at the end
// attaches functions to it, some from here and some from the text library.
class StringEx {
  CLASS(StringEx, void)
};

namespace {

using Text = std::string_view;
using CharArray = Shared<List<char16_t>>;
using Pieces = std::vector<std::string>;

[[noreturn]] void outOfRange() { throw std::out_of_range("a position or length outside the text"); }

/// Whether a position is between the two units of a character.
bool isWithinCharacter(Text text, int index) {
  // Both halves of a two-unit character lead to the same byte, so equal tails mean the index is at
  // the second half. In "a😀b" the tails from 1 and 2 are both 5 bytes long, so 2 is within a
  // character; the tail from 0 has 6, so 1 is not.
  return index > 0 && substringFrom(text, index).size() == substringFrom(text, index - 1).size();
}

char16_t charAt(Text text, int index) {
  const Text rest = substringFrom(text, index);
  // A position equal to the length passes substringFrom, but there is no unit to return there.
  if (rest.empty()) outOfRange();
  // Converts just this character, to one or two units, and uses the bool as the index: 0 for the
  // first unit, 1 for the second.
  return toUtf16(rest.substr(0, characterAt(rest, 0).bytes))[isWithinCharacter(text, index)];
}

// ---- searching

bool contains(Text text, Text what) { return text.find(what) != text.npos; }
template <bool (*Test)(Text, Text)>
bool ignoringCase(Text text, Text what) {
  // Both sides are folded before the test, so the tests themselves know nothing about case.
  return Test(culture::folded(text), culture::folded(what));
}

int placeOf(Text text, Text what, int start) {
  start += isWithinCharacter(text, start);  // skips the second half of a character that began before `start`
  const int at = culture::find(substringFrom(text, start), what);
  // The search ran in the tail, so `start` is added back, but not to -1, which must stay
  // recognisable as "not found".
  return at < 0 ? at : at + start;
}
int placeOf(Text text, char16_t unit, int start) {  // npos is -1
  substringFrom(text, start);  // throws when `start` is beyond the text
  // In ASCII text byte and unit positions are the same, so the bytes can be searched without a
  // conversion. A unit from 0x80 up cannot occur in it.
  if (isAscii(text)) return unit < 0x80 ? int(text.find(char(unit), start)) : -1;
  return int(toUtf16(text).find(unit, start));
}
// The type of `what` picks the placeOf overload, for a text or for a single unit; findFrom and
// findWithin work the same way.
template <class What>
int find(Text text, What what) {
  return placeOf(text, what, 0);
}
template <class What>
int findFrom(Text text, What what, int start) {
  return placeOf(text, what, start);
}
template <class What>
int findWithin(Text text, What what, int start, int count) {
  const Text range = substring(text, start, count);
  // Cuts off the end but keeps the beginning, so positions still count from the start of the whole
  // text: 'c' in "abcabc" with start 3 and count 3 gives 5, not 2.
  return placeOf(Text(text.begin(), range.end()), what, start);
}

// ---- cutting and joining

std::string remove(Text text, int start) {
  const Text rest = substringFrom(text, start);
  // Removing from the very end is an error, although substringFrom accepts that position.
  if (rest.empty()) outOfRange();
  return {text.begin(), rest.begin()};
}
std::string removeCount(Text text, int start, int count) {
  // A view into `text`, so its two ends mark the bytes to keep before and after it.
  const Text gone = substring(text, start, count);
  return std::string(text.begin(), gone.begin()).append(gone.end(), text.end());
}
std::string replaceAll(Text text, Text old, std::optional<Text> with) {
  // A missing replacement counts as an empty one, so the occurrences are deleted.
  return replaced<char>(text, old, with.value_or(""));
}

template <bool left>
std::string padWith(Text text, int width, char16_t fill) {
  constexpr int widest = 1 << 20;
  if (width < 0 || width > widest) outOfRange();
  // A width of 5 and a text of 3 units give 2 fill units. A text that is already wide enough gets
  // none, as the difference is held at 0.
  const std::string padding = toUtf8(std::u16string(std::max(0, width - unitCount(text)), fill));
  return left ? padding + std::string(text) : std::string(text) + padding;
}
template <bool left>
std::string pad(Text text, int width) {
  return padWith<left>(text, width, u' ');
}

/// The characters to trim or to cut at; without any, white space.
class Wanted {
 public:
  // A null list and an empty list are the same here: both select white space.
  explicit Wanted(const CharArray& units) : units_(units ? units->items : std::vector<char16_t>()) {}
  bool operator()(char32_t c) const {
    if (units_.empty()) return isSpace(c);
    const auto asked = [&](char16_t unit) { return std::find(units_.begin(), units_.end(), unit) != units_.end(); };
    std::u16string units;
    appendUnits(units, c);
    // A character of two units matches when both of its units are in the list.
    return std::all_of(units.begin(), units.end(), asked);
  }

 private:
  std::vector<char16_t> units_;
};

// One pass notes where the first kept character begins and the last one ends; the flags then
// decide which of the two limits applies. For "  ab c " the limits are 2 and 6, so trimming both
// sides leaves "ab c".
template <bool start, bool end>
std::string trimChars(Text text, CharArray characters) {
  const Wanted wanted(characters);
  std::size_t first = text.npos, last = 0;  // the range that stays
  for (std::size_t i = 0; i < text.size();) {
    const auto c = characterAt(text, i);
    if (!wanted(c.code)) {
      first = std::min(first, i);
      last = i + c.bytes;
    }
    i += c.bytes;
  }
  // Nothing stays. Without this return, substr would get npos as its position and throw.
  if (first == text.npos) return {};
  if (!start) first = 0;
  return std::string(text.substr(first, end ? last - first : text.npos));
}
std::string trim(Text text) { return trimChars<true, true>(text, nullptr); }

Pieces splitToCount(Text text, CharArray separators, int count) {
  if (count < 0) outOfRange();
  if (!count) return {};
  const Wanted wanted(separators);
  Pieces pieces;
  std::size_t start = 0;
  // Stops one piece early, so the last piece takes the rest with its separators: "a,b,c" with
  // count 2 gives "a" and "b,c". Neighbouring separators give empty pieces, and an empty text
  // gives one empty piece.
  for (std::size_t i = 0; i < text.size() && int(pieces.size()) < count - 1;) {
    const auto c = characterAt(text, i);
    if (wanted(c.code)) {
      pieces.emplace_back(text.substr(start, i - start));
      start = i + c.bytes;
    }
    i += c.bytes;
  }
  pieces.emplace_back(text.substr(start));
  return pieces;
}
Pieces split(Text text, CharArray separators) { return splitToCount(text, separators, std::numeric_limits<int>::max()); }

std::vector<char16_t> chars(Text text) {
  const auto units = toUtf16(text);
  return {units.begin(), units.end()};
}
std::string normalize(Text text) { return culture::normalized(text, 1); }

}  // namespace

// Several script names share a template, and its arguments choose the variant: trimChars<true,
// false> trims the start, and pad<true> fills on the left.
FACADE(StringEx) {
  return {
      OPERATION(GetLength, unitCount),
      OPERATION(GetCharAt, charAt),
      OPERATION(Contains, contains),
      OPERATION(StartsWith, culture::startsWith),
      OPERATION(StartsWithIgnoreCase, ignoringCase<culture::startsWith>),
      OPERATION(EndsWith, culture::endsWith),
      OPERATION(EndsWithIgnoreCase, ignoringCase<culture::endsWith>),
      OPERATION(IndexOfString, find<Text>),
      OPERATION(IndexOfChar, find<char16_t>),
      OPERATION(IndexOfStringStartAt, findFrom<Text>),
      OPERATION(IndexOfCharStartAt, findFrom<char16_t>),
      OPERATION(IndexOfStringStartAtToCount, findWithin<Text>),
      OPERATION(IndexOfCharStartAtToCount, findWithin<char16_t>),
      OPERATION(Insert, inserted),
      OPERATION(Remove, remove),
      OPERATION(RemoveWithCount, removeCount),
      OPERATION(Replace, replaceAll),
      OPERATION(Substring, substringFrom),
      OPERATION(SubstringToLength, substring),
      OPERATION(PadLeft, pad<true>),
      OPERATION(PadLeftWith, padWith<true>),
      OPERATION(PadRight, pad<false>),
      OPERATION(PadRightWith, padWith<false>),
      OPERATION(Trim, trim),
      OPERATION(TrimChars, trimChars<true, true>),
      OPERATION(TrimStartChars, trimChars<true, false>),
      OPERATION(TrimEndChars, trimChars<false, true>),
      OPERATION(Split, split),
      OPERATION(SplitToCount, splitToCount),
      OPERATION(ToCharArray, chars),
      OPERATION(ToLower, culture::lower),
      OPERATION(ToUpper, culture::upper),
      OPERATION(Normalize, normalize),
      OPERATION(NormalizeFrom, culture::normalized),
  };
}

}  // namespace dance
