// Operations on host values that the scripts' own language lacks: telling whether an object exists, moving dates, converting
// integers between signed and unsigned, and changing texts and collections.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

struct ValueOperations {
  CLASS(ValueOperations, void)
 public:
  template <class T>
  static void AddRange(Shared<List<T>> list, Shared<List<T>> more) {
    REPLACED_((slot<ValueOperations, "AddRange">), void, nullptr, list, more);
    if (!list || !more) return;
    const auto items = more->items;  // a copy, as `more` may be the same list
    list->items.insert(list->items.end(), items.begin(), items.end());
  }
};

}  // namespace dance
