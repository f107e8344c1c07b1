// Dates and time spans from texts.
#include <algorithm>
#include <charconv>

#include "foundation/text/date_text.h"
#include "foundation/text/date_time.h"
#include "foundation/text/parse.h"

namespace dance {

namespace {

/// Takes the pieces that it recognises off the front of a text.
struct Reader {
  // Only a view, so the text must outlive the reader.
  std::string_view left;

  // Gives 0 at the end, so callers can test the next character without asking first whether there
  // is one.
  char next() const { return left.empty() ? 0 : left[0]; }
  bool take(char c) {
    if (next() != c) return false;
    left.remove_prefix(1);
    return true;
  }
  /// Takes a number. `digits` gets the count of its digits.
  std::optional<int> number(int* digits = nullptr) {
    int value;
    if (!isDigit(next())) return std::nullopt;
    // A number too large for an int gives nothing and stays in the text. Leading zeros count as
    // digits, so "0024" has four and is later taken for a year.
    const auto [end, error] = std::from_chars(left.data(), left.data() + left.size(), value);
    if (error != std::errc()) return std::nullopt;
    if (digits) *digits = int(end - left.data());
    left.remove_prefix(end - left.data());
    return value;
  }
  std::string_view word() {
    const auto end = std::find_if_not(left.begin(), left.end(), isLetter);
    const auto word = left.substr(0, end - left.begin());
    left.remove_prefix(word.size());
    return word;
  }
  /// Takes the digits after a point as a fraction of a second, in ticks.
  std::optional<int> fraction() {
    if (!isDigit(next())) return std::nullopt;
    int ticks = 0;
    // The unit starts at 1,000,000 ticks, so ".25" gives 2,500,000. After seven digits it is 0,
    // and further digits are taken without effect.
    for (int unit = TimeSpan::second / 10; isDigit(next()); unit /= 10, left.remove_prefix(1)) ticks += unit * (next() - '0');
    return ticks;
  }
  /// Takes what follows an hour, in ticks: ":mm", ":mm:ss" or ":mm:ss.fffffff".
  std::optional<std::int64_t> minutes() {
    // The zeros mean "not given". A colon or point without a number after it empties the value
    // instead, so "7:30:" fails while "7:30" is fine. After a failure part of the text is already
    // taken, so the caller has to give up.
    std::optional<int> minute, second = 0, part = 0;
    if (!take(':') || !(minute = number())) return std::nullopt;
    if (take(':') && (second = number()) && take('.')) part = fraction();
    if (!second || !part || *minute > 59 || *second > 59) return std::nullopt;
    return *minute * TimeSpan::minute + *second * TimeSpan::second + *part;
  }
};

/// Which of the names the word is, in full or abbreviated.
template <std::size_t N>
std::optional<int> which(std::string_view word, const std::array<std::string_view, N>& names) {
  for (std::size_t i = 0; i < N; ++i)
    if (sameWord(word, names[i]) || sameWord(word, names[i].substr(0, date_text::shortLength))) return int(i);
  return std::nullopt;
}

/// The parts of a date in the order they are read. What a number means is only known at the end.
struct Found {
  // Three or more digits make a year. The count is kept because the value alone can't tell "0024"
  // from "24".
  struct Figure {
    int value, digits;
    bool isYear() const { return digits > 2; }
  };
  std::vector<Figure> figures;
  std::optional<int> month, dayOfWeek, hour;
  std::optional<bool> afternoon;
  std::optional<std::int64_t> zone;
  // Minutes, seconds and fraction in ticks, kept apart from the hour because AM or PM may still
  // change that.
  std::int64_t withinHour = 0;

