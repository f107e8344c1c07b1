/*
 * Implements the angle limit for the component of a note, and lists the members of both components
 * for scripts.
 */
#include "tools/battle/model/editor_components.h"

namespace dance {

int DynDanceBattleEditorNoteEvent::ClampAngle(int angle) {
  HOTFIX(ClampAngle, angle);
  const int turn = 360;
  // For example, 400 becomes 40 and -400 becomes -40, while 360 stays. 800 is still 440 after one
  // turn, and the clamp cuts it to 360.
  if (angle > turn) angle -= turn;
  else if (angle < -turn) angle += turn;
  return std::clamp(angle, -turn, turn);
}

MEMBERS(DynDanceBattleEditorNoteEvent) {
  return {FIELD(editNote), FIELD(slideArrow), HIDDEN_FIELD(m_isSelected), HIDDEN_FIELD(m_isPressed), METHOD(ForceSelected),
          HIDDEN(Start), HIDDEN(Update), HIDDEN(OnPress), HIDDEN(OnClick), HIDDEN(OnDoubleClick), HIDDEN(OnSelect),
          HIDDEN(OnDrag), HIDDEN(ClampAngle), HOST_CONSTRUCTOR};
}
MEMBERS(DynDanceBattleEditorEvent) { return {HIDDEN(Start), HIDDEN(Update), HIDDEN_FIELD(m_isKeyDown), HOST_CONSTRUCTOR}; }

}  // namespace dance
