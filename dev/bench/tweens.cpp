// A frame in which a thousand tweens move their objects. The reference's components move theirs by hand.
#include "bench.h"
#include "engine/engine.h"
#include "ui/motion/tweens/transform_tweens.h"

namespace dance {
namespace {

// Moves its object to and fro between (0, 0) and (100, 50), one way per second, and keeps its
// depth. This is the path that the tween below takes.
class MovedByHand : public Component {
  PLAIN_CLASS(MovedByHand, Component)
 public:
  float way = 0, speed = 1;
  void Update() override {
    way += speed * gameClock.delta;
    // Turns after the step that went too far. Since all steps are equally long, the next one leads
    // back inside: 1.004, then 0.994.
    if (way > 1 || way < 0) speed = -speed;
    auto& at = *get_transform();
    at.set_localPosition({way * 100, way * 50, at.get_localPosition().z});
  }
};
MEMBERS(MovedByHand) { return {}; }

// Runs 50 frames with the thousand objects that `start` has equipped. Each batch passes its own
// static pointer, null at first, so its objects are made once. They are active only during their
// own batch, or each batch would pay for the other's too.
template <class Start>
long frames(SceneObject*& all, const Start& start) {
  if (!all) {
    all = &SceneObject::create("Moved");
    for (int i = 0; i < 1000; ++i) start(SceneObject::create("One", all));
  }
  constexpr int count = 50;
  all->SetActive(true);
  for (int i = 0; i < count; ++i) Engine::runFrame(0.01);
  all->SetActive(false);
  return count;
}

const bench::Row tweens{"tweens",
                        [] {
                          static SceneObject* all;
                          return frames(all, [](SceneObject& o) {
                            TweenPosition::Begin(&o, 1, {100, 50, 0})->style = UITweener::Style::PingPong;
                          });
                        },
                        [] {
                          static SceneObject* all;
                          return frames(all, [](SceneObject& o) { o.add<MovedByHand>(); });
                        }};

}  // namespace
}  // namespace dance
