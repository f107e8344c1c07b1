/*
 * Builds the script member lists of the chart records from the rows that also describe their XML.
 */
#include "tools/battle/model/battle_chart.h"

namespace dance {

EDITOR_CLASS(BeatInputData) { return chart::membersOf(rows(), {CONSTRUCTOR()}); }
EDITOR_CLASS(BeatInputGroupData) { return chart::membersOf(rows(), {CONSTRUCTOR()}); }
EDITOR_CLASS(DanceBattleInputData) { return chart::membersOf(rows(), {CONSTRUCTOR()}); }

}  // namespace dance