  bool read(Reader text);
  bool readWord(std::string_view word);
  std::optional<DateTime> resolve() const;
  std::optional<DateTime> date() const;
};

bool Found::readWord(std::string_view word) {
  const bool first = sameWord(word, "AM") || sameWord(word, "A");
  if (first || sameWord(word, "PM") || sameWord(word, "P")) {
    // An hour without minutes was stored as a figure like a day or year, so the last figure is
    // taken back as the hour.
    if (!hour && !figures.empty()) {  // "7 PM"
      hour = figures.back().value;
      figures.pop_back();
    }
    if (afternoon || !hour) return false;
    afternoon = !first;
  } else if (sameWord(word, "Z") || sameWord(word, "GMT") || sameWord(word, "UTC")) {
    if (zone || !hour) return false;
    zone = 0;
  } else if (const auto m = which(word, date_text::months)) {
    if (month) return false;
    month = *m + 1;
  } else if (const auto d = which(word, date_text::days)) {
    if (dayOfWeek) return false;
    dayOfWeek = d;
  } else {
    // The T between date and time, as in "2024-01-07T13:30", is accepted only after a figure and
    // before the hour.
    return sameWord(word, "T") && !figures.empty() && !hour;
  }
  return true;
}

bool Found::read(Reader text) {
  while (!text.left.empty()) {
    const char c = text.next();
    if (isDigit(c)) {
      Figure figure;
      const auto value = text.number(&figure.digits);
      if (!value) return false;
      if (text.next() == ':') {
        const auto minutes = text.minutes();
        if (hour || !minutes) return false;
        hour = value;
        withinHour = *minutes;
      } else {
        figure.value = *value;
        figures.push_back(figure);
        // Takes the separator along with the figure, so that the hyphens in "13:30 2024-01-07"
        // don't reach the zone branch below.
        if (!text.take('/') && !text.take('.')) text.take('-');
      }
    } else if (isLetter(c)) {
      if (!readWord(text.word())) return false;
      // Once there is an hour, a hyphen is left alone because it may start a zone, as in "1:30
      // PM-05:00". Before that it just separates, as in "07-Jan-2024".
      if (!text.take('.') && !hour) text.take('-');
    } else if ((c == '+' || c == '-') && hour && !zone) {
      text.take(c);
      int digits;
      auto hours = text.number(&digits);
      if (!hours || digits > 4) return false;
      // Three or four digits hold hours and minutes together: "+0530" is read as 530 and split
      // into 5 and 30.
      int minutes = digits > 2 ? *hours % 100 : 0;
      if (digits > 2) hours = *hours / 100;
      // A colon without a number gives 60, which the next check rejects.
      if (text.take(':')) minutes = text.number().value_or(60);
      if (*hours > 14 || minutes > 59) return false;
      zone = (*hours * TimeSpan::hour + minutes * TimeSpan::minute) * (c == '-' ? -1 : 1);
    } else if (c == ',' || c == ' ' || (c >= '\t' && c <= '\r')) {
      text.take(c);
    } else {
      return false;
    }
  }
  return true;
}

std::optional<DateTime> Found::date() const {
  const auto made = [](Figure year, int month, int day) {
    // Short years from 00 to 29 fall into 2000 to 2029, those from 30 to 99 into 1930 to 1999.
    const int y = year.isYear() ? year.value : year.value + (year.value < 30 ? 2000 : 1900);
    return DateTime(y, month, day);
  };
  const auto thisYear = [] { return Figure{DateTime::now().year(), 4}; };
  const auto& f = figures;
  // The key is the number of figures, plus 10 if the month was named. "7 Jan 2024" has two figures
  // and gives 12. Where figures alone leave the order open, the month comes before the day:
  // "01/07/24" is 7 January 2024.
  switch (f.size() + (month ? 10 : 0)) {
    // A time alone means today. Going through the ticks drops the local kind, so the result is
    // unspecified as in the other cases.
    case 0: return hour ? std::optional(DateTime(DateTime::now().date().ticks())) : std::nullopt;
    case 2:
      if (f[0].isYear()) return made(f[0], f[1].value, 1);
      return f[1].isYear() ? made(f[1], f[0].value, 1) : made(thisYear(), f[0].value, f[1].value);
    case 3: return f[0].isYear() ? made(f[0], f[1].value, f[2].value) : made(f[2], f[0].value, f[1].value);
    case 11: return f[0].isYear() ? made(f[0], *month, 1) : made(thisYear(), *month, f[0].value);
    case 12: return f[0].isYear() ? made(f[0], *month, f[1].value) : made(f[1], *month, f[0].value);
    default: return std::nullopt;
  }
}

std::optional<DateTime> Found::resolve() const {
  auto day = date();
  // A weekday that contradicts the date makes the whole text invalid.
  if (!day || (dayOfWeek && *dayOfWeek != int(day->dayOfWeek()))) return std::nullopt;
  int h = hour.value_or(0);
  if (afternoon == true && h < 12) h += 12;  // "13:30 PM" means the same as "1:30 PM"
  // "12:30 AM" is half past midnight, so 12 becomes 0. At 12 PM the hour stays 12.
  if (afternoon == false) {
    if (h > 12) return std::nullopt;
    h %= 12;
  }
  if (h > 23) return std::nullopt;
  const auto moment = *day + TimeSpan(h * TimeSpan::hour + withinHour);
  // 13:30 at +02:00 is 11:30 UTC, which is then converted to the device's zone. Without a zone the
  // time stays as written, with an unspecified kind.
  return zone ? DateTime((moment - TimeSpan(*zone)).ticks(), DateTimeKind::Utc).toLocal() : moment;
}

}  // namespace

std::optional<DateTime> DateTime::parse(std::string_view text) {
  Found found;
  if (!found.read({trimmed(text)})) return std::nullopt;
  try {
    return found.resolve();
  } catch (const std::out_of_range&) {  // the 30th of February
    return std::nullopt;
  }
}

std::optional<TimeSpan> TimeSpan::parse(std::string_view text) {
  Reader reader{trimmed(text)};
  const std::int64_t sign = reader.take('-') ? -1 : 1;
  // The first number is taken for hours until what follows shows otherwise. In "12" nothing
  // follows, so it moves to the days. In "1.02:03" the point moves it there and the next number
  // becomes the hours.
  std::optional<int> days = 0, hours = reader.number();
  std::optional<std::int64_t> within = 0;
  if (reader.left.empty()) {
    days = std::exchange(hours, 0);
  } else {
    if (reader.take('.')) days = std::exchange(hours, reader.number());
    within = reader.minutes();
  }
  constexpr int mostDays = 10'675'198;  // with a time of day, more might not fit into the ticks
  if (!days || !hours || !within || !reader.left.empty() || *days > mostDays || *hours > 23) return std::nullopt;
  return TimeSpan(sign * (*days * day + *hours * hour + *within));
}

}  // namespace dance
