/*
 * Builds each chart class's member list from its own rows(), the same list that names the
 * document's elements. A field that is added to rows() therefore needs no second entry here.
 */
#include "tools/preview/data/preview_chart.h"

namespace dance {

MEMBERS(DanceEditorMusicInfo) { return chart::membersOf(rows(), {CONSTRUCTOR()}); }
MEMBERS(DanceEditorActiveSectionInfo) { return chart::membersOf(rows(), {CONSTRUCTOR()}); }
MEMBERS(DanceEditorDance) { return chart::membersOf(rows(), {CONSTRUCTOR()}); }
MEMBERS(BattleDanceData) { return chart::membersOf(rows(), {CONSTRUCTOR()}); }
MEMBERS(DanceEditorInputData) { return chart::membersOf(rows(), {CONSTRUCTOR()}); }
MEMBERS(DanceEditorInputDataArray) { return chart::membersOf(rows(), {CONSTRUCTOR()}); }

}  // namespace dance
