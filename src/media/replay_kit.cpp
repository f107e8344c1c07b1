/*
 * Calls DiscardRecord if isOpenPreview is set, clearing the flag first so that a repeated check
 * does nothing.
 */
#include "media/replay_kit.h"

namespace dance {

void ReplayKit::CheckPreviewClose() {
  HOTFIX_STATIC(CheckPreviewClose);
  if (std::exchange(isOpenPreview, false)) DiscardRecord();
}

MEMBERS(ReplayKit) { return {METHOD(CheckPreviewClose), METHOD(DiscardRecord), HIDDEN_FIELD(isOpenPreview), HOST_CONSTRUCTOR}; }

}  // namespace dance
