/*
 * Forwards press, drag and scroll events to a panel.
 */
#include "widgets/controls/drag_contents.h"

namespace dance {

DraggedByContents* DragContents::dragged() {
  if (!running()) return nullptr;
  // Searches from the object itself upwards, so the nearest panel wins. Once found or set, it is
  // kept without another search.
  for (auto* o = &owner(); o && !draggablePanel; o = o->parent())
    for (auto* c : o->components())
      if (c->alive() && dynamic_cast<DraggedByContents*>(c)) {
        draggablePanel = c;
        break;
      }
  // A component of another kind gives null, and the event is dropped.
  return dynamic_cast<DraggedByContents*>(draggablePanel.get());
}

void DragContents::OnPress(bool pressed) {
  if (auto* panel = dragged()) panel->Press(pressed);
}
void DragContents::OnDrag(Vector2 delta) {
  if (auto* panel = dragged()) panel->Drag(delta);
}
void DragContents::OnScroll(float delta) {
  if (auto* panel = dragged()) panel->Scroll(delta);
}

MEMBERS(DragContents) { return {FIELD(draggablePanel), HIDDEN(OnPress), HIDDEN(OnDrag), HIDDEN(OnScroll)}; }

}  // namespace dance
