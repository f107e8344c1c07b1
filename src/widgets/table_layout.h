// Puts its object's children into rows and columns, each as large as what stands in it. In a scene file:
//
//   {"class": "TableLayout", "columns": 1, "padding": [0, 4]}
//
// A child that changes its size later needs a new Reposition.
#pragma once
#include "engine/component.h"
#include "engine/math.h"

namespace dance {

class TableLayout : public Component {
  PLAIN_CLASS(TableLayout, Component)
 public:
  int columns = 0;            // 0: all in one row
  Vector2 padding;            // to all sides of each child
  bool repositionNow = true;  // asks for it in the next frame

  /// From the object's place on to the right and down; hidden children take no room.
  virtual void Reposition();
  void Update() override;

 private:
  std::size_t laidOut_ = 0;  // children; one that is destroyed keeps its cell until the frame is drawn
};

}  // namespace dance
