// The editor of dance battle charts, as scripts make and drive it. Its model stands in tools/battle/model; here is the screen.
#pragma once
#include "tools/battle/model/chart_editor.h"

namespace dance {

class GUIDynamicEditor : public ChartEditor {
  CLASS(GUIDynamicEditor, ChartEditor)
 public:
  GUIDynamicEditor() { HOTFIX_NEW(); }

  void ShowInputBeatList() override { HOTFIX(ShowInputBeatList); }
  void RefreshNote(int time) override { HOTFIX(RefreshNote, time); }
  void RefreshBeatSelect(bool isSelect) override { HOTFIX(RefreshBeatSelect, isSelect); }
};

}  // namespace dance
