/*
 * Does the calendar arithmetic and zone conversion behind DateTime. Year, month and day are worked
 * out from the ticks on each call, through chrono's day count shifted by epochDay. Dates built
 * from fields or by arithmetic end in the constructor from ticks, which checks the range.
 * Arithmetic that leaves the range throws, while zone conversion stops at its ends.
 */
#include "foundation/text/date_time.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>

namespace dance {

namespace {

using namespace std::chrono;

constexpr std::int64_t epochDay = 719'162;  // days from the start of the year 1 to 1970

year_month_day calendar(const DateTime& date) { return sys_days(days(date.ticks() / TimeSpan::day - epochDay)); }

/// How far the local clock is ahead of UTC at that moment, in ticks.
std::int64_t zoneOffset(std::int64_t utcTicks) {
  const std::time_t seconds = utcTicks / TimeSpan::second - epochDay * 86400;
  std::tm local{};
  localtime_r(&seconds, &local);
  return local.tm_gmtoff * TimeSpan::second;
}

// Keeps a conversion near either end of the range from throwing: tick 0 in UTC stays tick 0 in a
// zone behind UTC.
DateTime held(std::int64_t ticks, DateTimeKind kind) {
  return DateTime(std::clamp<std::int64_t>(ticks, 0, DateTime::lastTick), kind);
}

std::int64_t ticksOf(int year, int month, int day, int hour, int minute, int second) {
  const year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)), std::chrono::day(unsigned(day))};
  const auto within = [](int value, int end) { return value >= 0 && value < end; };
  // ok() knows month lengths and leap years. 24:00 and a 60th second are refused.
  if (year < 1 || year > 9999 || !date.ok() || !within(hour, 24) || !within(minute, 60) || !within(second, 60))
    throw std::out_of_range("no such date or time");
  return (sys_days(date).time_since_epoch().count() + epochDay) * TimeSpan::day + hour * TimeSpan::hour +
         minute * TimeSpan::minute + second * TimeSpan::second;
}

}  // namespace

// Valid ticks stay below 2^62, which leaves the two upper bits free for the kind.
DateTime::DateTime(std::int64_t ticks, DateTimeKind kind) : bits_(std::uint64_t(ticks) | std::uint64_t(kind) << 62) {
  if (ticks < 0 || ticks > lastTick) throw std::out_of_range("a date outside the years 1 to 9999");
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, DateTimeKind kind)
    : DateTime(ticksOf(year, month, day, hour, minute, second), kind) {}

DateTime DateTime::utcNow() {
  const auto ticks = duration_cast<nanoseconds>(system_clock::now().time_since_epoch()).count() / 100;
  return DateTime(epochDay * TimeSpan::day + ticks, DateTimeKind::Utc);
}
DateTime DateTime::now() { return utcNow().toLocal(); }

int DateTime::year() const { return int(calendar(*this).year()); }
int DateTime::month() const { return int(unsigned(calendar(*this).month())); }
int DateTime::day() const { return int(unsigned(calendar(*this).day())); }
int DateTime::dayOfYear() const { return int((ticks() - DateTime(year(), 1, 1).ticks()) / TimeSpan::day) + 1; }

DateTime DateTime::plus(std::int64_t more) const {
  // Checked before adding, so that the sum can't overflow 64 bits. The constructor then checks the
  // sum itself.
  if (more > lastTick || more < -lastTick) throw std::out_of_range("a date outside the years 1 to 9999");
  return DateTime(ticks() + more, kind());
}

DateTime DateTime::plus(double amount, std::int64_t unit) const {
  // `unit` has to be a whole number of milliseconds, since the division drops any rest.
  const double milliseconds = std::round(amount * double(unit / TimeSpan::millisecond));
  // Written as a negation so that NaN is refused too, before the conversion to an integer.
  if (!(std::abs(milliseconds) <= double(lastTick / TimeSpan::millisecond)))
    throw std::out_of_range("too long a time to add to a date");
  return plus(std::int64_t(milliseconds) * TimeSpan::millisecond);
}

DateTime DateTime::plusMonths(int months) const {
  // Counts months from the year 0, so that one division gives year and month. For 31 January 2024
  // plus 1 this is 24289, or year 2024 with remainder 1, February, and the day becomes 29.
  const std::int64_t month = std::int64_t(year()) * 12 + this->month() - 1 + months;
  if (month < 12 || month >= 12 * 10'000) throw std::out_of_range("a date outside the years 1 to 9999");
  const year_month target(std::chrono::year(int(month / 12)), std::chrono::month(unsigned(month % 12 + 1)));
  const int last = int(unsigned((target / std::chrono::last).day()));
  const DateTime moved(int(month / 12), int(month % 12 + 1), std::min(day(), last));
  return DateTime(moved.ticks() + timeOfDay().ticks, kind());
}

DateTime DateTime::toLocal() const {
  // An unspecified date is taken for UTC here, but for local time in toUtc().
  return kind() == DateTimeKind::Local ? *this : held(ticks() + zoneOffset(ticks()), DateTimeKind::Local);
}

DateTime DateTime::toUtc() const {
  if (kind() == DateTimeKind::Utc) return *this;
  // zoneOffset() expects a UTC time, which isn't known yet. The local ticks serve as a first
  // guess, and the offset is looked up again at the result.
  const auto near = ticks() - zoneOffset(ticks());  // right except in the hours around a change of the offset
  return held(ticks() - zoneOffset(near), DateTimeKind::Utc);
}

MEMBERS(TimeSpan) { return {METHOD(ToString)}; }
MEMBERS(DateTime) { return {METHOD(ToString)}; }

}  // namespace dance
