// Lets the player drag a panel by its contents. Each object of the contents that has a collider needs this component, which
// passes the event camera's messages on to the panel.
#pragma once
#include "engine/scene_object.h"

namespace dance {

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
  Handle<Component> draggablePanel;  // when not set, the nearest one on this object or above it

  void OnPress(bool pressed);
  void OnDrag(Vector2 delta);
  void OnScroll(float delta);

 private:
  DraggedByContents* dragged();
};

}  // namespace dance
