#include "ui/lists/panel/m_slider_open.h"

#include "engine/clock.h"
#include "foundation/log/client_log.h"
#include "widgets/events/bounds.h"
#include "widgets/events/event_camera.h"
#include "widgets/events/springs.h"

namespace dance {

void MSliderOpen::Awake() {
  HOTFIX(Awake);
  if (!target) target = get_transform();
}

void MSliderOpen::setcallback(int a) {
  HOTFIX(setcallback, a);
  ClientLog::get_Instance()->LogError("a == " + std::to_string(a));
}

void MSliderOpen::FindPanel() {
  HOTFIX(FindPanel);
  mPanel = target ? target->owner().componentAbove<Panel>() : nullptr;
  if (!mPanel) restrictWithinPanel = false;
}

bool MSliderOpen::CheckBoundary(Vector3 offset) {
  HOTFIX(CheckBoundary, offset);
  if (offset.x >= 0 || target->get_localPosition().x >= 1) return true;
  target->set_localPosition({});
  return false;
}

void MSliderOpen::shift(Vector3 way) {
  target->set_position(glm::vec3(target->get_position()) + glm::vec3(way));
}
void MSliderOpen::stopSpring() {
  if (auto* spring = target->owner().component<ObjectSpring>()) spring->set_enabled(false);
}
void MSliderOpen::measure() { mBounds = widgetBounds(*mPanel->get_transform(), target->owner()); }

void MSliderOpen::OnPress(bool pressed) {
  HOTFIX(OnPress, pressed);
  if (!running() || !target || isIdle(pressed)) return;
  mPressed = pressed;
  if (pressed) {
    if (restrictWithinPanel && !mPanel) FindPanel();
    if (restrictWithinPanel) measure();
    stopSpring();
    const Component* facing = mPanel.get();
    if (!facing) facing = EventCamera::get_currentCamera();
    hold(*(facing ? facing : this)->get_transform());
  } else if (restrictWithinPanel && clips() && dragEffect == DragEffect::MomentumAndSpring) {
    constrainToPanel(*mPanel, *target, mBounds, false);
  }
  if (callback) callback(pressed);
}

void MSliderOpen::OnDrag(Vector2 delta) {
  HOTFIX(OnDrag, delta);
  if (!running() || !target) return;
  const auto way = follow(*target);
  if (!way) return;
  if (dragEffect != DragEffect::None) gather(*way);
  if (!restrictWithinPanel) {
    if (CheckBoundary(*way)) shift(*way);
    return;
  }
  const glm::vec3 before = target->get_localPosition();
  shift(*way);
  mBounds.center = glm::vec3(mBounds.center) + glm::vec3(target->get_localPosition()) - before;
  if (dragEffect != DragEffect::MomentumAndSpring && clips() && constrainToPanel(*mPanel, *target, mBounds, true))
    halt();
}

void MSliderOpen::OnScroll(float delta) {
  HOTFIX(OnScroll, delta);
  if (running()) turnWheel(delta);
}

void MSliderOpen::LateUpdate() {
  HOTFIX(LateUpdate);
  if (!target) return;
  const float seconds = gameClock.unscaledDelta;
  if (mPressed) {
    stopSpring();
    mScroll = 0;
  } else {
    addWheelToMomentum();
    slowWheel(seconds);
    if (!moves())
      mScroll = 0;
    else if (!mPanel)
      FindPanel();
    if (moves() && mPanel) {
      const Vector3 way = glide(seconds);
      if (!CheckBoundary(way)) return;
      shift(way);
      if (!restrictWithinPanel || !clips()) return;
      measure();
      if (!constrainToPanel(*mPanel, *target, mBounds, dragEffect == DragEffect::None)) stopSpring();
      return;
    }
  }
  glide(seconds);
}

MEMBERS(MSliderOpen) {
  return {READONLY(DragEffect), FIELD(callback), FIELD(target), METHOD(setcallback), HIDDEN(Awake), HIDDEN(LateUpdate), HIDDEN(OnPress),
          HIDDEN(OnDrag), HIDDEN(OnScroll), HIDDEN(FindPanel), HIDDEN(CheckBoundary), HOST_CONSTRUCTOR};
}

}  // namespace dance
