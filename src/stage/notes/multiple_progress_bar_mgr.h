// Shows one value on five bars, which fill one after the other. In scripts: bars:SetProgress(0.5)
#pragma once
#include "luahost/script_class.h"
#include "ui/progress/ui_filled_sprite_move_progress.h"

namespace dance {

/// The C++ part of the script component MultipleProgressBarMgr.
class BarsInTurn : public LuaBehaviour {
  CLASS(BarsInTurn, LuaBehaviour)
 public:
  static constexpr int SpriteCount = 5;
  std::vector<Handle<UIFilledSprite_MoveProgress>> spriteArray{SpriteCount};
  float curValue = 0;   // 0 to 1
  bool isLock = false;  // the bars stay as they are

  void SetProgress(float value);
  void RefreshProgress();

 private:
  void UpdateFillAmount(UIFilledSprite_MoveProgress* bar, float amount);
};

}  // namespace dance
