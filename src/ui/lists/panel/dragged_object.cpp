/*
 * Moves a target with the finger and lets it glide on afterwards. press picks the plane and
 * measures the bounds, drag shifts the target and those bounds together, and glideOn spends the
 * momentum once the finger is gone. heldAt_ and putAt_ carry a hidden object's places from
 * OnDisable to the next drag.
 */
#include "ui/lists/panel/dragged_object.h"

#include "engine/clock.h"
#include "widgets/events/bounds.h"
#include "widgets/events/event_camera.h"
#include "widgets/events/springs.h"

namespace dance {

void DraggedObject::FindPanel() {
  mPanel = target ? target->owner().componentAbove<Panel>() : nullptr;
  if (!mPanel) restrictWithinPanel = false;
}

void DraggedObject::shift(Vector3 way) { target->set_position(glm::vec3(target->get_position()) + glm::vec3(way)); }
void DraggedObject::stopSpring() {
  if (auto* spring = target->owner().component<ObjectSpring>()) spring->set_enabled(false);
}
void DraggedObject::measure() { mBounds = widgetBounds(*mPanel->get_transform(), target->owner()); }

/// An object that is hidden under the finger hasn't been thrown: it stays where it is, unless that is outside its panel.
void DraggedObject::OnDisable() {
  if (mPressed) halt();
  if (mPressed && target && restrictWithinPanel && clips() && !owner().get_activeInHierarchy()) {
    measure();  // a script may have moved it
    heldAt_ = target->get_position();
    constrainToPanel(*mPanel, *target, mBounds, true);
    putAt_ = target->get_position();
  }
  // Comes last, because it clears mPressed, which the steps above still read.
  DragMotion::OnDisable();
}

bool DraggedObject::press(bool pressed) {
  if (!running() || !target || isIdle(pressed)) return false;
  mPressed = pressed;
  // With both places equal, the check in drag changes nothing until the object is hidden again.
  putAt_ = heldAt_;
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
  return true;
}

void DraggedObject::drag() {
  if (!running() || !target) return;
  const auto way = follow(*target);
  if (!way) return;
  mPressed = true;  // the finger still holds an object that was hidden for a moment
  if (dragEffect != DragEffect::None) gather(*way);
  if (!restrictWithinPanel) {
    if (mayMove(*way)) shift(*way);
    return;
  }
  const glm::vec3 before = target->get_localPosition();
  // If the target is still where OnDisable put it, it goes back under the finger first. If
  // something else has moved it since, it stays there. The exchange lets this happen once.
  if (target->get_position() == std::exchange(putAt_, heldAt_)) target->set_position(heldAt_);
  shift(*way);
  // The difference includes a jump back to heldAt_, since before was read ahead of it.
  mBounds.center = glm::vec3(mBounds.center) + glm::vec3(target->get_localPosition()) - before;
  if (dragEffect != DragEffect::MomentumAndSpring && clips() && constrainToPanel(*mPanel, *target, mBounds, true)) halt();
}

void DraggedObject::glideOn() {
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
      if (!mayMove(way)) return;
      shift(way);
      if (!restrictWithinPanel || !clips()) return;
      measure();
      if (!constrainToPanel(*mPanel, *target, mBounds, dragEffect == DragEffect::None)) stopSpring();
      return;
    }
  }
  // The result is dropped on purpose: the momentum only weakens, so a finger that rests before it
  // lifts throws less far.
  glide(seconds);
}

MEMBERS(DraggedObject) { return {FIELD(target)}; }

}  // namespace dance
