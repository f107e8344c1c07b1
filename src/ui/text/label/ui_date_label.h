// Writes today's date into a label, or date and time in every frame.
#pragma once
#include "foundation/switches/game_enums.h"
#include "foundation/text/date_time.h"
#include "ui/text/label/ui_label.h"

namespace dance {

class UIDateLabel : public Component {
  CLASS(UIDateLabel, Component)
 public:
  UIDateLabel() { HOTFIX_NEW(); }
  Handle<UILabel> Date;  // the one beside it, unless a designer chose another
  EDateFormat Format = EDateFormat::Dot_Year_Month_Day;

  void Init();
  void Awake() override { Init(); }
  void Update() override;

  /// As plain numbers: "2026.3.7 9:5 3". Empty for a format that there isn't.
  static std::string textOf(DateTime time, EDateFormat format, std::string_view beforeTime);

 private:
  void show(std::string_view beforeTime);
};

}  // namespace dance
