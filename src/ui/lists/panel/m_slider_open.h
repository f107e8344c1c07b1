// Drags an object with the finger, to slide something open. Leftwards the object goes no farther than its parent's
// origin. In a scene file, on an object with a collider:
//
//   {"class": "MSliderOpen", "target": "@/Cover:Transform", "scale": [1, 0, 0]}
#pragma once
#include "ui/lists/panel/dragged_object.h"

namespace dance {

class MSliderOpen : public DraggedObject {
  CLASS(MSliderOpen, DraggedObject)
 public:
  using OnPressCB = Callback<void(bool pressed)>;
  MSliderOpen() { HOTFIX_NEW(); }

  static const ClassInfo* get_DragEffect() { HOTFIX_STATIC(get_DragEffect); return dragEffects(); }
  OnPressCB callback;

  /// Only writes the number into the log.
  void setcallback(int a);

  /// Without another target it drags its own object.
  void Awake() override { HOTFIX(Awake); if (!target) target = get_transform(); }
  void LateUpdate() override { HOTFIX(LateUpdate); glideOn(); }

 private:
  void OnPress(bool pressed) { HOTFIX(OnPress, pressed); if (press(pressed) && callback) callback(pressed); }
  void OnDrag(Vector2 delta) { HOTFIX(OnDrag, delta); drag(); }
  void OnScroll(float delta) { HOTFIX(OnScroll, delta); if (running()) turnWheel(delta); }
  void FindPanel() override { HOTFIX(FindPanel); Super::FindPanel(); }
  /// Whether the target may move that way. If not, it is put at its parent's origin.
  bool CheckBoundary(Vector3 offset);
  bool mayMove(Vector3 way) override { return CheckBoundary(way); }
};

}  // namespace dance
