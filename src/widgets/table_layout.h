// Puts its object's children into rows and columns, each as large as its largest cell. In a scene file:
//
//   {"class": "TableLayout", "columns": 1, "padding": [0, 4]}
//
// When a child changes its size later, Reposition has to be called again.
#pragma once
#include "engine/component.h"
#include "engine/math.h"

namespace dance {

class TableLayout : public Component {
  PLAIN_CLASS(TableLayout, Component)
 public:
  int columns = 0;            // 0: all in one row
  Vector2 padding;            // on all sides of each child
  bool repositionNow = true;  // requests a Reposition in the next frame

  /// The table goes from the object's place to the right and down. Hidden children take no room.
  virtual void Reposition();
  void Update() override;

 private:
  std::size_t laidOut_ = 0;  // how many children were laid out; if there are fewer later, Update lays them out again
};

}  // namespace dance
