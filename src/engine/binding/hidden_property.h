// Non-public properties. Scripts can use them by name once the class has a replacement. In a list of members:
//   hidden(PROPERTY(Location)), hidden(READONLY(clipWidth))
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

constexpr Member hidden(Member property) {
  property.open = false;
  return property;
}

}  // namespace dance
