/*
 * Animates colours, either by writing them to what the object has or by asking a callback for a
 * fitting material. TweenColor looks up its widget, material and light once and then writes to all
 * that it found; it can also paint everything below the object in the start colour.
 * TweenMaterialColor leaves the choice of material to OnGetMaterial and puts the result on its
 * renderer.
 */
#include "ui/motion/tweens/color_tweens.h"

#include "ui/motion/tweens/tween_members.h"
#include "widgets/panel.h"

namespace dance {

/// The renderer that draws the object itself. Panels don't count, although they are renderers: they draw widgets.
static Renderer* rendererOf(const SceneObject& object) {
  // The first match in component order wins; components that are no longer alive are skipped.
  for (auto* c : object.components())
    if (c->alive() && c->classInfo().is(classOf<Renderer>()) && !c->classInfo().is(classOf<Panel>()))
      return static_cast<Renderer*>(c);
  return nullptr;
}

TweenColor::TweenColor() {
  from = to = {1, 1, 1, 1};
  HOTFIX_NEW();
}

void TweenColor::findTargets() {
  // The start colour is painted only the first time, so that a later search doesn't overwrite
  // colours.
  if (!std::exchange(begun_, true)) InitAllChildsColor(IncludeAllChilds, IncludeAllMesh);
  widget_ = firstBelow<Widget>();
  if (auto* renderer = rendererOf(owner()))
    if (const auto own = renderer->ownMaterials(); !own.empty()) material_ = own.front();
  light_ = owner().component<Light>();
}

/// A copy looks like its original until it plays. Then it also shows the start colour while its delay runs.
void TweenColor::Start() {
  // Only a forward tween starts at `from`, the colour that is painted here.
  if (std::exchange(copied_, false) && get_direction() == TweenDirection::Forward)
    InitAllChildsColor(IncludeAllChilds, IncludeAllMesh);
  TweenOf::Start();
}
// With begun_ set, findTargets won't paint the copy, and copied_ leaves that to Start. If the
// original hadn't begun, both stay false and the copy behaves like a new tween.
void TweenColor::beginAs(const TweenColor& original, const CloneMap&) { begun_ = copied_ = original.begun_; }

Color TweenColor::get_color() {
  HOTFIX(get_color);
  prepareOnce();
  // Reads one target, in the order widget, light, material, whereas set_color writes to each that
  // exists.
  return widget_ ? widget_->get_color() : light_ ? light_->color : material_ ? material_->color : Color();
}
void TweenColor::set_color(Color value) {
  HOTFIX(set_color, value);
  prepareOnce();
  if (widget_) widget_->set_color(value);
  if (material_) material_->color = value;
  if (!light_) return;
  light_->color = value;
  // A light that is almost black is switched off: 0.003 in each channel adds up to 0.009. Alpha
  // doesn't count.
  light_->set_enabled(value.r + value.g + value.b > 0.01f);
}

void TweenColor::InitAllChildsColor(bool bIncludeAllChilds, bool bIncludeAllMeshs) {
  HOTFIX(InitAllChildsColor, bIncludeAllChilds, bIncludeAllMeshs);
  IncludeAllChilds = bIncludeAllChilds;
  IncludeAllMesh = bIncludeAllMeshs;
  if (IncludeAllChilds) paintAll(from);
}
void TweenColor::paintAll(Color value) {
  // With OnlyAlpha, red (1, 0, 0, 1) painted with (1, 1, 1, 0) becomes (1, 0, 0, 0).
  const auto mixed = [&](Color old) { return OnlyAlpha ? Color(old.r, old.g, old.b, value.a) : value; };
  owner().visit([&](SceneObject& object) {
    // Skips this object alone. The result is the same as for a painted one, so its children are
    // treated no differently.
    if (std::ranges::find(IgnoreChild, object.get_name()) != IgnoreChild.end()) return true;
    for (auto* c : object.components()) {
      if (c->classInfo().is(classOf<Widget>())) {
        auto& widget = static_cast<Widget&>(*c);
        widget.set_color(mixed(widget.get_color()));
      } else if (IncludeAllMesh && c->classInfo().is(classOf<Renderer>())) {
        for (const auto& material : static_cast<Renderer&>(*c).ownMaterials()) material->color = mixed(material->color);
      }
    }
    return true;
  });
}

MEMBERS(TweenColor) {
  return {FIELD(IncludeAllChilds), FIELD(IncludeAllMesh), FIELD(OnlyAlpha),          FIELD(IgnoreChild),
          PROPERTY(color),         HOST_CONSTRUCTOR,      METHOD(InitAllChildsColor), CLONED(beginAs)};
}

TweenMaterialColor::TweenMaterialColor() {
  from = to = {1, 1, 1, 1};
  HOTFIX_NEW();
}
void TweenMaterialColor::findTargets() { MyRenderer = rendererOf(owner()); }
void TweenMaterialColor::show(Color value) {
  MyColor = value;
  if (!MyRenderer || !OnGetMaterial) return;
  // If the callback returns no material, the renderer keeps its present one, though MyColor has
  // already changed.
  if (const auto material = OnGetMaterial(value, MaterialIndex)) MyRenderer->set_material(material);
}

MEMBERS(TweenMaterialColor) {
  return {FIELD(OnlyAlpha), FIELD(IgnoreChild),   FIELD(MaterialIndex), FIELD(MyRenderer),
          FIELD(MyColor),   FIELD(OnGetMaterial), HOST_CONSTRUCTOR};
}

}  // namespace dance
