// Lets the player drag a panel by what it shows: stands on each object with a collider that does so, and
// hands on what the event camera tells it.
#pragma once
#include "engine/scene_object.h"

namespace dance {

/// What is dragged by its contents.
class DraggedByContents {
 public:
  virtual void Press(bool pressed) = 0;
  virtual void Drag(Vector2 /*delta*/) {}
  virtual void Scroll(float /*delta*/) {}

 protected:
  ~DraggedByContents() = default;
};

class DragContents : public Component {
  PLAIN_CLASS(DragContents, Component)
 public:
  Handle<Component> draggablePanel;  // the nearest above, unless another is set

  void OnPress(bool pressed);
  void OnDrag(Vector2 delta);
  void OnScroll(float delta);

 private:
  DraggedByContents* dragged();
};

}  // namespace dance
