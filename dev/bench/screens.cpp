// Opens a screen of 300 objects: it is cloned, shown for a frame and destroyed. Each of our objects adapts to the display's
// shape; those of the reference don't.
#include "bench.h"
#include "engine/engine.h"
#include "ui/layout/snapshots/ui_auto_align.h"
#include "widgets/sprites/sprite.h"

namespace dance {
namespace {

SceneObject& screen(bool keepsShape) {
  auto& all = SceneObject::create("Screen");
  all.SetActive(false);
  for (int i = 0; i < 300; ++i) {
    auto& one = SceneObject::create("One", i % 10 ? all.children().back() : &all);
    one.get_transform()->set_localPosition({float(i), float(i % 7), 0});
    one.add<Sprite>();
    if (keepsShape) one.add<UIAutoAlign>().RecordAllMode();
  }
  return all;
}
long open(SceneObject& screen) {
  auto& shown = screen.clone();
  shown.SetActive(true);
  Engine::runFrame(0.01);
  SceneObject::destroyAtOnce(&shown);
  Engine::runFrame(0.01);
  return 1;
}

const bench::Row opens{"screen-opens",
                       [] {
                         static SceneObject& ours = screen(true);
                         return open(ours);
                       },
                       [] {
                         static SceneObject& plain = screen(false);
                         return open(plain);
                       }};

}  // namespace
}  // namespace dance
