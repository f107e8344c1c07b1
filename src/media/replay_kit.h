// Recordings of the screen, which only some phones can make.
#pragma once
#include "engine/component.h"

namespace dance {

class ReplayKit : public Component {
  CLASS(ReplayKit, Component)
 public:
  ReplayKit() { HOTFIX_NEW(); }
  /// Throws away the recording that is being shown.
  static void CheckPreviewClose();
  static void DiscardRecord() { HOTFIX_STATIC(DiscardRecord); }

 private:
  inline static bool isOpenPreview = false;
};

}  // namespace dance
