// Dates and time spans for scripts, which hold them as values of the host.
#include "engine/binding/operation.h"
#include "foundation/text/date_time.h"

namespace dance {

// Has no instances that scripts could hold: it and TimeSpanEx only name a table of functions,
// which take the DateTime or TimeSpan as their first argument.
class DateTimeEx {
  CLASS(DateTimeEx, void)
};
class TimeSpanEx {
  CLASS(TimeSpanEx, void)
};

namespace {

// Serves both types. A text that can't be read raises an error that quotes the text and names the
// expected class, so scripts get no empty value to test for.
template <class T>
T parse(std::string_view text) {
  if (const auto value = T::parse(text)) return *value;
  throw std::invalid_argument("\"" + std::string(text) + "\" is no " + std::string(classOf<T>().name));
}
// A missing format is treated like an empty one.
std::string dateText(DateTime date, std::optional<std::string_view> format) { return date.toText(format.value_or("")); }
// In a TimeSpan the ticks are a plain field, so a function is needed to read them; in a DateTime
// the table can name the member directly.
std::int64_t ticksOf(TimeSpan span) { return span.ticks; }
// Expresses the entire span in one unit, with a fraction: 90 minutes are 1.5 hours. The unit is a
// template argument, so the table gets a separate function for each unit.
template <std::int64_t unit>
double total(TimeSpan span) {
  return span.total(unit);
}

}  // namespace

FACADE(DateTimeEx) {
  return {
      OPERATION(DateTimeParseString, parse<DateTime>),
      OPERATION(DateTimeToStringFormat, dateText),
      OPERATION(DateTimeYear, &DateTime::year),
      OPERATION(DateTimeMonth, &DateTime::month),
      OPERATION(DateTimeDay, &DateTime::day),
      OPERATION(DateTimeDayOfWeek, &DateTime::dayOfWeek),
      OPERATION(DateTimeDayOfYear, &DateTime::dayOfYear),
      OPERATION(DateTimeHour, &DateTime::hour),
      OPERATION(DateTimeMinute, &DateTime::minute),
      OPERATION(DateTimeSecond, &DateTime::second),
      OPERATION(DateTimeMillisecond, &DateTime::millisecond),
      OPERATION(DateTimeKind, &DateTime::kind),
      OPERATION(DateTimeTicks, &DateTime::ticks),
      OPERATION(DateTimeTimeOfDay, &DateTime::timeOfDay),
  };
}

// The plain members such as TimeSpanHours come straight from TimeSpan, while those with Total in
// their name go through total.
FACADE(TimeSpanEx) {
  return {
      OPERATION(TimeSpanParseString, parse<TimeSpan>),
      OPERATION(TimeSpanDays, &TimeSpan::days),
      OPERATION(TimeSpanHours, &TimeSpan::hours),
      OPERATION(TimeSpanMinutes, &TimeSpan::minutes),
      OPERATION(TimeSpanSeconds, &TimeSpan::seconds),
      OPERATION(TimeSpanMilliseconds, &TimeSpan::milliseconds),
      OPERATION(TimeSpanTicks, ticksOf),
      OPERATION(TimeSpanTotalDays, total<TimeSpan::day>),
      OPERATION(TimeSpanTotalHours, total<TimeSpan::hour>),
      OPERATION(TimeSpanTotalMinutes, total<TimeSpan::minute>),
      OPERATION(TimeSpanTotalSeconds, total<TimeSpan::second>),
      OPERATION(TimeSpanTotalMilliseconds, total<TimeSpan::millisecond>),
  };
}

}  // namespace dance
