// Writes today's date into a label, or the date and time in every frame.
#pragma once
#include "foundation/switches/game_enums.h"
#include "foundation/text/date_time.h"
#include "ui/text/label/ui_label.h"

namespace dance {

class UIDateLabel : public Component {
  CLASS(UIDateLabel, Component)
 public:
  UIDateLabel() { HOTFIX_NEW(); }
  Handle<UILabel> Date;  // the label on the same object, unless a designer has chosen another
  EDateFormat Format = EDateFormat::Dot_Year_Month_Day;

  void Init();
  void Awake() override { Init(); }
  void Update() override;

  /// Writes a time without leading zeros: "2026.3.7 9:5 3". Empty for an unknown format.
  static std::string textOf(DateTime time, EDateFormat format, std::string_view beforeTime);

 private:
  void show(std::string_view beforeTime);
};

}  // namespace dance
