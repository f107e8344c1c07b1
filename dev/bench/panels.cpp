// Draws a long list of sprites in one panel. While the list stands still, the reference draws as many pictures one by one;
// while it scrolls, the reference is a short list that shows as many sprites.
#include "bench.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/window.h"
#include "engine/engine.h"
#include "engine/ui/image.h"
#include "widgets/panel.h"
#include "widgets/sprites/sprite.h"

namespace dance {
namespace {

// Builds scenes under a root of their own, with a camera, and times whole engine frames while one
// root is active. The sprite scene is a clipped panel with one atlas, used at 2000 sprites and at
// 44; the picture scene has the same grid of cells without a panel. Scenes are built on first use,
// which falls in the untimed warm-up call, and are switched off after each batch so that they
// don't add to the other side's frames. The 44 are eleven rows of four: at 50 apart they span 500
// of the clip's 540.
constexpr int many = 2000, few = 44, frames = 400, inRow = 4;

// Makes a 64 by 64 pattern whose red repeats every 7 pixels and green every 5.
Shared<Picture> dots() {
  auto picture = make<Picture>(64, 64);
  for (int i = 0; i < 64 * 64; ++i)
    picture->SetPixel(i % 64, i / 64, {float(i % 7) / 7, float(i % 5) / 5, 1, 1});
  return picture;
}

// Returns an inactive root with its own camera. A caller fills it, and draw() makes it active for
// the length of a batch.
SceneObject& view(const char* name) {
  window::open(1280, 720, false);
  auto& root = SceneObject::create(name);
  auto& eye = SceneObject::create("Camera", &root);
  eye.get_transform()->set_localPosition({0, 0, -100});
  auto& camera = eye.add<Camera>();
  camera.orthographic = true;
  // Half of the window's height of 720, so that one unit of the scene is one pixel of the full
  // window.
  camera.orthographicSize = 360;
  camera.area = {0, 0, .05f, .05f};  // the rows compare the panel's own work, not the time to fill pixels
  root.SetActive(false);
  return root;
}

// Lays cells out from the top left, four in a row, and lets the caller fill each one. Cell 5, for
// example, is in column 1 of row 1, at x = 100 - 150 = -50 and y = 270 - 50 = 220.
template <class Fill>
void rows(SceneObject& list, int count, const Fill& fill) {
  for (int i = 0; i < count; ++i) {
    auto& cell = SceneObject::create("Cell", &list);
    cell.get_transform()->set_localPosition({float(i % inRow) * 100 - 150, 270 - float(i / inRow) * 50, 0});
    fill(cell);
  }
}

Panel& panelOf(SceneObject& root, int count) {
  auto& list = SceneObject::create("List", &root);
  auto& atlas = SceneObject::create("Atlas", &root).add<Atlas>();
  atlas.set_material(make<Material>());
  atlas.get_material()->texture = dots();
  auto dot = make<AtlasSprite>();
  dot->name = "dot";
  dot->outer = {0, 0, 64, 64};
  atlas.sprites.push_back(dot);
  auto& panel = list.add<Panel>();
  panel.clipping = PanelClipping::SoftClip;
  panel.clipRange = {0, 0, 440, 540};
  panel.clipSoftness = {0, 20};
  rows(list, count, [&](SceneObject& cell) {
    // The scale gives the sprite its size, the same 90 by 40 that the pictures of the reference
    // have.
    cell.get_transform()->set_localScale({90, 40, 1});
    auto& sprite = cell.add<Sprite>();
    sprite.set_atlas(&atlas);
    sprite.set_spriteName("dot");
  });
  return panel;
}

// Runs 400 frames with the root active and returns that count, so the result is time per frame. A
// null panel means that nothing moves.
long draw(SceneObject& root, Panel* scrolled) {
  root.SetActive(true);
  for (int i = 0; i < frames; ++i) {
    if (scrolled) {
      // Odd frames shift the list up by half a row and even ones put it back, so the position
      // changes in every frame within the batch.
      const float y = i % 2 ? 25.f : 0.f;
      scrolled->get_transform()->set_localPosition({0, y});
      // The clip moves against the panel, so the visible window stays in place while the sprites
      // pass through it.
      scrolled->clipRange.y = -y;
    }
    Engine::runFrame(0.016);
  }
  root.SetActive(false);
  return frames;
}

// The order of the members matters: the panel is built under the root, so the root has to be
// initialized first.
struct Scene {
  SceneObject& root;
  Panel& panel;
  explicit Scene(int count) : root(view("Panel")), panel(panelOf(root, count)) {}
};
// Rows are constructed before main() starts. Building the scene inside a function delays the
// window and the objects until a batch needs them.
Scene& large() {
  static Scene scene(many);
  return scene;
}

const bench::Row still{"panel", [] { return draw(large().root, nullptr); },
                       [] {
                         static SceneObject& root = [&]() -> SceneObject& {
                           auto& made = view("Pictures");
                           static const auto picture = dots();
                           rows(made, many, [&](SceneObject& cell) {
                             auto& image = cell.add<Image>();
                             image.picture = picture;
                             image.width = 90, image.height = 40;
                           });
                           return made;
                         }();
                         return draw(root, nullptr);
                       }};
const bench::Row scroll{"scroll-panel", [] { return draw(large().root, &large().panel); },
                        [] {
                          static Scene small(few);
                          return draw(small.root, &small.panel);
                        }};

}  // namespace
}  // namespace dance
