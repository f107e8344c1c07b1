// A marquee for a label that is wider than its panel: the text runs through from right to left, again and again.
#pragma once
#include "ui/motion/tweens/ui_tweener.h"
#include "widgets/panel.h"

namespace dance {

class UILabel;

class AutoScrollScript : public Component {
  CLASS(AutoScrollScript, Component)
 public:
  AutoScrollScript() { HOTFIX_NEW(); }
  bool MoveNow = false;     // starts the marquee when it is set
  Handle<Panel> ClipPanel;  // when not set, the nearest one above
  float MoveSpeed = 50;     // a run takes the text's width divided by this, in seconds

  void Start() override;
  void Update() override;
  void LateUpdate() override;
  void OnFinished(UITweener* tween);

 private:
  void move();
  void runAnew(const AutoScrollScript& original, const CloneMap& map);

  float mClipWidth = 0;
  Handle<UILabel> mLabel;
  Vector3 mLabelPos;  // where the label rests while all of its text fits
};

}  // namespace dance
