// A finger touches a screen with many buttons. The reference only finds the picture below the finger, and tells no button.
#include "bench.h"
#include "engine/drawing/input.h"
#include "engine/engine.h"
#include "engine/ui/button.h"
#include "engine/physics/pointed.h"

namespace dance {
namespace {

constexpr Vector2 place{100, 100};

long frames(bool buttonsHear) {
  static SceneObject& screen = []() -> SceneObject& {
    auto& top = SceneObject::create("Screen");
    auto& camera = top.add<Camera>();
    camera.orthographic = true;
    camera.orthographicSize = 360;
    for (int i = 0; i < 3000; ++i) {
      auto& object = SceneObject::create("Widget", &top);
      object.get_transform()->set_localPosition({float(i % 60) * 20 - 600, float(i / 60) * 14 - 350, 100});
      auto& image = i % 10 ? object.add<Image>() : object.add<Button>();
      image.width = image.height = 10;
    }
    return top;
  }();
  constexpr int count = 20;
  screen.SetActive(true);
  for (int i = 0; i < count; ++i) {
    if (buttonsHear)
      input.touches = {{1, place}};
    else
      bench::keep(pointed::picture(place));
    Engine::runFrame(0.01);
    input.touches.clear();
  }
  screen.SetActive(false);
  return count;
}

const bench::Row buttons{"buttons", [] { return frames(true); }, [] { return frames(false); }};

}  // namespace
}  // namespace dance
