// Server timestamps, countdowns, distances and random numbers. A timestamp counts the seconds since 1970 in UTC, or the
// milliseconds if it has 64 bits.
#pragma once
#include <algorithm>
#include <random>

#include "engine/drawing/texture.h"
#include "foundation/text/date_time.h"

namespace dance {

class MathUtility : public Object {
  CLASS(MathUtility, Object)
 public:
  MathUtility() { HOTFIX_NEW(); }

  /// In metres, between two places given in degrees.
  static float CalculateDistance(double lat1, double lng1, double lat2, double lng2);

  static DateTime TransSrvTimeStampToLocalTime(int dateTime);
  static DateTime TransSrvTimeStampToLocalTime(std::int64_t dateTime);
  /// Doesn't convert the date to UTC, so only one that is in UTC gives the original timestamp again.
  static int TransLocalTimeToSrvTimeStamp(DateTime dateTime);
  static std::int64_t TimeToLong(int timeStamp);
  static int TimeToInt(std::int64_t timeStamp);
  static int GetTimeStamp();
  /// "3 day", "2 hour", "5 min": only the largest unit.
  static std::string TimePastSinceTime(int timeStamp);
  /// Reads a date of the form yyyyMMddHHmmss. Returns the first day of the year 1 for anything else.
  static DateTime ParseDateTimeString(std::string dateTime);

  static void Countdown(int value, Out<int> tday, Out<int> thour, Out<int> tminutes, Out<int> tsecond);
  /// Returns the fields from the largest wanted one down, two digits each, separated by colons. The minutes are always there,
  /// and without hours the seconds as well. Without days, the hours go on beyond 23.
  static std::string Countdown(int value, bool showHour, bool showMin, bool showSec, bool showDay);
  void CountDown() { HOTFIX(CountDown); }

  /// The size of a picture after it has been turned by `nRotate` degrees, in quarter turns.
  static Vector2 GetShowPhotoMinSizeByAspect(Texture* tex, int nRotate, float width, float height);
  static float GetPhotoSizeToAspectScale(Vector2 vTexSize, int nRotate, float width, float height) {
    HOTFIX_STATIC(GetPhotoSizeToAspectScale, vTexSize, nRotate, width, height);
    return 1;
  }

  /// The call stack of the scripts, one line per call, the latest first.
  static std::string GetStackFrameInfo();
  static void PrintStackFrame();

  /// `size` different numbers from `min` to `max`. Throws if the range has fewer.
  static std::vector<int> GetRandomIntWithoutRepeat(int min, int max, int size);
  template <class T>
  static std::vector<T> Shuffle(std::vector<T> list) {
    HOTFIX_STATIC(Shuffle, list);
    std::ranges::shuffle(list, std::random_device());
    return list;
  }
};

}  // namespace dance
