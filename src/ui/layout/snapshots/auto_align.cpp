/*
 * Copies an object's layout into a record for one display shape, or lays the object out from such
 * a record. recordAlign and applyAlign handle the transform themselves and pass the components to
 * transferAll, which calls the transfer overload for those that the object has. The same overloads
 * serve both directions, as Transfer decides which side is written. Tweens are only applied here,
 * by applyTweens; recordAlign leaves them out. AlignPlacing shifts the values on the object and
 * not in the record, so applying a record twice doesn't add up.
 */
#include "ui/layout/snapshots/auto_align.h"

#include "engine/drawing/particles/particle_system.h"
#include "engine/physics/collider.h"
#include "ui/layout/snapshots/scene_camera_setting.h"
#include "ui/lists/grid/ui_center_on_child.h"
#include "ui/lists/grid/ui_grid.h"
#include "ui/lists/panel/ui_draggable_panel.h"
#include "ui/motion/animation/ui_animation.h"
#include "ui/motion/tweens/transform_tweens.h"
#include "ui/text/label/ui_label.h"

namespace dance {

namespace {

using AutoAlign = UIAutoAlign::AutoAlign;

/// Copies values into the record or out of it, so that one line per value serves both directions.
struct Transfer {
  bool records;
  // Read only when applying, so a recording can pass an empty one.
  const AlignPlacing& placing;
  template <class Live, class Kept>
  void operator()(Live& live, Kept& kept) const {
    // The casts give both branches the type void, as the two assignments may yield different
    // types.
    records ? void(kept = live) : void(live = kept);
  }
};

void transfer(const Transfer& way, SceneCameraPlace& camera, AutoAlign& record) {
  auto& kept = *record.ObjSceneCamera;
  way(camera.CameraPosition, kept.Pos);
  way(camera.CameraRotation, kept.Rot);
  way(camera.CameraFOV, kept.FOV);
}
void transfer(const Transfer& way, BoxCollider& box, AutoAlign& record) {
  way(box.center, record.ObjBoxCollider->Center);
  way(box.size, record.ObjBoxCollider->Size);
}
void transfer(const Transfer& way, Panel& panel, AutoAlign& record) {
  auto& kept = *record.ObjClipPanel;
  // None is also what an unfilled record holds, so applying it leaves the live panel's clipping as
  // it is.
  if (!way.records && kept.Clipping == PanelClipping::None) return;
  way(panel.clipping, kept.Clipping);
  way(panel.clipRange, kept.ClipRange);
  way(panel.clipSoftness, kept.Softness);
}
void transfer(const Transfer& way, UIGrid& grid, AutoAlign& record) {
  auto& kept = *record.ObjAlignGrid;
  // An unfilled record has 0 for the line length and the cell sizes, which must not reach the
  // grid.
  if (!way.records && !kept.bDefault) return;
  way(grid.maxPerLine, kept.iMaxPerLine);
  way(grid.cellWidth, kept.fCellWidth);
  way(grid.cellHeight, kept.fCellHeight);
  way(grid.mDefalutFirstX, kept.fDefaultOffsetX);
  way(grid.mDefalutFirstY, kept.fDefaultOffsetY);
  kept.bDefault = true;
}
void transfer(const Transfer& way, UILabel& label, AutoAlign& record) {
  const auto part = record.ObjAlignLabel;  // keeps it alive: a script behind the label's methods may drop it
  auto& kept = *part;
  if (way.records) {
    kept.nLineWidth = label.get_lineWidth(), kept.nLineCount = label.get_maxLineCount();
    kept.bIsValid = true;
  } else if (kept.bIsValid) {
    label.set_lineWidth(kept.nLineWidth), label.set_maxLineCount(kept.nLineCount);
  }
}
void transfer(const Transfer& way, ParticleSystem& particles, AutoAlign& record) {
  auto& kept = *record.ObjAlignEffect;
  if (!way.records && !kept.bIsValid) return;
  // Stopped before its settings change. After applying, it starts again if it plays on awake.
  particles.Stop();
  way(particles.duration, kept.Duration);
  way(particles.startSize, kept.StartSize);
  // These values have their own mark for "missing", as a record can be valid without them. The
  // live value then stays.
  const auto known = [&](float& live, float& value) {
    if (way.records || value != AlignEffect::unrecorded) way(live, value);
  };
  known(particles.startDelay, kept.StartDelay);
  known(particles.startLifetime, kept.startLifetime);
  known(particles.startSpeed, kept.StartSpeed);
  // Recording stores the start size twice. When applying, EffectScale comes later and wins: a
  // StartSize of 2 and an EffectScale of 3 give 3, while an unrecorded EffectScale leaves 2.
  known(particles.startSize, kept.EffectScale);
  kept.bIsValid = true;
  if (!way.records && particles.playOnAwake) particles.Play();
}
void transfer(const Transfer& way, UIAnimation& animation, AutoAlign& record) {
  auto& kept = *record.ObjAnimationParam;
  way(animation.fromParam, kept.FromParam);
  way(animation.toParam, kept.ToParam);
  // Shifts the live values after they were read from the record, which itself stays unshifted.
  if (!way.records) way.placing.put(animation.fromParam, animation.toParam);
}
void transfer(const Transfer& way, UIDraggablePanel& panel, AutoAlign& record) {
  way(panel.BoundsManual.center, record.ObjDraggablePanelParam->Center);
  way(panel.BoundsManual.extents, record.ObjDraggablePanelParam->Extents);
}
void transfer(const Transfer& way, UICenterOnChild& pager, AutoAlign& record) {
  way(pager.OffsetPos, record.ObjAlignUICenterOnChild->OffsetPos);
}

// Tries the listed types in turn and skips those that the object lacks. The type_identity
// arguments merely carry the types. A new kind of component needs both a transfer overload above
// and an entry in this list.
void transferAll(const Transfer& way, SceneObject& object, AutoAlign& record) {
  [&]<class... T>(std::type_identity<T>...) {
    const auto one = [&](auto* component) {
      if (component) transfer(way, *component, record);
    };
    (one(object.component<T>()), ...);
  }(std::type_identity<SceneCameraPlace>(), std::type_identity<BoxCollider>(), std::type_identity<Panel>(),
    std::type_identity<UIGrid>(), std::type_identity<UILabel>(), std::type_identity<ParticleSystem>(),
    std::type_identity<UIAnimation>(), std::type_identity<UIDraggablePanel>(), std::type_identity<UICenterOnChild>());
}

template <class Tween>
void applyTweens(SceneObject& object, const AutoAlign::Tweens& kept, const AlignPlacing& placing) {
  // Entries find their tween by class and group, so the order of the tweens on the object doesn't
  // matter. An entry that is null, invalid or without such a tween is skipped.
  for (auto& each : kept->items) {
    if (!each || !each->bIsValid) continue;
    auto* tween = static_cast<Tween*>(UITweener::find(object, classOf<Tween>(), each->TweenGroupId));
    if (!tween) continue;
    tween->from = each->From, tween->to = each->To;
    if constexpr (std::is_same_v<Tween, TweenPosition>) placing.put(tween->from, tween->to);
  }
}

}  // namespace

// The lift applies even without an expansion. Both ends shift equally, so a movement keeps its
// length. Unless a side is forced, the whole movement must lie beyond ApplyXPos: with ApplyXPos
// 300 and XAdd 50, a movement from -400 to -350 becomes -450 to -400, but one from -400 to 0
// stays.
void AlignPlacing::put(Vector3& from, Vector3& to) const {
  from.y += lift, to.y += lift;
  if (!expansion) return;
  using Force = UIAutoAlign::ForceExpandType;
  // Both names refer to from.x and to.x themselves, so the shift must be worked out before either
  // end changes.
  const auto [left, right] = std::minmax(from.x, to.x);
  float out = 0;
  if (toward == Force::AlignLeft || (toward == Force::None && right <= -expansion->ApplyXPos))
    out = -expansion->XAdd;
  else if (toward == Force::AlignRight || (toward == Force::None && left >= expansion->ApplyXPos))
    out = expansion->XAdd;
  from.x += out, to.x += out;
}

void recordAlign(SceneObject& object, AutoAlign& record) {
  const auto& at = *object.get_transform();
  auto& kept = *record.ObjTransform;
  kept.Pos = at.get_localPosition(), kept.Rot = at.get_localRotation(), kept.Scale = at.get_localScale();
  transferAll({true, {}}, object, record);
}

void applyAlign(SceneObject& object, AutoAlign& record, const AlignPlacing& placing) {
  auto& at = *object.get_transform();
  const auto& kept = *record.ObjTransform;
  // These are copies, so that adapting them leaves the record alone. The second end that put()
  // needs is a dummy here.
  Vector3 place = kept.Pos, same = place, scale = kept.Scale;
  placing.put(place, same);
  // Multiplies the recorded scale and not the live one, so repeated calls don't widen the object
  // further.
  if (placing.expansion && placing.widens) scale.x *= placing.expansion->XScale;
  at.set_localPosition(place);
  at.set_localRotation(kept.Rot);
  at.set_localScale(scale);
  transferAll({false, placing}, object, record);
  applyTweens<TweenPosition>(object, record.listAlignTweenPos, placing);
  applyTweens<TweenScale>(object, record.listAlignTweenScale, placing);
  applyTweens<TweenRotation>(object, record.listAlignTweenRot, placing);
}

MEMBERS(AlignTransform) { return {FIELD(Pos), FIELD(Scale), FIELD(Rot), CONSTRUCTOR()}; }
MEMBERS(AlignSceneCameraSetting) { return {FIELD(Pos), FIELD(Rot), FIELD(FOV), CONSTRUCTOR()}; }
MEMBERS(AlignBoxCol) { return {FIELD(Center), FIELD(Size), CONSTRUCTOR()}; }
MEMBERS(AlignClipPanel) { return {FIELD(Clipping), FIELD(ClipRange), FIELD(Softness), CONSTRUCTOR()}; }
MEMBERS(AlignGrid) {
  return {FIELD(bDefault),   FIELD(iMaxPerLine),     FIELD(fCellHeight),
          FIELD(fCellWidth), FIELD(fDefaultOffsetX), FIELD(fDefaultOffsetY), CONSTRUCTOR()};
}
MEMBERS(AlignUICenterOnChild) { return {FIELD(OffsetPos), CONSTRUCTOR()}; }
MEMBERS(AlignLabel) { return {FIELD(bIsValid), FIELD(nLineWidth), FIELD(nLineCount), CONSTRUCTOR()}; }
MEMBERS(AlignEffect) {
  return {FIELD(bIsValid),      FIELD(Duration),   FIELD(StartSize),   FIELD(StartDelay),
          FIELD(startLifetime), FIELD(StartSpeed), FIELD(EffectScale), CONSTRUCTOR()};
}
MEMBERS(AlignTween) { return {FIELD(bIsValid), FIELD(TweenGroupId), FIELD(From), FIELD(To), CONSTRUCTOR()}; }
MEMBERS(UIAnimationParam) { return {FIELD(FromParam), FIELD(ToParam), CONSTRUCTOR()}; }
MEMBERS(UIDraggablePanelParam) { return {FIELD(Center), FIELD(Extents), CONSTRUCTOR()}; }
MEMBERS(UIAutoAlign::AutoAlign) {
#define VALUE(name, type, place) PROPERTY(name),
  // ALIGN_VALUES expands VALUE for every entry of the header's list, here to a property with its
  // own trailing comma, so none follows it. The tween lists have getters but no setters, hence
  // READONLY.
  return {FIELD(IsValid), FIELD(AlignMode), ALIGN_VALUES(VALUE) READONLY(AlignTweenPos), READONLY(AlignTweenScale),
          READONLY(AlignTweenRot), DESIGNED_FIELD(ObjTransform), DESIGNED_FIELD(ObjSceneCamera), DESIGNED_FIELD(ObjBoxCollider),
          DESIGNED_FIELD(ObjClipPanel), DESIGNED_FIELD(ObjAlignGrid), DESIGNED_FIELD(ObjAlignUICenterOnChild),
          DESIGNED_FIELD(ObjAlignLabel), DESIGNED_FIELD(ObjAlignEffect), DESIGNED_FIELD(listAlignTweenPos),
          DESIGNED_FIELD(listAlignTweenScale), DESIGNED_FIELD(listAlignTweenRot), DESIGNED_FIELD(ObjAnimationParam),
          DESIGNED_FIELD(ObjDraggablePanelParam), CONSTRUCTOR(), CONSTRUCTOR(AlignResolution)};
#undef VALUE
}

}  // namespace dance
