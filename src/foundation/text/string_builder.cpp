/*
 * Edits a text in UTF-16 units through one method: an append is a replacement of nothing at the
 * end. All checks come before the first change, so a refused edit leaves the text as it was.
 */
#include "foundation/text/string_builder.h"

namespace dance {

MEMBERS(StringBuilder) { return {READONLY(Length), READONLY(Capacity), METHOD(ToString)}; }

StringBuilder::StringBuilder(int capacity, int maxCapacity) : capacity_(capacity), maxCapacity_(maxCapacity) {
  if (capacity < 0 || maxCapacity < 1 || capacity > maxCapacity) throw std::out_of_range("no such capacity");
}

StringBuilder& StringBuilder::replace(int start, int count, std::u16string_view with, int times) {
  // In 64 bits, 100,000 units times 100,000 can't overflow before the length check.
  const std::int64_t length = get_Length(), more = std::int64_t(with.size()) * times;
  if (start < 0 || count < 0 || std::int64_t(start) + count > length) throw std::out_of_range("a range outside the text");
  if (times < 0) throw std::out_of_range("a negative count");
  if (length - count + more > maxCapacity_) throw std::length_error("the text is longer than its builder allows");
  // Spaces make the room in one step, then the copies overwrite them. An empty `with` needs no
  // room, so the loop ends at once.
  units_.replace(start, count, more, u' ');
  for (auto at = units_.begin() + start, end = at + more; at != end;) at = std::copy(with.begin(), with.end(), at);
  return *this;
}

}  // namespace dance
