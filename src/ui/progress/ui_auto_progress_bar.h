// A bar with a text that appears behind the moving edge of a panel. Its script class plays it.
#pragma once
#include "luahost/lua_behaviour_update.h"
#include "ui/text/label/ui_label.h"
#include "widgets/panel.h"
#include "widgets/sprites/filled_sprite.h"

namespace dance {

class UIAutoProgressBar : public LuaBehaviourUpdate {
  CLASS(UIAutoProgressBar, LuaBehaviourUpdate)
 public:
  Handle<dance::Panel> Panel;
  Handle<UILabel> Label;
  Handle<FilledSprite> Foreground;
  float ProgressDelay = 0, ProgressDuration = 1;
  float FontDelay = 0, FontDuration = 1;
  float PanelMoveX = 0;
  std::string Sound, Effect;
  Vector3 EffectOffPos{0, 0, 500};
  bool PlayAtStart = true;
  // State of the current run.
  float PanelInitX = 0, TickTime = 0, TotalPlayTime = 0;
  bool Played = false, StartProgress = false;
  int PlayParticalId = 0;  // the id of the effect that is being shown

  /// Begins a new run.
  void Play(std::optional<std::u16string> szText);
};

}  // namespace dance
