/*
 * Keeps one record per display shape and lays its object out by the one that suits the display
 * best. Awake and the event UpdateUIAlign both lead to UpdateAlignValue, which takes a record from
 * FindValidAlign and passes it to SetAlignValue; m_bAlreadyDoAlign stops a second run until the
 * event clears it. Clones share their records until one of them needs its own, so code that
 * changes a record or hands it to a script must get it through ownRecords. applyTo can lay an
 * object out before its Awake, which then compares the outcome with early_.
 */
#include "ui/layout/snapshots/ui_auto_align.h"

#include "engine/binding/operation.h"
#include "engine/binding/script_twin.h"
#include "engine/engine.h"
#include "foundation/events/event_mgr.h"
#include "media/effects/effect_tools.h"
#include "ui/layout/root/notch.h"
#include "ui/layout/root/ui_auto_align_root.h"
#include "ui/layout/snapshots/auto_align.h"
#include "ui/motion/tweens/transform_tweens.h"

namespace dance {

using Shape = UIAutoAlign::AlignResolution;
using enum UIAutoAlign::AlignResolution;

struct UIAutoAlign::Records {
  static constexpr std::size_t count = std::size_t(RES_MAX);
  std::array<Shared<AutoAlign>, count> of;  // by AlignResolution

  Records() {
    for (std::size_t i = 0; i < count; ++i) of[i] = make<AutoAlign>(Shape(i));
  }
  /// Copies the records themselves, not only the references to them.
  Records(const Records& from) : of(from.of) {
    const CloneMap none;
    for (auto& record : of) none.turn(record);
  }
  // A script can hold a record itself, which shows in its twin, or just a part of it, which shows
  // in partsLent. Entries can be null, as setRecord accepts that.
  bool heldByScripts() const {
    return std::ranges::any_of(of, [](auto& record) { return record && (record->partsLent() || scriptTwin(*record)); });
  }
};

UIAutoAlign::UIAutoAlign() {
  // New components share one set of blank records. This static reference keeps the use count above
  // 1, so ownRecords copies the set before anything is written to it.
  static const auto empty = std::make_shared<Records>();
  records_ = empty;
  HOTFIX_NEW();
}

Shared<UIAutoAlign::AutoAlign> UIAutoAlign::recordFor(Shape shape) const {
  // The cast turns a negative shape into a huge number, so one comparison covers both ends of the
  // range.
  return std::size_t(shape) < Records::count ? records_->of[std::size_t(shape)] : nullptr;
}
UIAutoAlign::Records& UIAutoAlign::ownRecords() {
  // A count of 1 means that this component is the sole user and can change the records in place.
  if (records_.use_count() > 1) records_ = std::make_shared<Records>(*records_);
  return *records_;
}
/// A script may go on changing a record that it holds, which must not affect clones.
void UIAutoAlign::shareRecords(const UIAutoAlign& from, const CloneMap&) {
  records_ = from.records_->heldByScripts() ? std::make_shared<Records>(*from.records_) : from.records_;
}

Shared<UIAutoAlign::AutoAlign> UIAutoAlign::FindValidAlign() {
  HOTFIX(FindValidAlign);
  // The records to try for each shape, in this order, as a designer need not record them all. The last resort is 4:3.
  static const std::initializer_list<Shape> nearest[] = {{RES_3P2},
                                                         {},
                                                         {RES_16P9, RES_16P9_6, RES_16P10, RES_3P2},
                                                         {RES_16P10, RES_3P2},
                                                         {RES_16P9_6, RES_16P10, RES_16P9, RES_3P2}};
  // The index picks a row above. If it is 2 and just 16:10 and 4:3 were recorded, the two 16:9
  // records are passed over and 16:10 is returned. Row 1 is empty and, like an index outside the
  // table, leads straight to 4:3.
  const auto match = std::size_t(UIAutoAlignRoot::GetMatchAlignIndex());
  if (match < std::size(nearest))
    for (const Shape shape : nearest[match])
      if (const auto record = recordFor(shape); record && record->IsValid == 1) return record;
  // Not checked for validity here: SetAlignValue ignores a record that is null or was not filled.
  return recordFor(RES_4P3);
}

void UIAutoAlign::UpdateAlignValue() {
  HOTFIX(UpdateAlignValue);
  // The flag is set before the work, so a call from within returns at once.
  if (std::exchange(m_bAlreadyDoAlign, true)) return;
  const auto record = FindValidAlign();  // first, as this also works out the expansion for the next line
  SetAlignValue(record, UIAutoAlignRoot::GetMatchExpandSetting());
}
void UIAutoAlign::applyTo(const SceneObject& object) {
  auto* const layout = object.component<UIAutoAlign>();
  if (!layout || layout->m_bAlreadyDoAlign || layout->early_) return;
  guardCallback(*layout, [&] {
    layout->UpdateAlignValue();
    // Cleared again so that Awake still does its own run. early_ keeps the resulting place for
    // comparison there.
    layout->m_bAlreadyDoAlign = false;
    layout->early_ = layout->place();
  });
}
UIAutoAlign::Place UIAutoAlign::place() const {
  return {get_transform()->get_localPosition(), get_transform()->get_localScale()};
}
void UIAutoAlign::UpdateAlignByMode(Shape Mode) {
  HOTFIX(UpdateAlignByMode, Mode);
  // Takes exactly this shape, with no fallback to others, and passes no expansion. It also ignores
  // m_bAlreadyDoAlign.
  if (const auto record = recordFor(Mode); record && record->IsValid) SetAlignValue(record, nullptr);
}

void UIAutoAlign::SetAlignValue(Shared<AutoAlign> Align, Shared<ExpandAlignSetting> ExpandSetting) {
  HOTFIX(SetAlignValue, Align, ExpandSetting);
  if (!Align || !Align->IsValid) return;
  // An object below another UIAutoAlign already moves out along with it.
  const SceneObject* above = owner().parent();
  // With an XAdd of 50, a child that moved as well would end up 100 further out. A child with a
  // forced side does get its own shift on top.
  const bool movesOut = !IgnoreExpandSetting &&
                        (!above || ChildForceExpand != ForceExpandType::None || !above->componentAbove<UIAutoAlign>());
  AlignPlacing placing{movesOut ? ExpandSetting : nullptr, ChildForceExpand, ExpandSettingScale};
  // The custom move counts even without the bottom move: a custom 10 and a height of 30 lift by 40
  // with it and by 10 without.
  if (notch::inForce()) placing.lift = iPhoneXCustomMove + (iPhoneXBottomMove ? UIAutoAlignRoot::GetiPhoneXHeightMove() : 0);
  applyAlign(owner(), *Align, placing);
}

void UIAutoAlign::UpdateUIAlign(Any vParam) {
  HOTFIX(UpdateUIAlign, vParam);
  m_bAlreadyDoAlign = false;
  UpdateAlignValue();
}
void UIAutoAlign::Awake() {
  HOTFIX(Awake);
  const Place now = place();
  UpdateAlignValue();
  // Suppose applyTo put the object at x = 100 and a script then moved it to 130. If the layout
  // gives 100 again, the object returns to 130; if it now gives 120, it stays there. Without an
  // earlier applyTo, early_ is empty and equals no place, so the new layout stands.
  if (place() == std::exchange(early_, {})) {  // nothing new, so a tab's look or a script may have moved it since
    get_transform()->set_localPosition(now.first);
    get_transform()->set_localScale(now.second);
  }
  EventMgr::get_Instance()->RegisterEvent(EEventType::UpdateUIAlign, HandleEvent::to<&UIAutoAlign::UpdateUIAlign>(this));
}
/// An object that was disabled once keeps its layout from then on, even if the display changes.
void UIAutoAlign::OnDisable() {
  HOTFIX(OnDisable);
  EventMgr::get_Instance()->UnRegisterEvent(EEventType::UpdateUIAlign, HandleEvent::to<&UIAutoAlign::UpdateUIAlign>(this));
}

// ---- recording

void UIAutoAlign::RecordAlignData(Shape Mode) {
  HOTFIX(RecordAlignData, Mode);
  if (std::size_t(Mode) >= Records::count) return;
  const auto record = ownRecords().of[std::size_t(Mode)];
  recordAlign(owner(), *record);
  const auto tweens = [&]<class Tween>(std::type_identity<Tween>, const AutoAlign::Tweens& kept) {
    // Cleared first, as the entries of an earlier recording would otherwise count as duplicates
    // below.
    kept->items.clear();
    // A copy, since a script behind ExistsSameTweenGroupId may change the components. Hence also
    // the check that each is still alive.
    for (auto* component : std::vector(owner().components())) {
      if (!component->alive() || !component->classInfo().is(classOf<Tween>())) continue;
      const auto& tween = static_cast<const Tween&>(*component);
      // Applying finds a tween by its group, so a group must be unique within a class. Of two
      // TweenPosition in group 3 the first is recorded, but a TweenScale may use group 3 too.
      if (ExistsSameTweenGroupId(kept, tween.tweenGroup)) {
        engine_log::error("Error : Record align [" + owner().get_name() + "] " + std::string(classOf<Tween>().name) +
                          " has same GroupId " + std::to_string(tween.tweenGroup));
        continue;
      }
      const auto& entry = kept->items.emplace_back(make<AlignTween>());
      entry->bIsValid = true, entry->TweenGroupId = tween.tweenGroup, entry->From = tween.from, entry->To = tween.to;
    }
  };
  tweens(std::type_identity<TweenPosition>(), record->listAlignTweenPos);
  tweens(std::type_identity<TweenScale>(), record->listAlignTweenScale);
  tweens(std::type_identity<TweenRotation>(), record->listAlignTweenRot);
  record->IsValid = 1;
}
bool UIAutoAlign::ExistsSameTweenGroupId(Shared<List<Shared<AlignTween>>> listTween, int iId) {
  HOTFIX(ExistsSameTweenGroupId, listTween, iId);
  return std::ranges::any_of(listTween->items, [&](auto& each) { return each && each->TweenGroupId == iId; });
}
void UIAutoAlign::RecordAllMode() {
  HOTFIX(RecordAllMode);
  // Gives these shapes the same layout, the current one, as a start for adjusting them singly.
  for (const Shape shape : {RES_3P2, RES_4P3, RES_16P9, RES_16P10, RES_16P9_6}) RecordAlignData(shape);
}
void UIAutoAlign::RecordAllAlignDataZ() {
  HOTFIX(RecordAllAlignDataZ);
  // Changes the depth alone and leaves IsValid as it is, so a blank record stays unused.
  for (auto& record : ownRecords().of)
    if (record) record->ObjTransform->Pos.z = get_transform()->get_localPosition().z;
}
Shared<UIAutoAlign::AutoAlign> UIAutoAlign::GetRecordAlignData(Shape Mode) {
  HOTFIX(GetRecordAlignData, Mode);
  // Goes through ownRecords although it just reads, because the caller may change the record it
  // gets.
  return std::size_t(Mode) < Records::count ? ownRecords().of[std::size_t(Mode)] : nullptr;
}

template <Shape shape>
Shared<UIAutoAlign::AutoAlign> UIAutoAlign::record() {
  return ownRecords().of[std::size_t(shape)];
}
template <Shape shape>
void UIAutoAlign::setRecord(Shared<AutoAlign> record) {
  ownRecords().of[std::size_t(shape)] = std::move(record);
}

MEMBERS(UIAutoAlign) {
  // Records look like plain fields to scripts and scene files, but clones share them.
#define RECORD(shape) \
  thunks::property<&Self::record<RES_##shape>>("m_Align_" #shape, nullptr, &thunks::call<&Self::setRecord<RES_##shape>>)
  // The suffix forms both names: RECORD(16P9) is the property m_Align_16P9, kept under RES_16P9.
  return {RECORD(4P3), RECORD(3P2), RECORD(16P10), RECORD(16P9), RECORD(16P9_6),
          CLONED(shareRecords), FIELD(IgnoreExpandSetting), FIELD(ExpandSettingScale), FIELD(iPhoneXBottomMove), FIELD(iPhoneXCustomMove),
          FIELD(ChildForceExpand), HIDDEN_FIELD(m_bAlreadyDoAlign), METHOD(UpdateAlignValue), METHOD(UpdateAlignByMode),
          METHOD(RecordAlignData), METHOD(RecordAllMode), METHOD(RecordAllAlignDataZ), METHOD(GetRecordAlignData),
          METHOD(CopyTo), HIDDEN(Awake), HIDDEN(OnDisable), HIDDEN(UpdateUIAlign), HIDDEN(FindValidAlign),
          HIDDEN(SetAlignValue), HIDDEN(ExistsSameTweenGroupId), HOST_CONSTRUCTOR};
#undef RECORD
}
MEMBERS(UIAutoAlign::ExpandAlignSetting) {
  return {FIELD(BaseAlign), FIELD(AspectRateMax), FIELD(ApplyXPos), FIELD(XAdd), FIELD(XScale), CONSTRUCTOR()};
}
MEMBERS(UIAutoAlign::CustomAlignSetting) {
  return {FIELD(AspectRateMin), FIELD(AspectRateMax), FIELD(UseAlign), CONSTRUCTOR()};
}

/// Applies the layouts below an effect, except those that have been applied already.
static void alignBelow(EffectTools&, Transform& effect) {
  // A layout on the effect's own object is left out, as the operation is about its children.
  for (auto* layout : effect.owner().componentsBelow<UIAutoAlign>(true))
    if (&layout->owner() != &effect.owner()) layout->UpdateAlignValue();
}
static const Extension ofEffects(classOf<EffectTools>(), [] {
  using Self = UIAutoAlign;
  return MemberList{OPERATION(InitChildEffectAutoAligh, alignBelow)};
});

}  // namespace dance
