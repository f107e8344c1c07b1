// Sorts by a script's comparison, even if its results contradict each other. Equal items keep their order.
#pragma once
#include <algorithm>
#include <vector>

namespace dance {

/// `order` returns a number above 0 if two items have to change places.
template <class T, class Order>
std::vector<T> sortedBy(const std::vector<T>& items, const Order& order) {
  std::vector<T> sorted;
  for (const T& item : std::vector(items)) {  // the script may change the list meanwhile
    auto place = sorted.end();
    while (place != sorted.begin() && order(*std::prev(place), item) > 0) --place;
    sorted.insert(place, item);
  }
  return sorted;
}

}  // namespace dance
