// A field whose label is wider than the room for it: the end of the text stays in view, at the right edge of its panel.
#pragma once
#include "ui/input/ui_input.h"
#include "widgets/panel.h"

namespace dance {

class UIInputNew : public UIInput {
  CLASS(UIInputNew, UIInput)
 public:
  UIInputNew() { HOTFIX_NEW(); }
  float initPosX = 0;  // where the label stands when all of it can be seen

  void Awake() override;
  void Update() override;
  void CalculatePosition();
  /// Gives the parent a panel that shows as much as another one, less some of it at the left.
  void ClipText(float offset, SceneObject* parent, Panel* totalPanel);
  void RevertClipText(SceneObject* parent);

 protected:
  void RepeatingFlashCarat() override;

 private:
  /// Has the panel that is above it now draw the label.
  void drawAnew();
  void beginAs(const UIInputNew& original, const CloneMap& map);
  bool begun_ = false, copied_ = false;
};

}  // namespace dance
