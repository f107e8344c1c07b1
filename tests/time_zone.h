// Sets the local time zone for as long as it exists, and UTC afterwards.
#pragma once
#include <cstdlib>
#include <ctime>

namespace dance {

class TimeZone {
 public:
  explicit TimeZone(const char* name) { set(name); }
  TimeZone(const TimeZone&) = delete;
  ~TimeZone() { set("UTC"); }

 private:
  static void set(const char* name) {
    ::setenv("TZ", name, 1);
    ::tzset();
  }
};

}  // namespace dance
