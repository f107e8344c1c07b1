// The floating button of the screen recorder. Players drag it around, but no closer to the screen's edges than the default
// settings allow. In a scene file, on an object with a collider:
//
//   {"class": "MDrag", "scale": [1, 1, 0]}
#pragma once
#include "ui/lists/panel/dragged_object.h"

namespace dance {

class MDrag : public DraggedObject {
  CLASS(MDrag, DraggedObject)
 public:
  MDrag() { HOTFIX_NEW(); }
  static const ClassInfo* get_DragEffect() { HOTFIX_STATIC(get_DragEffect); return dragEffects(); }

  void Awake() override;
  void Update() override { seeWhetherShown(); }
  void LateUpdate() override { HOTFIX(LateUpdate); moveItself(); glideOn(); }
  void OnDisable() override;

 private:
  void OnPress(bool pressed) { HOTFIX(OnPress, pressed); moveItself(); press(pressed); }
  void OnDrag(Vector2 delta) { HOTFIX(OnDrag, delta); moveItself(); drag(); }
  void OnScroll(float delta) { HOTFIX(OnScroll, delta); if (running()) turnWheel(delta); }
  void FindPanel() override { HOTFIX(FindPanel); Super::FindPanel(); }
  /// Whether a move leads towards an edge that the button is already too close to. It may always move away.
  bool CheckBoundary(float x, float y, float z);
  /// Also refuses one long step that would take the button off the screen, where no finger can reach it.
  bool mayMove(Vector3 way) override;
  void OnBecameVisible();
  void OnBecameInvisible();

  /// Makes the button drag itself, whatever target the scene or a script has set.
  void moveItself() { target = get_transform(); }
  const Camera* eye() const;
  void seeWhetherShown();
  void show(bool shown);

  float mBoundaryValue = 80;  // pixels
  bool shown_ = false;
};

}  // namespace dance
