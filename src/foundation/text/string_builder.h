// A text that scripts build piece by piece, counted in UTF-16 units.
#pragma once
#include <limits>

#include "foundation/text/encodings.h"

namespace dance {

class StringBuilder : public Object {
  PLAIN_CLASS(StringBuilder, Object)
 public:
  explicit StringBuilder(int capacity = 16, int maxCapacity = std::numeric_limits<int>::max());

  const std::u16string& units() const { return units_; }
  int get_Length() const { return int(units_.size()); }
  int get_Capacity() const { return std::max(capacity_, get_Length()); }
  std::string ToString() const { return toUtf8(units_); }

  /// Puts `times` copies of `with` in place of a range. A wrong range, or a text that would exceed the maximum capacity, is an
  /// error and changes nothing.
  StringBuilder& replace(int start, int count, std::u16string_view with, int times = 1);
  StringBuilder& append(std::u16string_view more) { return replace(get_Length(), 0, more); }

 private:
  std::u16string units_;
  int capacity_, maxCapacity_;
};

}  // namespace dance
