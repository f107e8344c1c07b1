/*
 * Turns finger and wheel messages into movement in the world. hold or takeOver stores the finger,
 * a point and a plane; follow then sends a ray through the finger onto that plane and returns the
 * way from the stored point, which it replaces. gather and addWheelToMomentum feed one shared
 * momentum, and glide spends it. Nothing here moves an object: derived classes apply the ways they
 * get back, and they set mPressed themselves when they call hold.
 */
#include "ui/lists/panel/drag_motion.h"

#include "engine/drawing/input.h"
#include "widgets/events/event_camera.h"
#include "widgets/events/springs.h"

namespace dance {

// How soon a thrown object and a turned wheel come to rest: the higher, the sooner.
constexpr float throwSlows = 9, wheelSlows = 20;

void DragMotion::OnDisable() { mPressed = false; }  // a disabled component isn't told when the finger is lifted

Vector2 DragMotion::fingerPlace() {
  const auto* touch = EventCamera::get_currentTouch();
  return touch ? touch->position : input.pointer;
}

void DragMotion::hold(const Transform& facing) {
  halt();
  const auto* touch = EventCamera::get_currentTouch();
  finger_ = touch ? std::optional(touch->finger) : std::nullopt;
  mLastPos = EventCamera::get_lastHit();
  mPlane = Plane(facing.TransformDirection({0, 0, -1}), mLastPos);
}

void DragMotion::takeOver(const Transform& facing, Vector2 delta) {
  hold(facing);
  const auto* touch = EventCamera::get_currentTouch();
  const auto* camera = EventCamera::get_currentCamera();
  if (!touch || !camera) return;
  // The ray goes through the finger's place before this message, so the next follow returns the
  // whole delta instead of nothing.
  if (const auto from = mPlane.hit(camera->ScreenRay({touch->position.x - delta.x, touch->position.y - delta.y})))
    mLastPos = *from;
}

bool DragMotion::heardAnother() const {
  const auto* touch = EventCamera::get_currentTouch();
  return touch && finger_ && touch->finger != *finger_;
}
bool DragMotion::fingerIsLost() const {
  // A touch that is still listed but has ended counts as lifted. finger_ may be empty, so the
  // return below checks it before this runs.
  const auto holds = [&](const Touch& touch) { return touch.finger == *finger_ && touch.phase != Touch::Ended; };
  return mPressed && finger_ && std::ranges::none_of(input.touches, holds);
}

std::optional<Vector3> DragMotion::follow(const Transform& axes) {
  auto* touch = EventCamera::get_currentTouch();
  const auto* camera = EventCamera::get_currentCamera();
  if (!touch || !camera) return std::nullopt;
  touch->clickMode = ClickMode::ByDistance;
  if (heardAnother()) return std::nullopt;  // two fingers would tug the object to and fro
  const auto place = mPlane.hit(camera->ScreenRay({touch->position.x, touch->position.y}));
  if (!place) return std::nullopt;
  const Vector3 way = glm::vec3(*place) - glm::vec3(std::exchange(mLastPos, *place));
  if (way.x == 0 && way.y == 0) return way;
  return axes.TransformDirection(glm::vec3(axes.InverseTransformDirection(way)) * glm::vec3(scale));
}

void DragMotion::gather(Vector3 way) {
  constexpr float share = 0.67f;
  // With the default momentumAmount of 35, a way of 1 adds 0.01 * 35 * 0.67 = 0.2345.
  mMomentum = glm::vec3(mMomentum) + glm::vec3(way) * (0.01f * momentumAmount * share);
}

void DragMotion::turnWheel(float delta) {
  if ((mScroll < 0) != (delta < 0)) mScroll = 0;  // a wheel that is turned the other way starts again from 0
  mScroll += scrollWheelFactor * delta;
}
void DragMotion::addWheelToMomentum() {
  // The wheel pushes against the axes: with mScroll at 2 and a scale of 1, each call takes 0.1 off
  // the momentum. slowWheel has to shrink mScroll in between, or the push would go on.
  mMomentum = glm::vec3(mMomentum) - glm::vec3(scale) * (mScroll * 0.05f);
}
void DragMotion::slowWheel(float seconds) { mScroll = spring::lerp({mScroll, 0}, {}, wheelSlows, seconds).x; }

bool DragMotion::moves() const { return glm::length(glm::vec3(mMomentum)) > 0.0001f; }
Vector3 DragMotion::glide(float seconds) { return spring::dampen(mMomentum, throwSlows, seconds); }

MEMBERS(DragMotion) {
  return {FIELD(restrictWithinPanel), FIELD(dragEffect), FIELD(scale), FIELD(scrollWheelFactor), FIELD(momentumAmount),
          HIDDEN_FIELD(mPanel), HIDDEN_FIELD(mPlane), HIDDEN_FIELD(mLastPos), HIDDEN_FIELD(mPressed), HIDDEN_FIELD(mMomentum),
          HIDDEN_FIELD(mScroll), HIDDEN_FIELD(mBounds)};
}

}  // namespace dance
