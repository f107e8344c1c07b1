// What puts its object's children into rows and columns, each as large as it is.
#pragma once
#include "engine/component.h"

namespace dance {

class TableLayout : public Component {
  PLAIN_CLASS(TableLayout, Component)
 public:
  /// After a child has changed its size.
  virtual void Reposition() = 0;
};

}  // namespace dance
