/*
 * Play puts the bar, the text and the panel's window back to their first state and works out how
 * long the run lasts. Nothing here moves TickTime on; that is left to the script class registered
 * at the end, which extends this one.
 */
#include "ui/progress/ui_auto_progress_bar.h"

#include "luahost/script_class.h"
#include "media/effects/effect_tools.h"
#include "media/sound/sound_tools.h"

namespace dance {

void UIAutoProgressBar::Play(std::optional<std::u16string> szText) {
  HOTFIX(Play, szText);
  TickTime = 0;
  Played = false;
  StartProgress = true;
  // The run lasts until the later of the two is done: text from 0.5 to 1.5 s and bar from 0 to 1 s
  // give 1.5.
  TotalPlayTime = std::max(FontDelay + FontDuration, ProgressDelay + ProgressDuration);
  if (Panel) Panel->clipRange.x = PanelInitX;
  if (Label) Label->set_text(szText);
  if (Foreground) Foreground->set_fillAmount(0);
  if (!Sound.empty()) SoundTools::StopSound(Sound);
  if (const int shown = std::exchange(PlayParticalId, 0)) EffectTools::Instance->Delete(shown);
}

MemberList UIAutoProgressBar::members() {
  return {FIELD(Panel), FIELD(Label), FIELD(Foreground), FIELD(ProgressDelay), FIELD(ProgressDuration), FIELD(FontDelay),
          FIELD(FontDuration), FIELD(PanelMoveX), FIELD(Sound), FIELD(Effect), FIELD(EffectOffPos), FIELD(PlayAtStart),
          FIELD(PanelInitX), FIELD(TickTime), FIELD(TotalPlayTime), FIELD(Played), FIELD(StartProgress), FIELD(PlayParticalId),
          METHOD(Play)};
}
static const ScriptClass bar{.name = "UIAutoProgressBar", .base = extends<UIAutoProgressBar>()};

}  // namespace dance
