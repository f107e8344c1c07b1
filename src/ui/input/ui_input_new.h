// A field whose text may be wider than its panel: then the end of the text stays in view, at the panel's right edge.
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
  /// Gives `parent` a panel that clips like `totalPanel`, but is narrower by `offset` and begins at the parent's own position.
  void ClipText(float offset, SceneObject* parent, Panel* totalPanel);
  void RevertClipText(SceneObject* parent);

 protected:
  void RepeatingFlashCarat() override;

 private:
  /// Hands the label to the panel that is above it now.
  void drawAnew();
  void beginAs(const UIInputNew& original, const CloneMap& map);
  bool begun_ = false, copied_ = false;
};

}  // namespace dance
