// An object that goes along with the finger that holds it, and glides on when it is let go. Where it may not go says its class.
#pragma once
#include "ui/lists/panel/drag_motion.h"

namespace dance {

class DraggedObject : public DragMotion {
  PLAIN_CLASS(DraggedObject, DragMotion)
 public:
  DraggedObject() { restrictWithinPanel = false; }
  /// For the scripts, which know them by the name of each class.
  static const ClassInfo* dragEffects() { return &enumInfo(DragEffect()).type; }

  Handle<Transform> target;

 protected:
  /// Answers whether the message was for it.
  bool press(bool pressed);
  void drag();
  /// In every frame, once all else has moved.
  void glideOn();

  /// The one above the target, in which it is kept.
  virtual void FindPanel();
  virtual bool mayMove(Vector3 /*way*/) { return true; }

 private:
  void shift(Vector3 way);
  void stopSpring();
  void measure();
};

}  // namespace dance
