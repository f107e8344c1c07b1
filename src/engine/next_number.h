// For counters that scripts can set to any number: after the largest comes the smallest.
#pragma once

namespace dance {

inline int nextNumber(int number) { return int(unsigned(number) + 1); }

}  // namespace dance
