// An object that follows the finger that holds it, and glides on when let go. Derived classes decide where it may not go.
#pragma once
#include "ui/lists/panel/drag_motion.h"

namespace dance {

class DraggedObject : public DragMotion {
  PLAIN_CLASS(DraggedObject, DragMotion)
 public:
  DraggedObject() { restrictWithinPanel = false; }
  /// For scripts, which reach the DragEffect values through each derived class.
  static const ClassInfo* dragEffects() { return &enumInfo(DragEffect()).type; }

  Handle<Transform> target;

  void OnDisable() override;

 protected:
  /// Returns whether the press or release counts for this object.
  bool press(bool pressed);
  void drag();
  /// Called in every frame, once everything else has moved.
  void glideOn();

  /// Finds the panel above the target, which the target has to stay in.
  virtual void FindPanel();
  virtual bool mayMove(Vector3 /*way*/) { return true; }

 private:
  void shift(Vector3 way);
  void stopSpring();
  void measure();

  Vector3 heldAt_, putAt_;  // where the finger held the object when it was hidden, and where it was put; the same if it wasn't
};

}  // namespace dance
