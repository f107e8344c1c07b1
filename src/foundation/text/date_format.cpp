// Dates and time spans as texts.
#include "foundation/text/date_text.h"
#include "foundation/text/date_time.h"
#include "foundation/text/number_text.h"

namespace dance {

namespace {

using Formats = std::vector<std::string_view>;

// Order matters in these lists: toText uses the first pattern that a letter yields, while allForms
// returns them all.
const Formats shortDates{"MM/dd/yyyy", "yyyy-MM-dd"}, longDates{"dddd, dd MMMM yyyy"};
const Formats shortTimes{"HH:mm", "hh:mm tt", "H:mm", "h:mm tt"}, longTimes{"HH:mm:ss", "hh:mm:ss tt", "H:mm:ss", "h:mm:ss tt"};

/// What a format letter stands for: each form of the date combined with each form of the time.
struct Standard {
  // Each character in here selects the row by itself, and case counts: "d" and "D" are different
  // rows, "m" and "M" the same one.
  std::string_view letters;
  Formats dates, times;
};
// The rows copy the lists above during initialisation, so those must stay defined before this
// table.
const Standard standards[] = {
    {"d", shortDates, {}},
    {"D", longDates, {}},
    {"f", longDates, shortTimes},
    {"FU", longDates, longTimes},
    {"g", shortDates, shortTimes},
    {"G", shortDates, longTimes},
    {"mM", {"MMMM dd"}, {}},
    {"yY", {"yyyy MMMM"}, {}},
    {"t", {}, shortTimes},
    {"T", {}, longTimes},
    {"oO", {"yyyy-MM-ddTHH:mm:ss.fffffffK"}, {}},
    {"rR", {"ddd, dd MMM yyyy HH:mm:ss 'GMT'"}, {}},
    {"s", {"yyyy-MM-ddTHH:mm:ss"}, {}},
    {"u", {"yyyy-MM-dd HH:mm:ssZ"}, {}},
};

// Combines the patterns with the date in the outer loop: "g" gives 2 x 4 = 8 patterns, beginning
// with "MM/dd/yyyy HH:mm".
std::vector<std::string> patternsOf(char letter) {
  for (auto& s : standards) {
    if (s.letters.find(letter) == s.letters.npos) continue;
    std::vector<std::string> all;
    // Stands in for a missing half, so that its loop still runs once and adds nothing.
    const Formats none{""};
    for (auto date : s.dates.empty() ? none : s.dates)
      for (auto time : s.times.empty() ? none : s.times)
        all.push_back(std::string(date) + (date.empty() || time.empty() ? "" : " ") + std::string(time));
    return all;
  }
  throw FormatError("a date has no format \"" + std::string(1, letter) + "\"");
}

std::string padded(std::int64_t value, int width) { return Number(value).toText("D" + std::to_string(width)); }

// An unspecified date counts as local here. The sign comes from the whole span, because hours() is
// 0 for an offset of minus 30 minutes. An offset of -5:30 gives "-5", "-05" or "-05:30" for widths
// 1, 2 and 3.
std::string offset(const DateTime& date, int width) {
  const auto zone = date.kind() == DateTimeKind::Utc ? TimeSpan() : date - DateTime(date.ticks(), DateTimeKind::Local).toUtc();
  const std::string hours = (zone.ticks < 0 ? "-" : "+") + padded(std::abs(zone.hours()), std::min(width, 2));
  return width < 3 ? hours : hours + ":" + padded(std::abs(zone.minutes()), 2);
}

/// The fraction of a second, cut to `width` digits; without trailing zeros if they are `optional`.
std::string fraction(const DateTime& date, int width, bool optional) {
  if (width > 7) throw FormatError("a date has no more than 7 decimals of a second");
  // The digits are cut, not rounded: 1,290,000 ticks are "1290000", and a width of 2 leaves "12".
  std::string digits = padded(date.ticks() % TimeSpan::second, 7).substr(0, width);
  // When all digits are zeros the search returns npos, and npos + 1 wraps to 0, so the whole text
  // is erased.
  if (optional) digits.erase(digits.find_last_not_of('0') + 1);
  return digits;
}

// Walks the pattern by runs of one repeated character. Each case writes its text and may change
// `used`, the number of pattern bytes to skip, which must stay above 0 for the loop to end.
std::string byPattern(const DateTime& date, std::string_view pattern) {
  using namespace date_text;
  std::string out;
  for (std::size_t i = 0; i < pattern.size();) {
    const char c = pattern[i];
    const int run = int(std::min(pattern.find_first_not_of(c, i), pattern.size()) - i);
    const auto number = [&](int value, int most = 2) { out += padded(value, std::min(run, most)); };
    const auto name = [&](std::string_view full) { out += run == 3 ? full.substr(0, shortLength) : full; };
    std::size_t used = run;
    switch (c) {
      // The year passes its own run as the limit, as it may need more than two digits. Up to two
      // letters give the year within its century: 2024 becomes "24".
      case 'y': run > 2 ? number(date.year(), run) : number(date.year() % 100); break;
      case 'M': run > 2 ? name(months[date.month() - 1]) : number(date.month()); break;
      case 'd': run > 2 ? name(days[int(date.dayOfWeek())]) : number(date.day()); break;
      case 'H': number(date.hour()); break;
      // Maps 0 to 12, 12 to 12 and 13 to 1.
      case 'h': number((date.hour() + 11) % 12 + 1); break;
      case 'm': number(date.minute()); break;
      case 's': number(date.second()); break;
      case 't': out += std::string_view(date.hour() < 12 ? "AM" : "PM").substr(0, run); break;
      case 'f': out += fraction(date, run, false); break;
      case 'F': {
        const auto digits = fraction(date, run, true);
        // With no digits to show, the point before them goes too, so "ss.FFF" gives "05" and not
        // "05." on a whole second.
        if (digits.empty() && out.ends_with('.')) out.pop_back();
        out += digits;
        break;
      }
      case 'K':
        used = 1;
        if (date.kind() != DateTimeKind::Unspecified) out += date.kind() == DateTimeKind::Utc ? "Z" : offset(date, 3);
        break;
      case 'z': out += offset(date, run); break;
      case 'g': out += "A.D."; break;
      case '\'':
      case '"': {
        // Only the same kind of quote ends the text, so the other kind can stand inside it.
        const auto end = pattern.find(c, i + 1);
        if (end == pattern.npos) throw FormatError("a quote without an end in a date's format");
        out += pattern.substr(i + 1, end - i - 1);
        used = end + 1 - i;
        break;
      }
      case '\\':
        if (i + 1 == pattern.size()) throw FormatError("a date's format ends in a backslash");
        out += pattern[i + 1];
        used = 2;
        break;
      case '%': used = 1; break;  // "%d" is a pattern, unlike "d"
      // Also carries characters of several bytes through unchanged, one byte at a time.
      default: out += c, used = 1;
    }
    i += used;
  }
  return out;
}

}  // namespace

std::string DateTime::toText(std::string_view format) const {
  // A single character is always looked up as a standard format, and an unknown one throws.
  if (format.empty()) format = "G";
  return format.size() == 1 ? byPattern(*this, patternsOf(format[0])[0]) : byPattern(*this, format);
}

std::vector<std::string> DateTime::allForms(char letter) const {
  auto all = patternsOf(letter);
  for (auto& each : all) each = byPattern(*this, each);
  return all;
}

std::string TimeSpan::ToString() const {
  std::string out = ticks < 0 ? "-" : "";
  if (days()) out += padded(std::abs(std::int64_t(days())), 1) + ".";
  // The parts all carry the span's sign, which is already written, hence the absolute values.
  // Minus 1.5 seconds becomes "-00:00:01.5000000".
  out += padded(std::abs(hours()), 2) + ":" + padded(std::abs(minutes()), 2) + ":" + padded(std::abs(seconds()), 2);
  if (const auto rest = std::abs(ticks % second)) out += "." + padded(rest, 7);
  return out;
}

}  // namespace dance
