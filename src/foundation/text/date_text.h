// The names of days and months, for reading and writing dates.
#pragma once
#include <array>
#include <string_view>

namespace dance::date_text {

inline constexpr std::array<std::string_view, 7> days{"Sunday",   "Monday", "Tuesday", "Wednesday",
                                                      "Thursday", "Friday", "Saturday"};
inline constexpr std::array<std::string_view, 12> months{"January", "February", "March",     "April",   "May",      "June",
                                                         "July",    "August",   "September", "October", "November", "December"};
inline constexpr std::size_t shortLength = 3;

}  // namespace dance::date_text
