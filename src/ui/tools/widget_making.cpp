/*
 * Adds widgets and sprites to scene objects, and fits, rounds and scales objects that exist
 * already. AddSprite builds on AddWidget, which takes its depth from CalculateNextDepth; the
 * collider uses the same number to move forward. Showing or hiding an object also switches the box
 * colliders below it. Nothing is kept between calls.
 */
#include "ui/tools/widget_making.h"

#include <cmath>

#include "engine/scene_object.h"
#include "foundation/scene/tree_tools.h"
#include "ui/motion/tweens/transform_tweens.h"
#include "ui/text/label/ui_label.h"
#include "widgets/events/bounds.h"
#include "widgets/sprites/sliced_sprite.h"

namespace dance {

Widget* WidgetMaking::AddWidget(SceneObject* object, const ClassInfo* type) {
  HOTFIX_STATIC(AddWidget, object, type);
  // The type is checked before anything is added, so a wrong one leaves the object as it was.
  if (!TreeTools::named(type).is(classOf<Widget>()))
    throw std::invalid_argument(std::string(type->name) + " is no widget");
  // This has to come before AddChild, or the new widget's own depth would take part in the
  // maximum.
  const int depth = CalculateNextDepth(object);
  auto& widget = present(Any(TreeTools::AddChild(object, type)).object<Widget>());
  widget.set_depth(depth);
  constexpr float usual = 100;
  widget.get_transform()->set_localScale({usual, usual, 1});
  return &widget;
}

Sprite* WidgetMaking::AddSprite(SceneObject* object, Atlas* atlas, std::string spriteName) {
  HOTFIX_STATIC(AddSprite, object, atlas, spriteName);
  const auto shown = atlas ? atlas->GetSprite(spriteName) : nullptr;
  // Without an atlas or a sprite of that name, a plain sprite is made. It still gets the name.
  const bool sliced = shown && shown->inner != shown->outer;
  auto& sprite = present(Any(AddWidget(object, sliced ? &classOf<SlicedSprite>() : &classOf<Sprite>())).object<Sprite>());
  sprite.set_atlas(atlas);
  sprite.set_spriteName(spriteName);
  return &sprite;
}

BoxCollider* WidgetMaking::AddWidgetCollider(SceneObject* object) {
  HOTFIX_STATIC(AddWidgetCollider, object);
  if (!object) return nullptr;
  auto* box = object->component<BoxCollider>();
  // An existing box is kept and only fitted again, so repeated calls don't pile up colliders.
  if (!box) {
    if (auto* other = object->component<Collider>()) SceneObject::destroy(other);
    box = &object->add<BoxCollider>();
  }
  constexpr float nearer = 0.25f;  // per step of depth
  const Bounds bounds = widgetBounds(*object);
  box->isTrigger = true;
  // If the highest widget has depth 3, the next depth is 4 and the box moves by 0.25 * 4 = 1
  // towards smaller z.
  box->center = {bounds.center.x, bounds.center.y, bounds.center.z - nearer * float(CalculateNextDepth(object))};
  box->size = {bounds.get_size().x, bounds.get_size().y, 0};
  return box;
}

int WidgetMaking::CalculateNextDepth(SceneObject* object) {
  HOTFIX_STATIC(CalculateNextDepth, object);
  // Stays empty when there are no widgets, which differs from a highest depth of 0 or less: depths
  // -5 and -2 give -1, no widgets give 0.
  std::optional<int> highest;
  if (object)
    for (auto* widget : object->componentsBelow<Widget>(true))
      highest = std::max(highest.value_or(widget->get_depth()), widget->get_depth());
  return highest ? *highest + 1 : 0;
}

void WidgetMaking::AddSpriteListToAtlas(Shared<List<Shared<AtlasSprite>>> sprites, Atlas* atlas) {
  HOTFIX_STATIC(AddSpriteListToAtlas, sprites, atlas);
  if (!sprites || !atlas) return;
  // The loop walks over a copy, so changes to the list cannot invalidate it.
  for (auto& sprite : std::vector(sprites->items))
    if (sprite && !atlas->GetSprite(sprite->name)) atlas->sprites.push_back(sprite);
  atlas->MarkAsChanged();
}

void WidgetMaking::MakePixelPerfect(Transform* t) {
  HOTFIX_STATIC(MakePixelPerfect, t);
  if (!t) return;
  // The recursion stops at an object with a widget, which does its own fitting. Only objects
  // without one are rounded here, and then their children are visited.
  if (auto* widget = t->owner().component<Widget>()) return widget->MakePixelPerfect();
  t->set_localPosition(Round(t->get_localPosition()));
  t->set_localScale(Round(t->get_localScale()));
  for (auto* child : std::vector(t->owner().children()))
    if (child->alive()) MakePixelPerfect(child->get_transform());
}

Vector3 WidgetMaking::Round(Vector3 v) {
  HOTFIX_STATIC(Round, v);
  // Depends on the default rounding mode of the floating-point unit: 2.5 becomes 2 and 3.5 becomes
  // 4.
  return {std::nearbyint(v.x), std::nearbyint(v.y), std::nearbyint(v.z)};
}

void WidgetMaking::ClearAndDeactiveLabel(UILabel* label) {
  HOTFIX_STATIC(ClearAndDeactiveLabel, label);
  if (!label) return;
  label->set_text(u"");
  label->owner().SetActive(true);  // despite the function's name
}

void WidgetMaking::TweenObjectScale(SceneObject* object, bool bShow, float fDurtime, bool bForceDoScale) {
  HOTFIX_STATIC(TweenObjectScale, object, bShow, fDurtime, bForceDoScale);
  if (!object) return;
  const Vector3 shown(1, 1, 1), hidden, target = bShow ? shown : hidden;
  // Comes before the early return below, so the colliders follow `bShow` even if the size is right
  // already.
  EnableButtonMsgRecursion(object, bShow);
  // Jumps to the opposite size first, so that the whole animation plays.
  if (bForceDoScale) object->get_transform()->set_localScale(bShow ? hidden : shown);
  const auto* running = object->component<TweenScale>();  // it may be on its way to the other size
  // At the target size there is nothing to do, unless an enabled tween would still carry the
  // object away from it.
  if (object->get_transform()->get_localScale() == target && !(running && running->get_enabled())) return;
  TweenScale::How how;
  how.duration = fDurtime;
  how.to = target;
  TweenScale::start(object, how);
}

void WidgetMaking::EnableButtonMsgRecursion(SceneObject* object, bool bEnable) {
  HOTFIX_STATIC(EnableButtonMsgRecursion, object, bEnable);
  if (!object) return;
  // Starts with the children: a collider on the object passed in is left alone. The copy and the
  // check for life guard against children that change during the walk.
  for (auto* child : std::vector(object->children())) {
    if (!child->alive()) continue;
    EnableButtonMsgRecursion(child, bEnable);
    if (auto* box = child->component<BoxCollider>()) box->set_enabled(bEnable);
  }
}

MemberList WidgetMaking::members() {
  return {METHOD(AddWidget),
          METHOD(AddSprite),
          METHOD(AddWidgetCollider),
          METHOD(CalculateNextDepth),
          METHOD(AddSpriteListToAtlas),
          METHOD(MakePixelPerfect),
          METHOD(Round),
          METHOD(ClearAndDeactiveLabel),
          METHOD(TweenObjectScale),
          METHOD(EnableButtonMsgRecursion)};
}

}  // namespace dance
