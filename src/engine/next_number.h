// Scripts can set counters, also to the largest number. They go on with the smallest.
#pragma once

namespace dance {

inline int nextNumber(int number) { return int(unsigned(number) + 1); }

}  // namespace dance
