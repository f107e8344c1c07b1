#include "stage/materials/animation_uv.h"

#include "engine/clock.h"
#include "engine/scene_object.h"

namespace dance {

namespace {

/// A renderer gets a material of its own, so that others with the same one don't scroll along.
Shared<Material> materialOf(Renderer* renderer) {
  return renderer && renderer->sharedMaterial ? renderer->get_material() : nullptr;
}
Shared<Material> materialOf(Widget* widget) { return widget ? widget->get_material() : nullptr; }
void scroll(float& at, float speed) {
  at += speed * gameClock.delta;
  at -= std::floor(at);  // large offsets would lose their last digits, and the texture would stutter
}

}  // namespace

void AnimationUV::Start() {
  HOTFIX(Start);
  _myRenderer = owner().component<Renderer>();
  _myWidget = owner().component<Widget>();
  auto material = materialOf(_myRenderer);
  if (!material) material = materialOf(_myWidget);
  if (material) offx = material->offset.x, offy = material->offset.y;
}
void AnimationUV::Update() {
  HOTFIX(Update);
  if (moveX) scroll(offx, speedX);
  if (moveY) scroll(offy, speedY);
  auto material = materialOf(_myWidget);
  if (!material) material = materialOf(_myRenderer);
  if (material) material->offset = {offx, offy};
}

MEMBERS(AnimationUV) {
  return {FIELD(moveX), FIELD(moveY), FIELD(speedX), FIELD(speedY), FIELD(offx), FIELD(offy), HIDDEN(Start), HIDDEN(Update),
          HIDDEN_FIELD(_myRenderer), HIDDEN_FIELD(_myWidget), HOST_CONSTRUCTOR};
}

}  // namespace dance
