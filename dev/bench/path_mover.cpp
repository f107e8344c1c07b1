// A frame in which a thousand objects fly along paths of ten points. The reference's components compute the same curve by hand.
#include "bench.h"
#include "engine/animation/flights.h"
#include "engine/engine.h"

namespace dance {
namespace {

// Times 500 engine frames in which 1000 objects move along one curve. Our side starts a flight on
// each object anew in every batch, with one shared description of path and duration. The reference
// adds a component once, which evaluates a Catmull-Rom spline in Update() and wraps around by
// itself. Its parent is active only during its own batch, so those updates don't count towards our
// frames.
constexpr int pathPoints = 10, frames = 500;
constexpr float step = 0.01f;

Vector3 pointAt(int i) { return {float(i % 3) * 5, float(i % 2), float(i) * 4}; }

class FliesByHand : public Component {
  PLAIN_CLASS(FliesByHand, Component)
 public:
  // The path's points sit at 1 to 10. Index 0 and 11 hold extra ones, because each segment needs a
  // neighbour on both sides.
  glm::vec3 points[pathPoints + 2];
  float way = 0;
  FliesByHand() {
    for (int i = 0; i < pathPoints; ++i) points[i + 1] = pointAt(i);
    // The extra points continue the first and last segments in a straight line, as far beyond the
    // end as the next point lies before it.
    points[0] = 2.f * points[1] - points[2];
    points[pathPoints + 1] = 2.f * points[pathPoints] - points[pathPoints - 1];
  }
  void Update() override {
    // At 0.01 s a frame this adds 0.01 / 5 = 0.002, so one pass takes about as long as a batch.
    way += gameClock.delta / (step * float(frames));
    // Keeps way below 1, so that before is at most 8 and p[3] at most points[11], the last
    // element.
    if (way >= 1) way = 0;
    // Nine segments join the ten points. For way = 0.5, at is 4.5: segment 4, half way along,
    // which uses points[4] to points[7].
    const float at = way * float(pathPoints - 1), before = std::floor(at), u = at - before;
    const glm::vec3* const p = &points[int(before)];
    // At u = 0 this gives p[1] and at u = 1 it gives p[2], so neighbouring segments meet in the
    // path's points.
    get_transform()->set_position(0.5f *
                                  ((-p[0] + 3.f * p[1] - 3.f * p[2] + p[3]) * (u * u * u) +
                                   (2.f * p[0] - 5.f * p[1] + 4.f * p[2] - p[3]) * (u * u) + (p[2] - p[0]) * u + 2.f * p[1]));
  }
};
MEMBERS(FliesByHand) { return {}; }

std::vector<SceneObject*> thousand(SceneObject& parent) {
  std::vector<SceneObject*> all;
  for (int i = 0; i < 1000; ++i) all.push_back(&SceneObject::create("One", &parent));
  return all;
}
long run() {
  for (int i = 0; i < frames; ++i) Engine::runFrame(step);
  return frames;
}

const bench::Row flying{"path-mover",
                        [] {
                          static const auto all = thousand(SceneObject::create("Flying"));
                          const auto how = make<Map>();
                          auto path = make<List<Vector3>>();
                          for (int i = 0; i < pathPoints; ++i) path->Add(pointAt(i));
                          how->items = {{"path", path}, {"time", step * float(frames - 1)}};  // the flight ends with the batch
                          for (auto* each : all) Flights::Start(each, how);
                          return run();
                        },
                        [] {
                          static SceneObject& parent = SceneObject::create("Flown");
                          static const auto all = thousand(parent);
                          // A static initializer adds the components once. Doing it in every batch
                          // would pile up more of them on the same objects.
                          static const bool once = [] {
                            for (auto* each : all) each->add<FliesByHand>();
                            return true;
                          }();
                          bench::keep(once);
                          parent.SetActive(true);
                          run();
                          parent.SetActive(false);
                          return long(frames);
                        }};

}  // namespace
}  // namespace dance
