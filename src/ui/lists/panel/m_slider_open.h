// Drags an object with the finger, to slide something open. To the left it goes no farther than where it began. In a scene
// file, on an object with a collider:
//
//   {"class": "MSliderOpen", "target": "@/Cover:Transform", "scale": [1, 0, 0]}
#pragma once
#include "ui/lists/panel/drag_motion.h"

namespace dance {

class MSliderOpen : public DragMotion {
  CLASS(MSliderOpen, DragMotion)
 public:
  using OnPressCB = Callback<void(bool pressed)>;
  MSliderOpen() { restrictWithinPanel = false; HOTFIX_NEW(); }

  static const ClassInfo* get_DragEffect() { HOTFIX_STATIC(get_DragEffect); return &enumInfo(DragEffect()).type; }
  OnPressCB callback;
  Handle<Transform> target;  // its own object, unless another is set

  /// Only writes the number into the log.
  void setcallback(int a);

  void Awake() override;
  void LateUpdate() override;

 private:
  void OnPress(bool pressed);
  void OnDrag(Vector2 delta);
  void OnScroll(float delta);
  void FindPanel();
  /// Whether the target may move so; if not, it is back where it began.
  bool CheckBoundary(Vector3 offset);

  void shift(Vector3 way);
  void stopSpring();
  void measure();
};

}  // namespace dance
