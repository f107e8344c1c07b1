// A bar that moves gradually to its new value. In scripts:
//
//   bar.FillAmountUpdateCallBack = function(bar, amount) label.text = math.floor(amount * 100) .. '%' end
//   bar.TargetFilled = 0.8
//
// The callback is for one move: it is called with each step and at the end, and then removed.
#pragma once
#include "widgets/sprites/filled_sprite.h"

namespace dance {

class UIFilledSprite_MoveProgress : public FilledSprite {
  CLASS(UIFilledSprite_MoveProgress, FilledSprite)
 public:
  UIFilledSprite_MoveProgress() { HOTFIX_NEW(); }
  float moveSpeed = 0.2f;  // a fraction of the whole bar per second
  Callback<void(UIFilledSprite_MoveProgress*, float)> FillAmountUpdateCallBack;

  float get_TargetFilled();
  /// The bar moves to the value gradually; only 0 is shown at once.
  void set_TargetFilled(float value);
  bool IsMoveing();
  /// Ends a move: the bar jumps to its target, and the callback isn't called.
  void BreakMove();
  bool OnUpdate() override;
  bool followsFrames() const override { return true; }

 private:
  void step();
  void end();

  float realMoveSpeed = 0;  // below 0 on the way down
  float targetPro = 0;
  bool isMoveing = false;
};

}  // namespace dance
