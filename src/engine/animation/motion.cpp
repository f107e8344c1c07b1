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
  glm::vec3 from;    // its place or scale at the start
  glm::quat turned;  // its rotation at the start

  float done() const { return seconds > 0 ? std::min(float(gameClock.time - start) / seconds, 1.f) : 1; }
};
std::vector<Moving> moving;

/// The object is displaced only while the frame is drawn. Code that moves it finds it at its real position.
struct Shaking : Moving {
  Vector3 stands{}, seen{};
  bool isAway = false;

  void takeBack() {
    if (!object || !std::exchange(isAway, false)) return;
    const Vector3 now = object->get_localPosition();
    object->set_localPosition(now == seen ? stands : Vector3(glm::vec3(now) + glm::vec3(stands) - glm::vec3(seen)));
  }
  void showAway() {
    const auto side = [] { return chance::between(-1, 1); };
    const glm::vec3 way{side(), side(), side()};  // braces make every compiler draw the numbers in this order
    stands = object->get_localPosition();
    object->set_localPosition(seen = glm::vec3(stands) + to * way * (1 - done()));
    isAway = true;
  }
};
std::vector<Shaking> shaking;

/// Moves the object to where it is now. Returns false once the motion is over.
bool step(Moving& m) {
  if (!m.object) return false;
  const float done = m.done();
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
    case Motion::Shake:
      break;
  }
  return done < 1;
}

void shakeAll() {
  std::erase_if(shaking, [](Shaking& s) { return !s.object || s.done() == 1; });
  for (auto& s : shaking) s.showAway();
}

[[maybe_unused]] const bool motionSteps =
    (Engine::at(Engine::Sound, [] { for (auto& s : shaking) s.takeBack(); }),
     Engine::at(Engine::Animators, [] { std::erase_if(moving, [](Moving& m) { return !step(m); }); }),
     Engine::at(Engine::Layout, shakeAll), true);

}  // namespace

void startMotion(SceneObject& object, Motion kind, Vector3 value, float seconds) {
  stopMotion(object, kind);
  Transform& at = *object.get_transform();
  const glm::vec3 from = kind == Motion::Scale ? at.get_localScale() : at.get_position();
  Moving now{&at, kind, value, gameClock.time, seconds, from, at.get_rotation()};
  if (kind == Motion::Shake)
    shaking.push_back({now});
  else if (step(now))
    moving.push_back(now);
}

void stopMotion(SceneObject& object, Motion kind) {
  if (kind == Motion::Move) Flights::Stop(&object);
  const auto isIt = [&](const Moving& m) { return m.object.get() == object.get_transform() && m.kind == kind; };
  std::erase_if(moving, isIt);
  std::erase_if(shaking, [&](Shaking& s) { return isIt(s) && (s.takeBack(), true); });
}

}  // namespace dance
