// Dates and times as scripts and stored data hold them: a count of 100 ns ticks from the start of the year 1, with a
// kind. Nothing here converts between time zones unless its name or comment says so.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/binding/class_table.h"

namespace dance {

ENUM(DayOfWeek, Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday);
ENUM(DateTimeKind, Unspecified, Utc, Local);

struct TimeSpan {
  PLAIN_CLASS(TimeSpan, void)
 public:
  static constexpr std::int64_t millisecond = 10'000, second = 1000 * millisecond, minute = 60 * second, hour = 60 * minute,
                                day = 24 * hour;
  std::int64_t ticks = 0;

  TimeSpan() = default;
  constexpr explicit TimeSpan(std::int64_t ticks) : ticks(ticks) {}

  /// The whole days, the whole hours that are left over, and so on. All have the sign of the span.
  int days() const { return int(ticks / day); }
  int hours() const { return int(ticks / hour % 24); }
  int minutes() const { return int(ticks / minute % 60); }
  int seconds() const { return int(ticks / second % 60); }
  int milliseconds() const { return int(ticks / millisecond % 1000); }
  double total(std::int64_t unit) const { return double(ticks) / double(unit); }

  /// "12" (days), "3:04", "1.02:03:04.5", each with or without a "-" in front.
  static std::optional<TimeSpan> parse(std::string_view text);
  std::string ToString() const;
  auto operator<=>(const TimeSpan&) const = default;
};

struct DateTime {
  PLAIN_CLASS(DateTime, void)
 public:
  static constexpr std::int64_t lastTick = 3'155'378'975'999'999'999;  // the end of the year 9999

  DateTime() = default;
  /// Both throw when there is no such date.
  explicit DateTime(std::int64_t ticks, DateTimeKind kind = DateTimeKind::Unspecified);
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
           DateTimeKind kind = DateTimeKind::Unspecified);
  static DateTime unixEpoch(DateTimeKind kind = DateTimeKind::Unspecified) { return {1970, 1, 1, 0, 0, 0, kind}; }
  static DateTime utcNow();
  static DateTime now();

  std::int64_t ticks() const { return std::int64_t(bits_ & tickBits); }
  DateTimeKind kind() const { return DateTimeKind(bits_ >> 62); }
  int year() const;
  int month() const;
  int day() const;
  DayOfWeek dayOfWeek() const { return DayOfWeek((ticks() / TimeSpan::day + 1) % 7); }
  int dayOfYear() const;
  int hour() const { return timeOfDay().hours(); }
  int minute() const { return timeOfDay().minutes(); }
  int second() const { return timeOfDay().seconds(); }
  int millisecond() const { return timeOfDay().milliseconds(); }
  DateTime date() const { return DateTime(ticks() - timeOfDay().ticks, kind()); }
  TimeSpan timeOfDay() const { return TimeSpan(ticks() % TimeSpan::day); }

  DateTime operator+(TimeSpan span) const { return plus(span.ticks); }
  DateTime operator-(TimeSpan span) const { return plus(-span.ticks); }
  TimeSpan operator-(DateTime other) const { return TimeSpan(ticks() - other.ticks()); }
  /// Adds `amount` units, rounded to the nearest millisecond.
  DateTime plus(double amount, std::int64_t unit) const;
  DateTime plus(std::int64_t ticks) const;
  /// A day that the new month doesn't have becomes its last day.
  DateTime plusMonths(int months) const;
  std::strong_ordering operator<=>(const DateTime& other) const { return ticks() <=> other.ticks(); }
  bool operator==(const DateTime& other) const { return ticks() == other.ticks(); }

  /// These use the device's time zone, with its offset on that date. A date that is already of the right kind stays as it is.
  DateTime toLocal() const;
  DateTime toUtc() const;
  /// Whole seconds since 1970, UTC.
  std::int64_t unixSeconds() const { return (toUtc() - unixEpoch()).ticks / TimeSpan::second; }

  /// Reads any usual form: "2024-01-07 13:30", "01/07/2024 1:30 PM", "Sun, 07 Jan 2024 13:30:00 GMT". When the text names a
  /// zone, the result is in local time.
  static std::optional<DateTime> parse(std::string_view text);
  /// By a standard format (a letter) or a pattern ("yyyy-MM-dd HH:mm:ss"). The time is not converted to another zone.
  std::string toText(std::string_view format = {}) const;
  /// The date in every form that a standard format's letter stands for, the usual one first.
  std::vector<std::string> allForms(char letter) const;
  std::string ToString() const { return toText(); }

 private:
  static constexpr std::uint64_t tickBits = ~0ull >> 2;
  std::uint64_t bits_ = 0;  // the upper two are the kind
};

}  // namespace dance
