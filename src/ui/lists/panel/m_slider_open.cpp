/*
 * Tells the drag and the glide of DraggedObject whether the target may go on to the left.
 */
#include "ui/lists/panel/m_slider_open.h"

#include "foundation/log/client_log.h"

namespace dance {

void MSliderOpen::setcallback(int a) {
  HOTFIX(setcallback, a);
  ClientLog::get_Instance()->LogError("a == " + std::to_string(a));
}

bool MSliderOpen::CheckBoundary(Vector3 offset) {
  HOTFIX(CheckBoundary, offset);
  // The place before the move counts: at x 5 a leftward way passes, at x 0.5 it is refused and the
  // target's x, y and z become 0.
  if (offset.x >= 0 || target->get_localPosition().x >= 1) return true;
  target->set_localPosition({});
  return false;
}

MEMBERS(MSliderOpen) {
  return {READONLY(DragEffect), FIELD(callback), METHOD(setcallback), HIDDEN(Awake), HIDDEN(LateUpdate), HIDDEN(OnPress),
          HIDDEN(OnDrag), HIDDEN(OnScroll), HIDDEN(FindPanel), HIDDEN(CheckBoundary), HOST_CONSTRUCTOR};
}

}  // namespace dance
