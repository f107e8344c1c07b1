/*
 * Converts and formats times, measures distances, describes the script stack and draws random
 * numbers. The functions are static and keep nothing between calls. TimePastSinceTime measures
 * against the server time in GlobalValue, whereas GetTimeStamp reads the device's clock. Unusable
 * input is treated differently: a malformed date string gives the default date, but a missing
 * picture or too small a range throws.
 */
#include "foundation/math_utility.h"

#include <cmath>
#include <unordered_map>

#include "foundation/log/client_log.h"
#include "foundation/state/global_value.h"
#include "foundation/text/parse.h"
#include "foundation/text/string_format.h"

namespace dance {

namespace {
constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;

// Takes milliseconds since 1970 in UTC. Both overloads of TransSrvTimeStampToLocalTime end here,
// the one for seconds after multiplying by 1000.
DateTime localTime(std::int64_t milliseconds) {
  return DateTime::unixEpoch(DateTimeKind::Utc).plus(double(milliseconds), TimeSpan::millisecond).toLocal();
}
}  // namespace

// Uses the haversine formula on a sphere, with the angles in radians.
float MathUtility::CalculateDistance(double lat1, double lng1, double lat2, double lng2) {
  HOTFIX_STATIC(CalculateDistance, lat1, lng1, lat2, lng2);
  // Rounding to single precision is part of the result, as scripts and servers compare values that were computed this way.
  constexpr double degree = 0.01745329238474369, earthRadius = 6378.137;
  const auto halfSine = [](double from, double to) {
    // The difference is taken in double precision and only then rounded, so that places close
    // together keep more of their digits.
    return std::sin(0.5f * float(from * degree - to * degree));
  };
  const float a = halfSine(lat1, lat2), b = halfSine(lng1, lng2);
  const float h = a * a + std::cos(float(lat1 * degree)) * std::cos(float(lat2 * degree)) * b * b;
  // Rounding can lift the root slightly above 1 for opposite places, where asin would give NaN,
  // hence the limit.
  const float kilometres = float(2 * std::asin(std::min(std::sqrt(h), 1.f)) * earthRadius);
  // Rounds to four decimals of a kilometre and then converts to metres: 1.23456 km becomes 1.2346
  // km, which is 1234.6 m.
  return float(std::nearbyint(kilometres * 10000.0) / 10000 * 1000);
}

// ---- time

DateTime MathUtility::TransSrvTimeStampToLocalTime(int dateTime) {
  HOTFIX_STATIC(TransSrvTimeStampToLocalTime, dateTime);
  // Widened before the multiplication, since 1700000000 * 1000 doesn't fit into 32 bits.
  return localTime(dateTime * std::int64_t(1000));
}

DateTime MathUtility::TransSrvTimeStampToLocalTime(std::int64_t dateTime) {
  HOTFIX_STATIC(TransSrvTimeStampToLocalTime, dateTime);
  return localTime(dateTime);
}

int MathUtility::TransLocalTimeToSrvTimeStamp(DateTime dateTime) {
  HOTFIX_STATIC(TransLocalTimeToSrvTimeStamp, dateTime);
  return TimeToInt((dateTime - DateTime::unixEpoch()).ticks / TimeSpan::millisecond);
}

std::int64_t MathUtility::TimeToLong(int timeStamp) {
  HOTFIX_STATIC(TimeToLong, timeStamp);
  return timeStamp * std::int64_t(1000);
}

int MathUtility::TimeToInt(std::int64_t timeStamp) {
  HOTFIX_STATIC(TimeToInt, timeStamp);
  // Cuts the fraction off towards zero: 1999 gives 1, and -1999 gives -1.
  return int(timeStamp / 1000);
}

int MathUtility::GetTimeStamp() {
  HOTFIX_STATIC(GetTimeStamp);
  // Rounds to the nearest second, unlike TimeToInt: 10.6 s count as 11.
  return int(std::nearbyint((DateTime::utcNow() - DateTime::unixEpoch()).total(TimeSpan::second)));
}

std::string MathUtility::TimePastSinceTime(int timeStamp) {
  HOTFIX_STATIC(TimePastSinceTime, timeStamp);
  // Subtracts the timestamps, as local times would give an hour too much or too little if the clocks changed in between.
  const TimeSpan past((std::int64_t(GlobalValue::get_ServerSysTime()) - timeStamp) * TimeSpan::second);
  // Smaller units are dropped, not rounded: 26 hours give "1 day", and 90 minutes give "1 hour".
  if (past.days() > 0) return StringFormat::Format("{0} day", {past.days()});
  if (past.hours() > 0) return StringFormat::Format("{0} hour", {past.hours()});
  // Less than a minute, or a timestamp in the future, still gives "1 min".
  return StringFormat::Format("{0} min", {std::max(past.minutes(), 1)});
}

DateTime MathUtility::ParseDateTimeString(std::string dateTime) {
  HOTFIX_STATIC(ParseDateTimeString, dateTime);
  // This check guarantees that each field below is a number, so its result can be dereferenced
  // without a test.
  if (dateTime.size() != 14 || dateTime.find_first_not_of("0123456789") != dateTime.npos) return {};
  const auto field = [&](int at, int digits) {
    return *parseInteger<int>(std::string_view(dateTime).substr(at, digits));
  };
  // Fourteen digits may still be no date, for example with month 13. The exception then becomes
  // the default date.
  try {
    return {field(0, 4), field(4, 2), field(6, 2), field(8, 2), field(10, 2), field(12, 2)};
  } catch (const std::out_of_range&) {
    return {};
  }
}

void MathUtility::Countdown(int value, Out<int> tday, Out<int> thour, Out<int> tminutes, Out<int> tsecond) {
  HOTFIX_STATIC(Countdown, value, tday, thour, tminutes, tsecond);
  // 90061 seconds give 1 day, 1 hour, 1 minute and 1 second.
  tday.value = value / day;
  thour.value = value / hour % 24;
  tminutes.value = value / minute % 60;
  tsecond.value = value % minute;
}

std::string MathUtility::Countdown(int value, bool showHour, bool showMin, bool showSec, bool showDay) {
  HOTFIX_STATIC(Countdown, value, showHour, showMin, showSec, showDay);
  const int hours = value / hour, minutes = value / minute % 60, seconds = value % minute;
  // The order of the cases matters, as days take precedence over hours. 90061 gives "01:01:01:01"
  // with days and seconds, "25:01:01" with hours and seconds, and "01:01" with neither days nor
  // hours.
  if (showDay && showSec)
    return StringFormat::Format("{0:D2}:{1:D2}:{2:D2}:{3:D2}", {value / day, hours % 24, minutes, seconds});
  if (showDay) return StringFormat::Format("{0:D2}:{1:D2}:{2:D2}", {value / day, hours % 24, minutes});
  if (showHour && showSec) return StringFormat::Format("{0:D2}:{1:D2}:{2:D2}", {hours, minutes, seconds});
  if (showHour) return StringFormat::Format("{0:D2}:{1:D2}", {hours, minutes});
  return StringFormat::Format("{0:D2}:{1:D2}", {minutes, seconds});
}

// ---- pictures

Vector2 MathUtility::GetShowPhotoMinSizeByAspect(Texture* tex, int nRotate, float width, float height) {
  HOTFIX_STATIC(GetShowPhotoMinSizeByAspect, tex, nRotate, width, height);
  if (!tex) throw std::invalid_argument("a picture is missing");
  const float across = float(tex->get_width()), up = float(tex->get_height());
  // An odd number of quarter turns swaps the sides: 90 and 270 do, 0 and 180 don't. A negative
  // angle works too, as -1 also counts as true.
  return nRotate / 90 % 2 ? Vector2{up, across} : Vector2{across, up};
}

// ---- calls

std::string MathUtility::GetStackFrameInfo() {
  HOTFIX_STATIC(GetStackFrameInfo);
  std::string lines;
  lua_State* L = vm::open();
  lua_Debug frame;
  for (int level = 0; lua_getstack(L, level, &frame); ++level) {
    lua_getinfo(L, "Sln", &frame);
    // Lua reports line -1 where it knows none, as for C functions, and it is shown as 0. A call
    // without a known name shows its kind instead, such as "main".
    lines += StringFormat::Format("{0} {1} {2} {3}\r\n", {frame.short_src, std::max(frame.currentline, 0), 0,
                                                          frame.name ? frame.name : frame.what});
  }
  return "\n\n ================>> " + lines + "\n\n";
}

void MathUtility::PrintStackFrame() {
  HOTFIX_STATIC(PrintStackFrame);
  ClientLog::Instance->LogError(GetStackFrameInfo());
}

// ---- chance

std::vector<int> MathUtility::GetRandomIntWithoutRepeat(int min, int max, int size) {
  HOTFIX_STATIC(GetRandomIntWithoutRepeat, min, max, size);
  // Needs 64 bits, because the range from the smallest to the largest int has more numbers than an
  // int can hold.
  const std::int64_t count = std::int64_t(max) - min + 1;
  if (max < min) ClientLog::Instance->LogError("#MathUtils.getRandomIntWithoutRepeat ---- Min > Max");
  if (count < size)
    ClientLog::Instance->LogError("#MathUtils.getRandomIntWithoutRepeat ---- Max - Min + 1 < size");
  // A negative size counts as 0 here, and the loop below then draws nothing.
  if (count < std::max(size, 0)) throw std::out_of_range("there are not as many numbers");

  // Draws from a list of all numbers, of which only the changed places are stored. The last number takes the place of the drawn
  // one, and the list gets shorter by one.
  std::unordered_map<int, int> changed;
  // A place that isn't stored still holds its own number.
  const auto at = [&](int place) {
    const auto found = changed.find(place);
    return found == changed.end() ? place : found->second;
  };
  std::random_device chance;
  std::vector<int> drawn;
  for (int i = 0; i < size; ++i) {
    const int last = int(max - std::int64_t(i)), place = std::uniform_int_distribution(min, last)(chance);
    drawn.push_back(at(place));
    // Must follow the reading of the drawn number. From 1 to 5, drawing place 2 gives 2 and puts 5
    // there. The next draw covers 1 to 4, where place 2 now gives 5.
    changed[place] = at(last);
  }
  return drawn;
}

FACADE(MathUtility) {
  // Overloads are listed with their parameter types to tell them apart, and Shuffle is offered to
  // scripts for lists of Any.
  return {CONSTRUCTOR(), METHOD(CalculateDistance), OVERLOAD(TransSrvTimeStampToLocalTime, int),
          OVERLOAD(TransSrvTimeStampToLocalTime, std::int64_t), METHOD(TransLocalTimeToSrvTimeStamp), METHOD(TimeToLong),
          METHOD(TimeToInt), METHOD(GetTimeStamp), METHOD(TimePastSinceTime), METHOD(ParseDateTimeString),
          OVERLOAD(Countdown, int, Out<int>, Out<int>, Out<int>, Out<int>), OVERLOAD(Countdown, int, bool, bool, bool, bool),
          METHOD(CountDown), METHOD(GetShowPhotoMinSizeByAspect), METHOD(GetPhotoSizeToAspectScale), METHOD(GetStackFrameInfo),
          METHOD(PrintStackFrame), METHOD(GetRandomIntWithoutRepeat), GENERIC_AS(Shuffle, Any)};
}

}  // namespace dance
