#include "foundation/text/string_builder.h"

namespace dance {

MEMBERS(StringBuilder) { return {READONLY(Length), READONLY(Capacity), METHOD(ToString)}; }

StringBuilder::StringBuilder(int capacity, int maxCapacity) : capacity_(capacity), maxCapacity_(maxCapacity) {
  if (capacity < 0 || maxCapacity < 1 || capacity > maxCapacity) throw std::out_of_range("no such capacity");
}

StringBuilder& StringBuilder::replace(int start, int count, std::u16string_view with) {
  const std::int64_t length = get_Length();
  if (start < 0 || count < 0 || std::int64_t(start) + count > length) throw std::out_of_range("a range outside the text");
  if (length - count + std::int64_t(with.size()) > maxCapacity_)
    throw std::length_error("the text is longer than its builder allows");
  units_.replace(start, count, with);
  return *this;
}

}  // namespace dance
