#include "engine/animation/flights.h"

#include <strings.h>

#include "engine/animation/motion.h"
#include "engine/animation/path_ease.h"
#include "engine/animation/spline.h"
#include "engine/engine.h"

namespace dance {

namespace {

struct Message {
  Handle<SceneObject> to;
  std::string name;
  Any value;
};

struct Flight {
  Handle<Transform> object;
  std::vector<Vector3> controls;
  std::vector<float> lengths;  // the curve's length up to each step of t, since equal steps aren't equally long
  PathEase curve;
  double start;
  float seconds;
  bool turns;
  Any target;  // what the object looks at
  Message end;
  std::size_t part = 0;  // the step of t that the object is in
};
std::vector<Flight> flights;

std::optional<Vector3> placeOf(const Any& value) {
  if (auto* place = value.value<Vector3>()) return *place;
  if (auto* object = value.object<SceneObject>()) return object->get_transform()->get_position();
  if (auto* component = value.object<Component>()) return component->get_transform()->get_position();
  return {};
}
SceneObject* objectOf(const Any& value) {
  auto* component = value.object<Component>();
  return component ? component->get_sceneObject() : value.object<SceneObject>();
}
std::vector<Vector3> pointsOf(const Any& path) {
  if (auto* name = path.exactly<std::string>()) {
    auto* drawn = ScenePath::find(*name);
    return drawn ? drawn->points : std::vector<Vector3>();
  }
  std::vector<Vector3> points;
  for (auto& each : path.as<AnyList>())
    if (const auto place = placeOf(each)) points.push_back(*place);
  return points;
}
PathEase easeOf(const Any& value) {
  if (auto* name = value.exactly<std::string>())
    return PathEase(enumInfo(PathEase{}).valueOf(*name).value_or(int(PathEase::linear)));
  return value ? value.as<PathEase>() : PathEase::linear;
}

std::vector<float> lengthsOf(const std::vector<Vector3>& controls) {
  const std::size_t parts = 32 * (controls.size() - 3);
  std::vector<float> lengths{0};
  glm::vec3 before = controls[1];
  for (std::size_t i = 1; i <= parts; ++i) {
    const glm::vec3 now = splineAt(controls, float(i) / float(parts));
    lengths.push_back(lengths.back() + glm::distance(before, now));
    before = now;
  }
  return lengths;
}
/// Returns the t at which the curve has that length. The search starts from the step where the object was last.
float placeAfter(Flight& f, float way) {
  const auto& lengths = f.lengths;
  while (f.part + 2 < lengths.size() && lengths[f.part + 1] < way) ++f.part;
  while (f.part > 0 && lengths[f.part] > way) --f.part;
  const float before = lengths[f.part], length = lengths[f.part + 1] - before;
  return (float(f.part) + (length > 0 ? (way - before) / length : 0)) / float(lengths.size() - 1);
}

/// Moves the object to where it is now. Returns false once the flight is over.
bool step(Flight& f) {
  if (!f.object) return false;
  const float done = f.seconds > 0 ? std::min(float((gameClock.time - f.start) / f.seconds), 1.f) : 1;
  const float length = f.lengths.back(), way = ease(f.curve, done) * length, inside = std::clamp(way, 0.f, length);
  const float t = placeAfter(f, inside);
  glm::vec3 place = splineAt(f.controls, t);
  if (f.turns || way != inside) {
    const Quaternion along = lookRotation(splineDirection(f.controls, t));
    place += glm::quat(along) * glm::vec3(0, 0, way - inside);  // some easings go beyond the ends
    if (f.turns && length > 0) f.object->set_rotation(along);
  }
  f.object->set_position(place);
  if (const auto target = placeOf(f.target)) f.object->LookAt(*target);
  return done < 1;
}

void fly() {
  std::vector<Message> ends;  // sent once all have moved, as listeners may start new flights
  std::erase_if(flights, [&](Flight& f) {
    if (step(f)) return false;
    if (f.object) ends.push_back(std::move(f.end));
    return true;
  });
  for (auto& end : ends)
    if (end.to && !end.name.empty()) end.to->send(end.name, end.value);
}
[[maybe_unused]] const bool flying = (Engine::at(Engine::Animators, fly), true);

}  // namespace

void Flights::Start(SceneObject* object, Shared<Map> settings) {
  Transform& at = *present(object).get_transform();
  const Map& how = *settings;
  auto points = pointsOf(how.find("path"));
  if (points.empty()) return;
  if (how.find("movetopath").as<bool>()) points.insert(points.begin(), at.get_position());
  const auto same = [](const glm::vec3& a, const glm::vec3& b) { return glm::distance(a, b) < 1e-4f; };
  points.erase(std::unique(points.begin(), points.end(), same), points.end());  // the curve would make a loop at equal points
  if (points.size() == 1) points.push_back(points[0]);

  auto controls = splineControls(points);
  auto lengths = lengthsOf(controls);
  const float speed = how.find("speed").as<float>();
  const float seconds = speed > 0 ? lengths.back() / speed : how.find("time").as<float>();
  SceneObject* const hearer = objectOf(how.find("oncompletetarget"));
  Flight now{&at, std::move(controls), std::move(lengths), easeOf(how.find("easetype")), gameClock.time, seconds,
             how.find("orienttopath").as<bool>(), how.find("looktarget"),
             {hearer ? hearer : object, how.find("oncomplete").as<std::string>(), how.find("oncompleteparams")}};

  stopMotion(*object, Motion::Move);
  step(now);
  flights.push_back(std::move(now));  // even if the object has arrived: the message is sent in the next step
}
void Flights::Stop(SceneObject* object) {
  std::erase_if(flights, [&](const Flight& f) { return f.object.get() == present(object).get_transform(); });
}

const ScenePath* ScenePath::find(std::string_view name) {
  for (auto* path : all_)
    if (path->pathName.size() == name.size() && !strncasecmp(path->pathName.data(), name.data(), name.size())) return path;
  return nullptr;
}

MEMBERS(Flights) { return {METHOD(Start), METHOD(Stop)}; }
MEMBERS(ScenePath) { return {FIELD(pathName), FIELD(points)}; }

}  // namespace dance
