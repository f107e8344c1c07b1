/*
 * Shakes an object with a routine that replaces a random offset each frame until the time is up.
 * Shakes that overlap add up, since each one takes back just its own offset.
 */
#include "engine/animation/shake.h"

#include <random>

#include "engine/routine.h"
#include "engine/scene_object.h"

namespace dance {

namespace {
Shared<Routine> shake(Handle<Transform> transform, glm::vec3 amount, float seconds) {
  static std::minstd_rand chance;
  const auto side = [] { return std::uniform_real_distribution<float>(-1, 1)(chance); };
  const double start = gameClock.time;
  glm::vec3 away(0);  // taken back each time, so that the object can be moved meanwhile
  for (float left = 1; left > 0; left = 1 - float(gameClock.time - start) / seconds) {
    // With an amount of 2, half the time leaves offsets of up to 1.
    const glm::vec3 next = amount * glm::vec3(side(), side(), side()) * left;
    transform->set_localPosition(glm::vec3(transform->get_localPosition()) + next - away);
    away = next;
    co_await nextFrame();
  }
  transform->set_localPosition(glm::vec3(transform->get_localPosition()) - away);
}
}  // namespace

void shakePosition(SceneObject& object, Vector3 amount, float seconds) {
  // Without a positive time nothing starts, as the routine divides by it.
  if (seconds > 0) object.get_transform()->startRoutine(shake(object.get_transform(), amount, seconds));
}

}  // namespace dance
