#include "engine/animation/motion.h"

#include "engine/animation/flights.h"
#include "engine/chance.h"
#include "engine/engine.h"

namespace dance {

namespace {

struct Moving {
  Handle<Transform> object;
  Motion kind;
  glm::vec3 to;
  double start;
  float seconds;
  glm::vec3 from;     // where it began
  glm::quat turned;   // the same of one that turns
  glm::vec3 away{0};  // of one that shakes: taken back each time, so that the object can be moved meanwhile
};
std::vector<Moving> moving;

void shake(Moving& m, glm::vec3 away) {
  m.object->set_localPosition(glm::vec3(m.object->get_localPosition()) + away - m.away);
  m.away = away;
}

/// Answers whether it goes on.
bool step(Moving& m) {
  if (!m.object) return false;
  const float done = m.seconds > 0 ? std::min(float(gameClock.time - m.start) / m.seconds, 1.f) : 1;
  switch (m.kind) {
    case Motion::Move:
      m.object->set_position(glm::mix(m.from, m.to, done));
      break;
    case Motion::Turn:
      m.object->set_rotation(slerp(m.turned, Quaternion::fromEuler(m.to), done));
      break;
    case Motion::Scale:
      m.object->set_localScale(glm::mix(m.from, m.to, done));
      break;
    case Motion::Shake: {
      const auto side = [] { return chance::between(-1, 1); };
      const glm::vec3 way{side(), side(), side()};  // braces: drawn in this order, whatever the compiler
      shake(m, m.to * way * (1 - done));
    }
  }
  return done < 1;
}

[[maybe_unused]] const bool steps =
    (Engine::at(Engine::Animators, [] { std::erase_if(moving, [](Moving& m) { return !step(m); }); }), true);

}  // namespace

void startMotion(SceneObject& object, Motion kind, Vector3 value, float seconds) {
  stopMotion(object, kind);
  Transform& at = *object.get_transform();
  const glm::vec3 from = kind == Motion::Scale ? at.get_localScale() : at.get_position();
  Moving now{&at, kind, value, gameClock.time, seconds, from, at.get_rotation()};
  if (step(now)) moving.push_back(now);
}

void stopMotion(SceneObject& object, Motion kind) {
  if (kind == Motion::Move) Flights::Stop(&object);
  std::erase_if(moving, [&](Moving& m) {
    if (m.object.get() != object.get_transform() || m.kind != kind) return false;
    shake(m, {});
    return true;
  });
}

}  // namespace dance
