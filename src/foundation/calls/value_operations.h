// What scripts do with values of the host where their own language has nothing for it: whether an object is
// there, dates moved, whole numbers read with another sign, texts and collections changed.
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
    const auto items = more->items;  // may be the list itself
    list->items.insert(list->items.end(), items.begin(), items.end());
  }
};

}  // namespace dance
