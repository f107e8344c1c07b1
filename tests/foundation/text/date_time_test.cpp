/*
 * Checks DateTime and TimeSpan: calendar arithmetic, conversion between UTC and local time, and
 * reading and writing of texts. Parsing reports failure with an empty optional, whereas impossible
 * dates, results out of range and bad formats throw. Parse cases are compared through parsed(),
 * which writes the result back in one fixed form.
 */
#include "foundation/text/date_time.h"

#include <gtest/gtest.h>

#include "foundation/text/number_text.h"
#include "time_zone.h"

namespace dance {
namespace {

// FFFFFFF drops trailing zeros along with the point, and K is empty for a date without a zone,
// which is why many expected texts end in a space.
std::string parsed(const char* text) {
  const auto date = DateTime::parse(text);
  return date ? date->toText("yyyy-MM-dd HH:mm:ss.FFFFFFF K") : "none";
}

TEST(DateTime, KnowsTheCalendar) {
  const DateTime date(2024, 1, 7, 13, 30, 5);
  EXPECT_EQ(date.ticks(), 638402310050000000);
  EXPECT_EQ(date.dayOfWeek(), DayOfWeek::Sunday);
  EXPECT_EQ(DateTime(2024, 12, 31).dayOfYear(), 366);
  EXPECT_EQ(date.timeOfDay().total(TimeSpan::minute), 810 + 5 / 60.0);
  EXPECT_EQ(DateTime().year(), 1);
  EXPECT_EQ(DateTime(DateTime::lastTick).toText("s"), "9999-12-31T23:59:59");
  // Adding months keeps the day if it exists and otherwise takes the month's last day, so 31
  // January becomes 29 February in a leap year.
  EXPECT_EQ(DateTime(2024, 1, 31).plusMonths(1), DateTime(2024, 2, 29));
  EXPECT_EQ(DateTime(2024, 2, 29).plusMonths(-12), DateTime(2023, 2, 28));
  EXPECT_EQ(date.plus(-0.5, TimeSpan::day), DateTime(2024, 1, 7, 1, 30, 5));
  EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
  EXPECT_THROW(date.plus(1e300, TimeSpan::day), std::out_of_range);
  // The default date is the first day of year 1, so one month less falls out of range.
  EXPECT_THROW(DateTime().plusMonths(-1), std::out_of_range);
}

TEST(DateTime, ConvertsByTheOffsetOfThatDay) {
  // Nothing below takes zone as an argument; the conversions pick it up from its mere
  // construction. Summer time runs from the second Sunday in March to the first in November, so
  // noon UTC is 07:00 in January and 08:00 in July.
  const TimeZone zone("EST5EDT,M3.2.0,M11.1.0");
  const DateTime winter(2024, 1, 7, 12, 0, 0, DateTimeKind::Utc), summer(2024, 7, 7, 12, 0, 0, DateTimeKind::Utc);
  EXPECT_EQ(winter.toLocal().toText("HH:mm zzz"), "07:00 -05:00");
  EXPECT_EQ(summer.toLocal().toText("HH:mm zzz"), "08:00 -04:00");
  EXPECT_EQ(summer.toLocal().toUtc(), summer);
  EXPECT_EQ(parsed("2024-07-07T12:00:00Z"), "2024-07-07 08:00:00 -04:00");
  // 12:00 at +08:00 is 04:00 UTC, which is midnight at -04:00.
  EXPECT_EQ(parsed("2024-07-07 12:00 +08:00"), "2024-07-07 00:00:00 -04:00");
}

TEST(DateTime, ReadsTheUsualForms) {
  // Dates with slashes are read month first unless the year leads. PM after 13:30 and AM after
  // 00:30 are tolerated, but 13 AM is not. A weekday must fit its date. The GMT row becomes local
  // time, so its +00:00 needs a local zone without an offset on that day.
  const struct {
    const char *text, *want;
  } cases[] = {
      {"2024-01-07", "2024-01-07 00:00:00 "},
      {"1/7/2024 1:30 PM", "2024-01-07 13:30:00 "},
      {"01/07/24", "2024-01-07 00:00:00 "},
      {"2024/1/7 13:30:05.25", "2024-01-07 13:30:05.25 "},
      {"7 January 2024", "2024-01-07 00:00:00 "},
      {"13:30 2024-01-07", "2024-01-07 13:30:00 "},
      {"2024-01-07 13:30 PM", "2024-01-07 13:30:00 "},
      {"2024-01-07 00:30 AM", "2024-01-07 00:30:00 "},
      {"Jan 7, 2024 12:05 am", "2024-01-07 00:05:00 "},
      {"Sun, 07 Jan 2024 13:30:00 GMT", "2024-01-07 13:30:00 +00:00"},
      {"2024 January", "2024-01-01 00:00:00 "},
      {"Mon, 07 Jan 2024", "none"},  // that day was a Sunday
      {"2023-02-29", "none"}, {"2024-13-01", "none"}, {"24:00", "none"}, {"13 AM", "none"}, {"soon", "none"}, {"", "none"}, {"20240107", "none"},
      {"2024-01-07 12:60", "none"}, {"99999999999-1-1", "none"}, {"2024-01-07 1:30 x", "none"}, {"1:2:3:4", "none"},
  };
  for (auto& c : cases) EXPECT_EQ(parsed(c.text), c.want) << c.text;
  // A time without a date belongs to the current day.
  EXPECT_EQ(DateTime::parse("13:30"), DateTime::now().date() + TimeSpan(13 * TimeSpan::hour + 30 * TimeSpan::minute));
}

TEST(DateTime, Writes) {
  // The added ticks are 100 nanoseconds long, so 1234567 of them make .1234567 seconds; fff and FF
  // cut this to 123 and 12. A lone d is the short date form, so the bare day number needs %d.
  const DateTime date = DateTime(2024, 1, 7, 13, 5, 9) + TimeSpan(1234567);
  const struct {
    const char *format, *want;
  } cases[] = {
      {"", "01/07/2024 13:05:09"}, {"d", "01/07/2024"}, {"D", "Sunday, 07 January 2024"}, {"g", "01/07/2024 13:05"}, {"M", "January 07"},
      {"o", "2024-01-07T13:05:09.1234567"}, {"R", "Sun, 07 Jan 2024 13:05:09 GMT"}, {"u", "2024-01-07 13:05:09Z"}, {"Y", "2024 January"},
      {"yy-M-d h:m:s t", "24-1-7 1:5:9 P"}, {"fff FF", "123 12"}, {"'year' yyyy\\d", "year 2024d"}, {"%d", "7"}, {"yyyy年M月", "2024年1月"},
  };
  for (auto& c : cases) EXPECT_EQ(date.toText(c.format), c.want) << c.format;
  // The repeated 13:05 is expected: different patterns may give the same text, and duplicates are
  // kept.
  EXPECT_EQ(date.allForms('t'), (std::vector<std::string>{"13:05", "01:05 PM", "13:05", "1:05 PM"}));
  EXPECT_THROW(date.toText("Q"), FormatError);
  EXPECT_THROW(date.toText("'open"), FormatError);
}

TEST(TimeSpan, ReadsAndWrites) {
  // A single number means days, and days followed by a point need a time, so 1.2 fails while
  // 1.2:30 works. Hours stop at 23 and minutes at 59. 99999999 days would overflow the 64-bit tick
  // count.
  const struct {
    const char *text, *want;
  } cases[] = {
      {"1.02:03:04", "1.02:03:04"}, {" -00:30 ", "-00:30:00"}, {"3", "3.00:00:00"}, {"-2", "-2.00:00:00"}, {"0:0:1.5", "00:00:01.5000000"},
      {"25:00", "none"}, {"1:60", "none"}, {"1.", "none"}, {"", "none"}, {"1:2:3x", "none"}, {"99999999", "none"}, {"1.2", "none"}, {"1.2:30", "1.02:30:00"},
  };
  for (auto& c : cases) {
    const auto span = TimeSpan::parse(c.text);
    EXPECT_EQ(span ? span->ToString() : "none", c.want) << c.text;
  }
  // Both parts carry the sign: -90 minutes are -1 hour and -30 minutes.
  const TimeSpan span(-90 * TimeSpan::minute);
  EXPECT_EQ(span.hours(), -1);
  EXPECT_EQ(span.minutes(), -30);
}

}  // namespace
}  // namespace dance
